/*
 * Keeps the weight multiplier and the forced order of doctrines in step with game effects. The
 * first call of TbWeightMultiplier makes the live value and registers the handler that brings
 * effects to the two OnGameEffect methods. The multiplier changes only in the live copy, whereas
 * forcing doctrines overwrites the list of the settings themselves and raises the event.
 */
#include "game/data/DoctrineSettingsData.h"

#include "engine/core/Log.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

float DoctrineSettingsData::TbWeightMultiplier() {
    if (!live) {
        // Must be in place before the registering, because OnGameEffectApply and
        // OnGameEffectRevert use live without checking it.
        live.reset(new Live{GameEffectValue(tbWeightMultiplier), GameEffectHandler(*this)});
        live->handler.RegisterModifier(true);
    }
    return live->multiplier.Value();
}

GameEffectTypes DoctrineSettingsData::GetSupportedGameEffectTypes() const {
    return {GameEffectType::TbDoctrineWeightMultiplier, GameEffectType::SetForcedDoctrines};
}

bool DoctrineSettingsData::IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) {
    return effect.data->gameEffectTarget == GameEffectTarget::Player &&
           GameEntity::IsGameEffectGameplayEventFiltered(effect, involvedEntity);
}

void DoctrineSettingsData::OnGameEffectApply(GameEffect& effect, GameEntity*) {
    if (effect.data->gameEffectType == GameEffectType::TbDoctrineWeightMultiplier) {
        live->multiplier = effect.GetValue(live->multiplier);
    } else if (const DoctrineEffectData* section = effect.data->DoctrineEffect()) {
        ForceDoctrines(section->doctrines);
    }
}

void DoctrineSettingsData::OnGameEffectRevert(GameEffect& effect, int32_t) {
    if (effect.data->gameEffectType == GameEffectType::TbDoctrineWeightMultiplier) {
        live->multiplier = effect.RevertValue(live->multiplier);
    } else if (const DoctrineEffectData* section = effect.data->DoctrineEffect();
               section && section->isRevertable) {
        // Leaves nothing forced, whatever the list held before the effect came. An effect that is
        // not revertable leaves the list as it is.
        ForceDoctrines({});
    } else {
        Log::Error("SetForcedDoctrines effect cannot be reverted");
    }
}

void DoctrineSettingsData::ForceDoctrines(std::vector<ContentRef<SkillData>> doctrines) {
    forcedOrder = std::move(doctrines);
    onForcedOrderChange();
}

}  // namespace keepfront
