/*
 * Keeps the number of times each effect acts on the parent in step with the number wanted. Update
 * takes the difference from GetGameEffectApplyCount and hands it to Change, which applies more
 * through the parent or passes a surplus to Revert, with `applied` as the books. Delayed effects
 * go through Wait first: a record in `waiting` and a coroutine that goes on once Delay is over.
 * Effects triggered by events take their own way through OnGameEffectLiveUpdate and leave the
 * books alone.
 */
#include "game/rules/GameEffectHandler.h"

#include "engine/core/Time.h"
#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

GameEffectHandler::~GameEffectHandler() {
    // The waiting routines run on this handler and the service keeps a pointer to it, so both ties
    // are cut here. Unlike in Clear, nothing is reverted.
    StopWaiting();
    UnregisterModifier();
}

void GameEffectHandler::RegisterModifier(bool update) {
    Services::GameEffectsService().RegisterModifier(*this, update);
}

void GameEffectHandler::UnregisterModifier() {
    // The service's destructor sets the slot to -1, so a handler that outlives the service doesn't
    // call it.
    if (slot >= 0) Services::GameEffectsService().UnregisterModifier(*this);
}

void GameEffectHandler::Clear() {
    StopWaiting();
    // Comes before reverting, which may ask for effects again: Offer turns an unregistered handler
    // away.
    UnregisterModifier();
    while (!applied.empty()) RevertAll(*std::prev(applied.end())->second.effect);
}

std::vector<std::shared_ptr<GameEffect>> GameEffectHandler::GetAppliedGameEffects(bool onlyInForce) const {
    std::vector<std::shared_ptr<GameEffect>> effects;
    for (auto& [_, books] : applied) {
        if (GameEffectsService::IsEffectAdded(*books.effect) && (books.count > 0 || !onlyInForce))
            effects.push_back(books.effect);
    }
    return effects;
}

int32_t GameEffectHandler::GetGameEffectApplyCount(const GameEffect& effect, const RunAhead& run) {
    // With a scale value of 2 and an external one of 3, 6 are wanted: 4 in the books give 2, 8
    // give -2. A negative product counts as 0.
    int32_t wanted = effect.externalScaleValue == 0
                         ? 0
                         : parent.GetGameEffectScaleValue(effect, run) * effect.externalScaleValue;
    const Applied* books = applied.Find(&effect);
    return std::max(wanted, 0) - (books ? books->count : 0);
}

// -- effects that hold --------------------------------------------------------

void GameEffectHandler::OnGameEffectRemove(GameEffect& effect) {
    // A delay that ran on would reach Change after RevertAll has removed the entry.
    StopWaiting(&effect);
    RevertAll(effect);
}

void GameEffectHandler::OnGameEffectBuildingRemoveScaleUpdate(GameEffect& effect,
                                                              const GameEntity* building) {
    if (building != &parent) Update(effect, false);
}

// What is missing is settled now, also for an effect that comes later: an update in between starts afresh.
void GameEffectHandler::Update(GameEffect& effect, bool withDelay) {
    if (effect.IsExpired() || !parent.IsTargettedByGameEffect(effect, nullptr)) return;
    StopWaiting(&effect);
    int32_t missing = GetGameEffectApplyCount(effect, {});
    // The entry is made even when nothing is missing, so the service takes the effect for known
    // and later scale updates find it.
    applied[&effect].effect = effect.shared_from_this();
    if (missing == 0) return;

    // Set before a delay is over; Expire in the service passes over effects without it.
    effect.IsApplied = true;
    if (withDelay && effect.data->customDelayInSeconds > 0) {
        Wait({.effect = effect.shared_from_this(), .missing = missing}, &GameEffectHandler::ChangeLater);
    } else {
        Change(effect, missing);
    }
}

void GameEffectHandler::UpdateAllScalableGameEffects(ScaleType type) {
    for (auto& effect : GetAppliedGameEffects(false)) {
        if (effect->IsScaledBy(type)) Update(*effect, false);
    }
}

