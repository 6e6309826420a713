/*
 * Keeps the list of game effects and the list of handlers they may reach, and tells the handlers
 * when an effect comes, goes or has to be counted again. AddEffect gives each effect a kind:
 * static ones go to the handlers at once and are recounted after the events in their
 * `updateMessages`, repeating ones start their timers, live ones wait for their event.
 * HandleMessage takes events in and runs Rescale, Trigger and Expire in that order. EachModifierOf
 * picks the handlers by effect type and entity; how often an effect applies is left to the
 * handler.
 */
#include "game/rules/GameEffectsService.h"

#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffectHandler.h"

namespace keepfront {

int32_t IGameEffectHandlable::GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) {
    return Services::GameEffectsService().GetGenericGameEffectScaleValue(effect, run);
}

static constexpr auto All = [](const auto&) { return true; };

// The handler carries its own place in the list, so it can be removed without a search; below 0 it
// isn't listed.
int32_t& GameEffectsService::Modifier::Slot() { return handler->slot; }

Routine GameEffectsService::Initialize(const Dependencies&) {
    MessageRelay::Register<GameplayEvent>(this);
    co_return;
}

void GameEffectsService::Dispose() { MessageRelay::Unregister<GameplayEvent>(this); }

GameEffectsService::~GameEffectsService() {
    // Handlers and effects may outlive the service, and a slot of -1 tells them that they are no
    // longer listed.
    modifiers.Each(All, [](Modifier& one) { one.Slot() = -1; });
    effects.Each(All, [](Effect& one) { one.Slot() = -1; });
}

void GameEffectsService::Clear() {
    // Forgotten effects stay in the list but match no test for static or live ones, so they are
    // neither offered, rescaled nor triggered. Handlers aren't told, and nothing is reverted here.
    effects.Each([](const Effect& one) { return one.kind != Kind::Live; },
                 [&](Effect& one) { effects[one.Slot()].kind = Kind::Forgotten; });
}

// -- effects --------------------------------------------------------------------

GameEffectsService::Kind GameEffectsService::KindOf(const GameEffectData& data) const {
    switch (data.gameplayEventTarget) {
        case GameplayEvent::OnDemand:
            return Kind::Static;
        case GameplayEvent::EachCustomDelay:
            // Without a delay there is no pause between repetitions, so such an effect simply
            // holds.
            return data.customDelayInSeconds > 0 ? Kind::Repeating : Kind::Static;
        case GameplayEvent::GameBegin:
            // Once the game has begun the event is over, and an effect that still waited for it
            // would miss it.
            return gameBeginEventHappened ? Kind::Static : Kind::Live;
        default:
            return Kind::Live;
    }
}

// An event's value is its bit in a 32 bit mask: value 3 gives 8. A value of 32 or more would shift
// out of range.
static_assert(EnumItems<GameplayEvent>().size() <= 32);
static constexpr uint32_t Bit(GameplayEvent event) { return 1u << static_cast<int>(event); }

uint32_t GameEffectsService::UpdateMessages(const GameEffectData& data) {
    uint32_t messages = 0;
    // A new building can change who passes an elevation filter, whether it includes or excludes,
    // so placing one calls for a recount.
    for (auto* filters : {&data.includeFilters, &data.excludeFilters}) {
        for (const GameEffectFilters& filter : *filters) {
            if (filter.filterType == GameEffectFilterType::Elevation)
                messages |= Bit(GameplayEvent::OnBuildingPlace);
        }
    }
    switch (data.IsScaleEffect() ? data.ScaleEffect()->scaleType : ScaleType::None) {
        case ScaleType::ByElevation:
            return messages | Bit(GameplayEvent::OnBuildingPlace);
        case ScaleType::ByBuildingEntity:
            return messages | Bit(GameplayEvent::OnBuildingPlace) | Bit(GameplayEvent::OnDiscoveringNeutral) |
                   Bit(GameplayEvent::OnBuildingRemove);
        case ScaleType::ByWave:
            // Static effects that came by another target, such as GameBegin, aren't recounted for
            // the wave when a round ends.
            if (data.gameplayEventTarget != GameplayEvent::OnDemand) return messages;
            return messages | Bit(GameplayEvent::RoundEnd);
        case ScaleType::ByExitPoint:
        case ScaleType::ByDistinctPathFromHQ:
            return messages | Bit(GameplayEvent::OnPathUpdated);
        default:
            return messages;
    }
}

