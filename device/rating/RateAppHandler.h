#pragma once

#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "framework/services/IService.h"

#include <string>

namespace keepfront {

class RateThisAppService;

// The store's own form for a review. Both steps leave an error where they fail.
class ReviewManager {
public:
    virtual ~ReviewManager() = default;
    virtual Routine RequestReviewFlow(std::string& error) = 0;
    virtual Routine LaunchReviewFlow(std::string& error) = 0;
};

// Leads the player who wants to rate the game to the store.
class RateAppHandler final : public IDependency {
public:
    RateThisAppService* owner = nullptr;
    std::shared_ptr<ReviewManager> reviewManager;  // none: this game comes from no store
    Event<> PopupCompleted;                        // also when the store failed

    // It goes on when whoever asked for it is gone.
    void ShowPopup();

private:
    Routine Review();
};

}  // namespace keepfront
