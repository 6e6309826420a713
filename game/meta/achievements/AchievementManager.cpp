/*
 * Collects completed achievements from the signal and shows their popups in the order of arrival.
 * One routine works through the queue, and a new one starts only when none is running.
 */
#include "game/meta/achievements/AchievementManager.h"

#include "game/meta/achievements/Achievement.h"

namespace keepfront {

COMPONENT(AchievementManager)

void AchievementManager::OnInitialize() { MessageRelay::Register<AchievementEvent>(this); }
void AchievementManager::OnDestroy() { MessageRelay::UnregisterFromAll(this); }

void AchievementManager::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message != AchievementEvent::AchievementComplete) return;
    queue.emplace_back(Signal<AchievementEvent::AchievementComplete>::Read(data));
    if (!showing.IsRunning()) showing = Start(ShowQueue());
}

Routine AchievementManager::ShowQueue() {
    while (!showPopup) co_await NextFrame{};
    // Asked again after each popup, so achievements completed meanwhile are shown by this same
    // routine.
    while (!queue.empty()) {
        Ref<Achievement> next = queue.front();
        queue.pop_front();
        if (!next) continue;
        Routine popup = showPopup(*next);
        co_await popup;
    }
}

}  // namespace keepfront
