#pragma once

#include "engine/core/Ordered.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/services/IService.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectTypes.h"
#include "game/rules/WalkedList.h"

namespace keepfront {

class GameEffectHandler;
class GameEntity;
struct RunAhead;

// Every live effect, and everybody whom effects may reach. It brings them together, and listens to the run:
// events trigger effects, let them count anew, and end them.
class GameEffectsService final : public IService, public IMessageObserver {
public:
    ~GameEffectsService() override;
    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    void StartNewGame() { gameBeginEventHappened = false; }
    bool GameBeginEventHappened() const { return gameBeginEventHappened; }
    // Lets go of the effects that hold, without reverting them; their owners still remove them.
    void Clear();

    void AddEffect(std::shared_ptr<GameEffect> effect);
    void RemoveEffect(GameEffect& effect);
    static bool IsEffectAdded(const GameEffect& effect) { return effect.slot >= 0; }
    std::shared_ptr<GameEffect> GetEffectById(int64_t instanceId);
    std::vector<std::shared_ptr<GameEffect>> AllEffects();
    std::vector<std::shared_ptr<GameEffect>> EffectsInForce();  // all but those that wait for an event
    bool IsExpired(const GameEffect& effect) const;

    // How near those are that apply on every n-th event, by their names. A run that goes on counts on.
    using EventCounts = OrderedMap<std::string, std::vector<int32_t>>;
    EventCounts CountedEvents();
    void RestoreCountedEvents(EventCounts counts);

    void RegisterModifier(GameEffectHandler& handler, bool update);
    void UnregisterModifier(GameEffectHandler& handler);
    // Offers it the effects that hold.
    void UpdateThisModifier(GameEffectHandler& handler);
    void UpdateChildOfanotherBuildingEffectInThisModifier(GameEffectHandler& handler);

    // Lets everybody count anew how often the effect applies.
    void ApplyScaleUpdate(GameEffect& effect);
    void UpdateAllScaleEffect();
    // For those who don't count by themselves.
    int32_t GetGenericGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) const;

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;
    // Whether this one would change anything, if it came now. Where nobody is meant yet, somebody may come.
    bool WouldBeFelt(const GameEffect& effect);
    // What effects of this type would make of a value, if the event came next.
    float Foresee(GameplayEvent event, GameEffectType type, float value, RunAhead run);

private:
    enum class Kind {
        Static,     // holds as long as it is there
        Live,       // applies on each event
        Repeating,  // applies after each delay
        Forgotten,  // the run is over
    };

    struct Effect {
        std::shared_ptr<GameEffect> effect;
        Kind kind = Kind::Static;
        uint32_t updateMessages = 0;  // a bit for each event that lets it count anew

        explicit operator bool() const { return effect != nullptr; }
        int32_t& Slot() { return effect->slot; }
    };
    WalkedList<Effect> effects;

    struct Modifier {
        GameEffectHandler* handler = nullptr;
        GameEffectTypes types;
        int32_t selfId = 0;

        explicit operator bool() const { return handler != nullptr; }
        int32_t& Slot();
    };
    WalkedList<Modifier> modifiers;

    bool gameBeginEventHappened = false;

    Kind KindOf(const GameEffectData& data) const;
    static uint32_t UpdateMessages(const GameEffectData& data);
    template <class Visit>
    void EachModifierOf(GameEffect& effect, Visit visit);
    template <class Visit>
    void EachCounter(Visit visit);
    template <class Test>
    void Offer(GameEffectHandler& handler, Test test);

    void Rescale(GameplayEvent event, GameEntity* entity);
    void Trigger(GameplayEvent event, GameEntity* entity);
    void Expire(GameplayEvent event);
    void MarkAsExpired(GameEffect& effect);
};

}  // namespace keepfront
