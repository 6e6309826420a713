/*
 * Counts the request at the owner, then runs the store's two review steps in turn and reports the
 * end through PopupCompleted.
 */
#include "device/rating/RateAppHandler.h"

#include "device/rating/RateThisAppService.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/time/CoroutineRunner.h"

namespace keepfront {

void RateAppHandler::ShowPopup() {
    owner->PopupShown();
    // Here PopupCompleted fires before ShowPopup returns, so listeners must be added beforehand.
    if (!reviewManager) return PopupCompleted();
    CoroutineRunner::RunCoroutine(Review());
}

Routine RateAppHandler::Review() {
    std::string error;
    co_await NextFrame{};
    co_await reviewManager->RequestReviewFlow(error);
    if (!error.empty()) {
        // A failed request skips the launch but still reaches PopupCompleted.
        LogError(*this, "Request review flow didn't complete due to {0}", error);
    } else {
        co_await reviewManager->LaunchReviewFlow(error);
        if (!error.empty()) LogError(*this, "Launch review flow didn't complete due to {0}", error);
    }
    PopupCompleted();
}

}  // namespace keepfront
