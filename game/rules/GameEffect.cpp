/*
 * Holds one running effect: its identity, its trigger count, its arithmetic and the child effects
 * it hands on. Children are built with this effect as their owner, so their ids extend its own.
 * CreateExternalEffect and RemoveExternalEffects must be called in pairs for an entity, because
 * `shared` counts the extra buildings that reach it. The Get and Revert methods don't store the
 * value; the caller keeps it.
 */
#include "game/rules/GameEffect.h"

#include "engine/core/ProcessState.h"
#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

static ProcessState<int64_t> instanceCounter;

// Members are set in the order of their declaration: `data` must stay ahead of `ownerId`, and
// `ownerId` ahead of `uniqueId`. Parent code C, owner id A and name B give the ids AB and CAB.
GameEffect::GameEffect(IGameEffectOwner* owner, const IGameEffectParent* skillParent,
                       std::shared_ptr<const GameEffectData> definition)
    : data(std::move(definition)),
      instanceId((*instanceCounter)++),
      owner(owner),
      skillParent(skillParent),
      ownerId((owner ? owner->GetGameEffectOwnerId() : "") + data->name),
      uniqueId((skillParent ? skillParent->GetGameEffectParentCode() : "") + ownerId) {
    if (!data->externalGameEffects.empty() && data->gameEffectTarget != GameEffectTarget::Self)
        CreateExternalEffect(0);
}

void GameEffect::CreateExternalEffect(int32_t selfId) {
    // Children that the service doesn't hold are dropped, so that they don't pass for a set
    // already there. New children must therefore be added to it before the next call.
    std::erase_if(externalGameEffects,
                  [](auto& child) { return !GameEffectsService::IsEffectAdded(*child); });

    bool isThere = std::ranges::any_of(externalGameEffects, [&](auto& child) {
        return child->SelfId == selfId && child->data->gameEffectTarget == GameEffectTarget::Self;
    });
    // When two buildings reach entity 7, the first creates the children and the second only notes
    // 7 in `shared`. The first removal deletes that note, the second the children.
    if (IsExternalByBuilding() && isThere) return shared.push_back(selfId);

    for (auto& definition : data->externalGameEffects) {
        auto child = std::make_shared<GameEffect>(this, skillParent, definition);
        child->ExternalParent = this;
        child->externalScaleValue = 0;
        child->SelfId = selfId;
        externalGameEffects.push_back(std::move(child));
    }
}

void GameEffect::RemoveExternalEffects(int32_t selfId) {
    if (auto one = std::ranges::find(shared, selfId); one != shared.end()) {
        shared.erase(one);
        return;
    }
    // The children leave the list before the service removes them, and these pointers keep them
    // alive until then. An id of 0 takes all.
    std::vector<std::shared_ptr<GameEffect>> removed;
    std::erase_if(externalGameEffects, [&](auto& child) {
        bool goes = selfId == 0 || child->SelfId == selfId;
        if (goes) removed.push_back(child);
        return goes;
    });
    for (auto& child : removed) Services::GameEffectsService().RemoveEffect(*child);
}

bool GameEffect::IsExpired() const { return Services::GameEffectsService().IsExpired(*this); }

bool GameEffect::CanTriggerEffect() {
    // With eventCountTrigger at 3 the count goes 1, 2, 3: two calls return false, the third
    // returns true and starts again at 1.
    if (IsDue()) {
        currentEventCountTrigger = 1;
        return true;
    }
    currentEventCountTrigger++;
    return false;
}

const MathEffectData* GameEffect::Math() const {
    if (!data->IsMathEffect()) LogError(*this, "MathEffect not define in {}", data->name);
    return data->MathEffect();
}

static void Add(GameEffectValue& value, const MathEffectData& math, float sign) {
    (math.modificationType == ModificationType::raw ? value.rawModifier : value.pctModifier) +=
        sign * math.value;
}

GameEffectValue GameEffect::GetValue(GameEffectValue value) const {
    Add(value, *Math(), 1);
    return value;
}

GameEffectValue GameEffect::RevertValue(GameEffectValue value) const {
    Add(value, *Math(), -1);
    return value;
}

// One that takes all leaves next to nothing: enough to give all of it back.
static float Factor(const MathEffectData& math) {
    // At -100 percent the factor would be 0, and RevertFloatValue would divide by it.
    constexpr float NextToNothing = 0x1p-30f;
    float factor = 1 + math.value / 100;
    return factor == 0 ? NextToNothing : factor;
}

float GameEffect::GetFloatValue(float value) const {
    auto* math = Math();
    return math->modificationType == ModificationType::raw ? value + math->value : value * Factor(*math);
}

// Where raw and percent effects mix, the last one applied must be undone first. 100 plus 10, times
// 1.5, is 165: dividing first leads back to 100, subtracting first ends near 103.3.
float GameEffect::RevertFloatValue(float value) const {
    auto* math = Math();
    return math->modificationType == ModificationType::raw ? value - math->value : value / Factor(*math);
}

bool GameEffect::IsScaledBy(ScaleType type) const {
    return data->IsScaleEffect() && data->ScaleEffect()->scaleType == type;
}

bool GameEffect::IsExternalByBuilding() const {
    return data->gameEffectType == GameEffectType::ExternalGameEffect &&
           IsScaledBy(ScaleType::ByBuildingEntity);
}

}  // namespace keepfront