void GameEffectsService::AddEffect(std::shared_ptr<GameEffect> effect) {
    if (IsEffectAdded(*effect)) return;
    const GameEffectData& data = *effect->data;
    Kind kind = KindOf(data);
    // Events trigger a live effect by what it counts then: nothing is to be updated in between.
    effects.Add({effect, kind, kind == Kind::Static ? UpdateMessages(data) : 0});

    // The effect is listed by now, which matters because handlers ask IsEffectAdded while they
    // work on it. Live effects match neither line below and wait for Trigger.
    EachModifierOf(*effect, [&](GameEffectHandler& handler) {
        if (kind == Kind::Repeating) handler.OnGameEffectLiveUpdate(*effect, nullptr);
        // A handler whose books were copied from another one may know the effect already.
        if (kind == Kind::Static && !handler.IsGameEffectApplied(*effect)) handler.OnGameEffectAdd(*effect);
    });
}

void GameEffectsService::RemoveEffect(GameEffect& effect) {
    if (!IsEffectAdded(effect)) return;
    // The list and the books may hold the last references, and `effect` is still needed after both
    // have let go.
    std::shared_ptr<GameEffect> held = effect.shared_from_this();
    // A recount that happens during the removal now wants 0, so it can't apply the effect anew.
    effect.externalScaleValue = 0;
    // Off the list before handlers revert, so an Offer that reverting sets off doesn't hand it out
    // again.
    effects.Remove(effect.slot);
    EachModifierOf(effect, [&](GameEffectHandler& handler) {
        // Live effects have no entry in the books, so their waiting handlers aren't told;
        // ApplyLater asks IsEffectAdded itself when the delay is over.
        if (handler.IsGameEffectApplied(effect)) handler.OnGameEffectRemove(effect);
    });
}

std::shared_ptr<GameEffect> GameEffectsService::GetEffectById(int64_t instanceId) {
    // Stays null when no listed effect has this id.
    std::shared_ptr<GameEffect> found;
    effects.Each([&](const Effect& one) { return one.effect->instanceId == instanceId; },
                 [&](Effect& one) { found = one.effect; });
    return found;
}

std::vector<std::shared_ptr<GameEffect>> GameEffectsService::AllEffects() {
    std::vector<std::shared_ptr<GameEffect>> all;
    effects.Each(All, [&](Effect& one) { all.push_back(one.effect); });
    return all;
}

std::vector<std::shared_ptr<GameEffect>> GameEffectsService::EffectsInForce() {
    std::vector<std::shared_ptr<GameEffect>> all;
    effects.Each([](const Effect& one) { return one.kind == Kind::Static; },
                 [&](Effect& one) { all.push_back(one.effect); });
    return all;
}

// By a name that outlives the program. Two buildings of one kind bring the same effects: each counts for
// itself.
static std::string CounterOf(const GameEffect& effect) {
    std::string name = effect.data->name;
    const IGameEffectOwner* owner = effect.owner;
    // Climbs through effects that own effects: "burn" owned by "oil", owned by an entity with
    // savedDataId 12, gives the entity's type followed by " 12: oil.burn". Where the chain doesn't
    // end at an entity, the unique id serves.
    while (auto* parent = dynamic_cast<const GameEffect*>(owner)) {
        name = parent->data->name + "." + name;
        owner = parent->owner;
    }
    auto* entity = dynamic_cast<const GameEntity*>(owner);
    return entity ? fmt::format("{} {}: {}", entity->GetEntityType(), entity->savedDataId, name)
                  : effect.GetUniqueId();
}

template <class Visit>
void GameEffectsService::EachCounter(Visit visit) {
    // Effects that trigger at a count of 1 or less have no progress worth keeping.
    effects.Each([](const Effect& one) { return one.effect->data->eventCountTrigger > 1; },
                 [&](Effect& one) { visit(CounterOf(*one.effect), *one.effect); });
}

