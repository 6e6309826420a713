#pragma once

#include "engine/render/Decal.h"
#include "framework/pool/OnDemandObject.h"

namespace keepfront {

class WeaponSlot;

// Shows on the ground how far a weapon reaches.
class OnDemandRangeProjector final : public OnDemandObject {
public:
    Ref<Decal> _decalProjector;
    Color _regularRangeColor, _detectionRangeColor;
    FIELDS(_decalProjector, _regularRangeColor, _detectionRangeColor)

    void Initialize(WeaponSlot& weaponSlot);

private:
    static float ShowCircle(Material& material, const WeaponSlot& weaponSlot);
};

}  // namespace keepfront
