/*
 * Sets a condition up with its target and a value of 0, signs it up for its messages, recounts on
 * each of them and signs it off at the end.
 */
#include "game/meta/achievements/conditions/GameCondition.h"

namespace keepfront {

template <class... Enums>
static void RegisterForThoseOf(const std::vector<Message>& messages, GameCondition* condition) {
    auto registerIf = [&]<class E>(E) {
        // Registration covers a whole enum, so handlers must still pick out their own messages.
        if (std::ranges::any_of(messages, &Message::Is<E>)) MessageRelay::Register<E>(condition);
    };
    (registerIf(Enums()), ...);
}

void GameCondition::OnInitialize() {
    // Read once: a target that changes later isn't noticed.
    targetValue = Target();
    currentValue = 0;
    RegisterForThoseOf<GameplayEvent, GameplayUnlockEvent, GameplayMobileEvent>(messages, this);
}

void GameCondition::Dispose() {
    MessageRelay::Unregister<GameplayEvent, GameplayUnlockEvent, GameplayMobileEvent>(this);
}

void GameCondition::HandleMessage(const Message& message, const std::vector<Boxed>&) {
    if (Hears(message)) SetCurrentValue(Count());
}

}  // namespace keepfront