GameEffectsService::EventCounts GameEffectsService::CountedEvents() {
    EventCounts counts;
    EachCounter([&](const std::string& counter, GameEffect& effect) {
        // Effects that share a counter line up in list order, and RestoreCountedEvents hands the
        // numbers out in that same order.
        counts[counter].push_back(effect.currentEventCountTrigger);
    });
    return counts;
}

void GameEffectsService::RestoreCountedEvents(EventCounts counts) {
    EachCounter([&](const std::string& counter, GameEffect& effect) {
        auto* left = counts.Find(counter);
        // An effect without a saved number, or one more than were saved under its counter, keeps
        // the count it has.
        if (!left || left->empty()) return;
        // Keeps the number valid if the data has changed since: with a trigger of 5, a saved 7
        // becomes 5 and a saved 0 becomes 1. EachCounter lets through only triggers above 1, so
        // the bounds are in order.
        effect.currentEventCountTrigger = std::clamp(left->front(), 1, effect.data->eventCountTrigger);
        // Used up, so the next effect with this counter gets the next number: of 3 and 1, the
        // first takes 3 and the second 1.
        left->erase(left->begin());
    });
}

// -- whom they reach --------------------------------------------------------------

// Effects tied to one entity reach only what belongs to it.
template <class Visit>
void GameEffectsService::EachModifierOf(GameEffect& effect, Visit visit) {
    GameEffectType type = effect.data->gameEffectType;
    // 0 stands for no particular entity and lets every handler of the right type through.
    int32_t selfId = effect.data->gameEffectTarget == GameEffectTarget::Self ? effect.SelfId : 0;
    modifiers.Each(
        [&](const Modifier& one) {
            return one.types.Contains(type) && (selfId == 0 || one.selfId == selfId);
        },
        [&](Modifier& one) { visit(*one.handler); });
}

bool GameEffectsService::WouldBeFelt(const GameEffect& effect) {
    bool isMeant = false, isFelt = false;
    modifiers.Each(
        [&](const Modifier& one) {
            // Here the entity id narrows the choice whatever the effect's target is, while
            // EachModifierOf looks at it just for Self.
            return !isFelt && one.types.Contains(effect.data->gameEffectType) &&
                   (effect.SelfId == 0 || one.selfId == effect.SelfId);
        },
        [&](Modifier& one) {
            if (!one.handler->parent.IsTargettedByGameEffect(effect, nullptr)) return;
            isMeant = true;
            isFelt = one.handler->parent.WouldFeel(effect);
        });
    // An effect that is meant for nobody here counts as felt; false means that there were
    // receivers and none would feel it.
    return isFelt || !isMeant;
}

void GameEffectsService::RegisterModifier(GameEffectHandler& handler, bool update) {
    if (handler.slot < 0) {
        // Types and id are read once, at registration, and EachModifierOf goes by them. A parent
        // whose types change later is still found by the old ones until it registers anew.
        modifiers.Add({&handler, handler.parent.GetSupportedGameEffectTypes(), handler.parent.GetSelfId()});
    }
    if (update) UpdateThisModifier(handler);
}

void GameEffectsService::UnregisterModifier(GameEffectHandler& handler) {
    if (handler.slot >= 0) modifiers.Remove(handler.slot);
}

template <class Test>
void GameEffectsService::Offer(GameEffectHandler& handler, Test test) {
    if (handler.slot < 0) return;  // it is being cleared, and what it reverts asks for more
    // Asked afresh from the parent, not taken from the registration.
    GameEffectTypes types = handler.parent.GetSupportedGameEffectTypes();
    effects.Each(
        [&](const Effect& one) {
            const GameEffectData& data = *one.effect->data;
            return one.kind == Kind::Static && types.Contains(data.gameEffectType) && test(data);
        },
        [&](Effect& one) {
            // Known effects are passed over even with a count of 0, so this brings in new effects
            // but doesn't rescale old ones.
            if (!handler.IsGameEffectApplied(*one.effect)) handler.OnGameEffectAdd(*one.effect);
        });
}

void GameEffectsService::UpdateThisModifier(GameEffectHandler& handler) { Offer(handler, All); }

