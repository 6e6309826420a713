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

// This game comes from no store.
class NoReviewManager final : public ReviewManager {
public:
    Routine RequestReviewFlow(std::string& error) override {
        error = "NoStore";
        return {};
    }
    Routine LaunchReviewFlow(std::string& error) override { return RequestReviewFlow(error); }
};

// Leads the player who wants to rate the game to the store.
class RateAppHandler final : public IDependency {
public:
    RateThisAppService* owner = nullptr;
    std::shared_ptr<ReviewManager> reviewManager = std::make_shared<NoReviewManager>();
    Event<> PopupCompleted;  // also when the store failed

    // It goes on when whoever asked for it is gone.
    void ShowPopup();

private:
    Routine Review();
};

}  // namespace keepfront
