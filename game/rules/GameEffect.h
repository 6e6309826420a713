#pragma once

#include "engine/core/Object.h"
#include "game/data/effects/GameEffectData.h"
#include "game/data/effects/GameEffectValue.h"
#include "game/data/effects/IGameEffectParent.h"
#include "game/rules/IGameEffectOwner.h"

namespace keepfront {

// One live instance of what designers wrote as an effect.
class GameEffect final : public Object,
                         public IGameEffectOwner,
                         public std::enable_shared_from_this<GameEffect> {
public:
    // `skillParent` is the content it comes from.
    GameEffect(IGameEffectOwner* owner, const IGameEffectParent* skillParent,
               std::shared_ptr<const GameEffectData> data);

    const std::shared_ptr<const GameEffectData> data;
    const int64_t instanceId;  // unique as long as the program runs
    const Ref<IGameEffectOwner> owner;
    const Ref<const IGameEffectParent> skillParent;
    Ref<GameEffect> ExternalParent;  // the effect that handed it on

    int32_t SelfId = 0;              // the entity to which it is tied, or all
    int32_t externalScaleValue = 1;  // multiplies its applications; none once it is removed
    bool IsApplied = false;          // by anybody, at least once

    // The effects that it hands on: one set for all, or one for each entity.
    std::vector<std::shared_ptr<GameEffect>> externalGameEffects;
    void CreateExternalEffect(int32_t selfId);
    void RemoveExternalEffects(int32_t selfId);

    // By this name the save of a run remembers it: content, owner and definition.
    const std::string& GetUniqueId() const { return uniqueId; }
    bool IsExpired() const;
    std::string GetGameEffectOwnerId() const override { return ownerId; }

    // True on every n-th call, as the definition asks.
    bool CanTriggerEffect();
    bool IsDue() const { return currentEventCountTrigger == data->eventCountTrigger; }  // on the next one

    // The value with this effect, and without it again. Percents add up here,
    GameEffectValue GetValue(GameEffectValue value) const;
    GameEffectValue RevertValue(GameEffectValue value) const;
    // while a plain number is multiplied by each in turn.
    float GetFloatValue(float value) const;
    float RevertFloatValue(float value) const;
    int32_t GetIntValue(int32_t value) const { return Truncate<int32_t>(GetFloatValue(value)); }
    int32_t RevertIntValue(int32_t value) const { return Truncate<int32_t>(RevertFloatValue(value)); }
    int64_t GetLongValue(int64_t value) const { return Truncate<int64_t>(GetFloatValue(value)); }
    int64_t RevertLongValue(int64_t value) const { return Truncate<int64_t>(RevertFloatValue(value)); }

    bool IsScaledBy(ScaleType type) const;
    // Each of its applications belongs to a building that it counts.
    bool IsExternalByBuilding() const;

private:
    friend class GameEffectsService;
    int32_t slot = -1;  // in the service's list

    std::string ownerId, uniqueId;
    std::vector<int32_t> shared;  // entities to which more than one building hands the effects on
    int32_t currentEventCountTrigger = 1;

    const MathEffectData* Math() const;
};

}  // namespace keepfront