void GameEffectsService::UpdateChildOfanotherBuildingEffectInThisModifier(GameEffectHandler& handler) {
    Offer(handler, [](const GameEffectData& data) {
        return data.gameEffectTarget == GameEffectTarget::ChildOfAnotherBuilding;
    });
}

// -- how often they apply -----------------------------------------------------------

void GameEffectsService::ApplyScaleUpdate(GameEffect& effect) {
    // An update calls into the parents, which may remove the effect while the loop still uses it.
    std::shared_ptr<GameEffect> held = effect.shared_from_this();
    EachModifierOf(effect, [&](GameEffectHandler& handler) { handler.OnGameEffectScaleUpdate(effect); });
}

void GameEffectsService::UpdateAllScaleEffect() {
    // No messages means that no event changes the count, so there is nothing to recount.
    effects.Each([](const Effect& one) { return one.kind == Kind::Static && one.updateMessages != 0; },
                 [&](Effect& one) { ApplyScaleUpdate(*one.effect); });
}

static int32_t DifficultyValue() {
    const RunData* run = GlobalSettingsData::Instance().runData;
    return run ? run->difficultyValue : 0;
}

int32_t GameEffectsService::GetGenericGameEffectScaleValue(const GameEffect& effect,
                                                           const RunAhead& run) const {
    const ScaleEffectData* scale = effect.data->ScaleEffect();
    // An effect without scale data applies once.
    if (!scale) return 1;
    switch (scale->scaleType) {
        case ScaleType::None:
            return 1;
        case ScaleType::ByElevation:
        case ScaleType::ByBuildingEntity:
        case ScaleType::ByIntensity:
            return 0;  // only entities count these
        case ScaleType::ByWave:
            // The index counts from 0, so index 4 enters the scale as wave 5.
            return scale->GetValidScaleValue(run.RoundIndex() + 1);
        case ScaleType::ByExitPoint:
            return scale->GetValidScaleValue(run.ExitPoints());
        case ScaleType::ByBlueprintOwned:
            return RunningGame::Get().ownedBlueprints(effect);
        case ScaleType::ByDistinctPathFromHQ:
            return scale->GetValidScaleValue(run.DistinctPaths());
        case ScaleType::ByDifficultyValue:
            return scale->GetValidScaleValue(DifficultyValue());
    }
    // Reached by a value that has no case above; it then applies once, like an unscaled effect.
    LogError(*this, "ScaleType {} not implemented", static_cast<int>(scale->scaleType));
    return 1;
}

// -- events ---------------------------------------------------------------------------

void GameEffectsService::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    auto event = message.As<GameplayEvent>();
    if (!event) return;
    // Set before any handler hears of the event, so an effect added in the meantime becomes static
    // and doesn't wait for a beginning that is already here.
    if (event == GameplayEvent::GameBegin) gameBeginEventHappened = true;
    if (event == GameplayEvent::RoundEnd) {
        // Has to come before Rescale, which at the end of a round may start delays for effects
        // scaled by wave; a reset after it would drop them again.
        modifiers.Each(All, [](Modifier& one) { one.handler->ResetGameEffectTimer(); });
    }

    // Stays null for events that aren't about one entity, and when the message carries no data.
    GameEntity* entity = nullptr;
    switch (*event) {
        case GameplayEvent::OnBuildingPlace:
        case GameplayEvent::OnBuildingRemove:
        case GameplayEvent::OnBuildingKilled:
        case GameplayEvent::OnCharacterKilled:
            if (!data.empty()) entity = data[0].Get<GameEntity*>();  // rules know no more of it
            break;
        default:
            break;
    }
    Rescale(*event, entity);
    Trigger(*event, entity);
    // Last, so an effect triggered by this very event has its turn first; that also sets
    // IsApplied, without which it wouldn't expire.
    Expire(*event);
}

