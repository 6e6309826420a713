#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "framework/services/IService.h"

namespace keepfront {

// With the id of the view.
ENUM(ViewEvent, ViewOpened, ViewClosed)

// Tells everybody which views open and close.
class ViewManagerEventService : public IService {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    static void OnViewOpened(int32_t viewId);
    static void OnViewClosed(int32_t viewId);

private:
    Subscription opened = 0, closed = 0;
};

}  // namespace keepfront
