#pragma once

#include "device/rating/RateAppHandler.h"
#include "framework/messaging/MessageRelay.h"

namespace keepfront {

class RateThisAppSaveComponent;

// Asks the player for a rating when he is back at the title after each second victory.
class RateThisAppService final : public IService, public IMessageObserver {
public:
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

    bool HasRatedApp() const;
    void SetHasRatedApp(bool value);
    bool PopupIsPending() const;
    void SetPopupIsPending(bool value);  // written with the next save
    int32_t PopupShownTimes() const;
    int32_t PopupShown();

    RateAppHandler& Handler() const { return *handler; }

private:
    std::shared_ptr<RateAppHandler> handler;
    RateThisAppSaveComponent* saveComponent = nullptr;
    Subscription runs = 0;
};

}  // namespace keepfront