void GameEffectHandler::Change(GameEffect& effect, int32_t missing) {
    Applied& books = applied.At(&effect);
    if (missing < 0) return Revert(books, -missing);

    // Booked before the parent is called, and also when it isn't ready, so the next count doesn't
    // find the same ones missing. Three booked while it isn't ready give count 3 and unmade 3;
    // reverting two later leaves 1 and 1 without a call to the parent.
    books.count += missing;
    if (!parent.IsGameEffectReady()) {
        books.unmade += missing;
        return;
    }
    for (; missing > 0; missing--) {
        if (!effect.IsExternalByBuilding()) {
            parent.OnGameEffectApply(effect, nullptr);
        } else if (GameEntity* building = NextBuilding(effect)) {
            parent.OnGameEffectApply(effect, building);
        }
    }
}

// One that has no application of its own yet.
GameEntity* GameEffectHandler::NextBuilding(GameEffect& effect) {
    Applied* books = applied.Find(&effect);
    if (!books) return nullptr;
    for (GameEntity* building : parent.GetGameEffectScaleEntities(effect)) {
        int32_t id = building->GetSelfId();
        // Each building carries one application: if the parent names 5 and 9 and the books hold 5,
        // then 9 is added and returned.
        if (std::ranges::count(books->buildings, id)) continue;
        books->buildings.push_back(id);
        return building;
    }
    LogError(*this, "New entity not found for this effect {}", effect.data->name);
    // Change has already counted this one, so it is marked as one that Revert needn't undo at the
    // parent.
    books->unmade++;
    return nullptr;
}

void GameEffectHandler::RevertAll(GameEffect& effect) {
    Applied* known = applied.Find(&effect);
    if (!known) return;
    Applied books = std::move(*known);
    // Gone before the parent is called, so a call that comes back here can't revert the same books
    // twice.
    applied.Remove(&effect);
    Revert(books, books.count);
}

void GameEffectHandler::Revert(Applied& books, int32_t times) {
    std::shared_ptr<GameEffect> effect = books.effect;
    books.count -= times;
    // Those never made go first: of count 5 with 2 unmade, reverting 3 leaves count 2 and asks the
    // parent for 1.
    int32_t unmade = std::min(books.unmade, times);
    books.unmade -= unmade;
    times -= unmade;

    std::vector<int32_t> buildings;
    if (effect->IsExternalByBuilding()) buildings = BuildingsToRevert(*effect, books.buildings, times);
    if (effect->data->dontRevertValueWhenRemoved) return;
    for (int32_t i = 0; i < times; i++)
        parent.OnGameEffectRevert(*effect, buildings.empty() ? 0 : buildings[i]);
}

// Those that are gone come first. Who loses them all isn't asked: the board may be gone as well.
std::vector<int32_t> GameEffectHandler::BuildingsToRevert(GameEffect& effect, std::vector<int32_t>& buildings,
                                                          int32_t count) {
    if (count >= std::ssize(buildings)) return std::exchange(buildings, {});
    std::vector<GameEntity*> present = parent.GetGameEffectScaleEntities(effect);
    // With 4, 7 and 9 in the books, 7 gone and a count of 1, the order becomes 7, 4, 9: 7 is
    // reverted, 4 and 9 stay.
    std::ranges::stable_partition(buildings, [&](int32_t id) {
        return std::ranges::none_of(present, [&](GameEntity* one) { return one->GetSelfId() == id; });
    });
    std::vector<int32_t> reverted(buildings.begin(), buildings.begin() + count);
    buildings.erase(buildings.begin(), buildings.begin() + count);
    return reverted;
}

void GameEffectHandler::UpdateChildOfanotherBuildingEffect() {
    Services::GameEffectsService().UpdateChildOfanotherBuildingEffectInThisModifier(*this);
}

void GameEffectHandler::RecalculateCleanUpStep() {
    for (auto& effect : GetAppliedGameEffects(false)) {
        GameEffectType type = effect->data->gameEffectType;
        // These keep their entry, so the update step finds them known and doesn't add them again.
        if (type != GameEffectType::ReplaceWeapon && type != GameEffectType::EnableWeapon)
            OnGameEffectRemove(*effect);
    }
}

