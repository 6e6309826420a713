#pragma once

#include "framework/messaging/MessageRelay.h"
#include "framework/util/MonoSingleton.h"

#include <deque>
#include <functional>

namespace keepfront {

class Achievement;

// Shows the player each achievement that he completes, one after another.
class AchievementManager : public MonoSingleton<AchievementManager>, public IMessageObserver {
public:
    // Opens the popup, and ends when the player has closed it. Whoever draws it sets this.
    std::function<Routine(Achievement&)> showPopup = [](Achievement&) -> Routine { co_return; };

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnInitialize() override;
    void OnDestroy() override;

private:
    std::deque<Ref<Achievement>> queue;
    RoutineHandle showing;

    Routine ShowQueue();
};

}  // namespace keepfront
