#pragma once

#include "framework/pool/OnDemandObjectPool.h"
#include "game/entities/weapons/OnDemandRangeProjector.h"

namespace keepfront {

// Where range projectors come from.
class OnDemandRangeProjectorPool final : public OnDemandObjectPool<OnDemandRangeProjector> {
public:
    static OnDemandRangeProjectorPool* Instance();  // nothing outside a run's scene

protected:
    void OnWake() override;
};

}  // namespace keepfront