void GameEffectHandler::RecalculateUpdateStep() { Services::GameEffectsService().UpdateThisModifier(*this); }

// -- effects that events trigger ------------------------------------------------

// What these change is neither counted nor reverted.
void GameEffectHandler::OnGameEffectLiveUpdate(GameEffect& effect, GameEntity* involvedEntity) {
    if (!parent.IsTargettedByGameEffect(effect, involvedEntity)) return;
    StopWaiting(&effect);
    if (effect.IsExpired()) return;

    effect.IsApplied = true;
    int32_t missing = GetGameEffectApplyCount(effect, {});
    if (missing <= 0) return;
    Waiting work{.effect = effect.shared_from_this(),
                 .isLive = true,
                 .involvedEntity = involvedEntity,
                 .missing = missing};
    if (effect.data->customDelayInSeconds > 0) {
        Wait(std::move(work), &GameEffectHandler::ApplyLater);
    } else {
        ApplyLive(work);
    }
}

void GameEffectHandler::ApplyLive(const Waiting& work) {
    if (!parent.IsGameEffectReady()) return;
    for (int32_t i = 0; i < work.missing; i++) parent.OnGameEffectApply(*work.effect, work.involvedEntity);
}

// -- delays -----------------------------------------------------------------------

void GameEffectHandler::Wait(Waiting work, Routine (GameEffectHandler::*routine)(std::shared_ptr<Waiting>)) {
    auto own = std::make_shared<Waiting>(std::move(work));
    waiting.push_back(own);
    own->routine = Routines::Start((this->*routine)(own));
}

// In game time, and only while a wave is in progress, unless the effect asks for real time. What the last
// frame has lasted too long counts for the next turn.
Routine GameEffectHandler::Delay(Waiting& own) {
    const GameEffectData& data = *own.effect->data;
    // Added to what is left: a 2 second delay that ended at -0.1 makes the next turn 1.9.
    own.delay += data.customDelayInSeconds;
    double now = Time::Now(), realNow = Time::RealNow();
    while (own.delay > 0) {
        co_await FrameEnd();
        // Both clocks move on every frame, so time between waves isn't charged once a wave begins.
        double passed = Time::Now() - std::exchange(now, Time::Now());
        double realPassed = Time::RealNow() - std::exchange(realNow, Time::RealNow());
        if (data.customDelayInRealTime) {
            own.delay -= static_cast<float>(realPassed);
        } else if (RunningGame::Get().isWaveInProgress()) {
            own.delay -= static_cast<float>(passed);
        }
    }
}

Routine GameEffectHandler::ChangeLater(std::shared_ptr<Waiting> own) {
    co_await Delay(*own);
    // Off the list first: if Change leads back to StopWaiting, it mustn't stop the routine that is
    // running.
    std::erase(waiting, own);
    Change(*own->effect, own->missing);
}

Routine GameEffectHandler::ApplyLater(std::shared_ptr<Waiting> own) {
    GameEffect& effect = *own->effect;
    do {
        co_await Delay(*own);
        if (!GameEffectsService::IsEffectAdded(effect)) break;
        // Stays on the list meanwhile, so what it applies can end the repetition.
        ApplyLive(*own);
        if (own->isStopped) co_return;  // by what it has just applied
        own->missing = GetGameEffectApplyCount(effect, {});
    } while (effect.data->gameplayEventTarget == GameplayEvent::EachCustomDelay && own->missing > 0);
    std::erase(waiting, own);
}

void GameEffectHandler::StopWaiting(const GameEffect* effect) {
    std::erase_if(waiting, [&](auto& one) {
        if (effect && one->effect.get() != effect) return false;
        one->isStopped = true;
        one->routine.Stop();
        return true;
    });
}

void GameEffectHandler::ResetGameEffectTimer() {
    // A copy, because StopWaiting erases from the list. Live effects start their delay over; the
    // others are dropped, and as the books don't hold their change yet, a later Update works it
    // out again.
    for (auto& one : std::vector(waiting)) {
        if (one->isLive) {
            one->delay = one->effect->data->customDelayInSeconds;
        } else {
            StopWaiting(one->effect.get());
        }
    }
}

}  // namespace keepfront