void GameEffectsService::Rescale(GameplayEvent event, GameEntity* entity) {
    effects.Each(
        [&](const Effect& one) { return one.kind == Kind::Static && one.updateMessages & Bit(event); },
        [&](Effect& one) {
            EachModifierOf(*one.effect, [&](GameEffectHandler& handler) {
                // Placing and removing buildings settle at once, other events after the effect's
                // custom delay. The removed building is passed on so that its own handler can
                // leave itself out.
                if (event == GameplayEvent::OnBuildingRemove) {
                    handler.OnGameEffectBuildingRemoveScaleUpdate(*one.effect, entity);
                } else if (event == GameplayEvent::OnBuildingPlace ||
                           event == GameplayEvent::OnDiscoveringNeutral) {
                    handler.OnGameEffectBuildingPlaceScaleUpdate(*one.effect);
                } else {
                    handler.OnGameEffectScaleUpdate(*one.effect);
                }
            });
        });
}

void GameEffectsService::Trigger(GameplayEvent event, GameEntity* entity) {
    effects.Each(
        [&](const Effect& one) {
            return one.kind == Kind::Live && one.effect->data->gameplayEventTarget == event;
        },
        [&](Effect& one) {
            // Only events that concern the effect count.
            if (!GameEntity::IsGameEffectGameplayEventFiltered(*one.effect, entity) ||
                !one.effect->CanTriggerEffect())
                return;
            // The event was counted once for the effect above, not once for each handler it
            // reaches.
            EachModifierOf(*one.effect, [&](GameEffectHandler& handler) {
                handler.OnGameEffectLiveUpdate(*one.effect, entity);
            });
        });
}

float GameEffectsService::Foresee(GameplayEvent event, GameEffectType type, float value, RunAhead run) {
    // `run` is a copy, so looking ahead to the coming round doesn't touch the caller's.
    if (event == GameplayEvent::RoundBegin) run.roundIndex = RunningGame::Get().nextRound();
    effects.Each(
        [&](const Effect& one) {
            const GameEffectData& data = *one.effect->data;
            // IsDue stands in for the CanTriggerEffect that Trigger calls, as nothing is triggered
            // here.
            return one.kind == Kind::Live && data.gameplayEventTarget == event &&
                   data.gameEffectType == type && one.effect->IsDue() && !one.effect->IsExpired();
        },
        [&](Effect& one) {
            EachModifierOf(*one.effect, [&](GameEffectHandler& handler) {
                if (!handler.parent.IsTargettedByGameEffect(*one.effect, nullptr)) return;
                // Each application works on the result of the one before: if the effect adds 5 and
                // applies twice, 10 becomes 15 and then 20. Several targeted handlers add up in
                // the same way.
                for (int32_t times = handler.GetGameEffectApplyCount(*one.effect, run); times > 0; times--)
                    value = one.effect->GetFloatValue(value);
            });
        });
    return value;
}

void GameEffectsService::Expire(GameplayEvent event) {
    effects.Each(
        [&](const Effect& one) {
            const ExpirationEffectData* expiration = one.effect->data->Expiration();
            // An effect that has not applied to anyone yet outlasts the event and can expire at a
            // later one.
            return expiration && expiration->gameplayEventTarget == event && one.effect->IsApplied;
        },
        [&](Effect& one) {
            GameEffect& effect = *one.effect;
            // An owner is asked to do the removal itself; only effects without one are taken out
            // directly.
            if (effect.owner) {
                effect.owner->RemoveEffectToTheService(effect);
            } else {
                RemoveEffect(effect);
            }
            if (!effect.data->Expiration()->dontRecordAsExpiredInTheSave) MarkAsExpired(effect);
        });
}

// It never applies again in this run, also after the run was saved and continued.
void GameEffectsService::MarkAsExpired(GameEffect& effect) {
    std::vector<std::string>& expired = RunningGame::Get().expiredGameEffects();
    // Recorded by unique id, and just once, however often the effect expires.
    if (!std::ranges::count(expired, effect.GetUniqueId())) expired.push_back(effect.GetUniqueId());
    // Goes to all handlers, whatever their types, because removal doesn't stop the delays of live
    // effects.
    modifiers.Each(All, [&](Modifier& one) { one.handler->MarkEffectAsExpired(effect); });
}

bool GameEffectsService::IsExpired(const GameEffect& effect) const {
    // Goes by the id, not the object, so a new effect with the same unique id is expired from the
    // start.
    return std::ranges::count(RunningGame::Get().expiredGameEffects(), effect.GetUniqueId()) > 0;
}

}  // namespace keepfront
