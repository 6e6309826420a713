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
    // Opens the popup, and ends when the player has closed it. Until somebody who draws it sets this, all
    // wait.
    std::function<Routine(Achievement&)> showPopup;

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
