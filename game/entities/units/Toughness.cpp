#include "game/entities/units/Toughness.h"

#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunningGame.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

float Toughness::BasicHealth(const CharacterData& one) {
    auto health = static_cast<float>(one.health);
    return one.isEnemy ? health : health * GlobalSettingsData::Instance().entitiesSettings.AlliesHPModifier();
}

float Toughness::Boldness() {
    return GlobalSettingsData::Instance().generalSettings.tensionMultiplier *
           static_cast<float>(RunningGame::Get().hqTension());
}

void Toughness::Embolden(GameEffectValue& health) {
    health.rawModifier += Boldness() / (1 + health.pctModifier / 100);
}

static bool IsMeant(const GameEffectData& effect, const CharacterData& one) {
    auto isLabel = [&](EntityLabel label) { return std::ranges::count(one.labels, label) > 0; };
    auto isKind = [&](const GameEffectFilters& filter) { return filter.charactersType == one.name; };
    return effect.gameEffectTarget == GameEffectTarget::AllCharacters &&
           std::ranges::all_of(effect.gameEffectTargetByLabels, isLabel) &&
           (effect.includeFilters.empty() || std::ranges::any_of(effect.includeFilters, isKind));
}

static void Apply(GameEffectValue& health, const GameEffect& effect, const CharacterData& one) {
    const GameEffectData& data = *effect.data;
    if (data.gameEffectType != GameEffectType::HpBonus || data.gameplayEventTarget != GameplayEvent::OnDemand)
        return;
    const MathEffectData& math = *data.MathEffect();
    float times =
        static_cast<float>(Services::GameEffectsService().GetGenericGameEffectScaleValue(effect, {}));
    if (math.equationType == EquationType::Incremental) {
        health.baseValue += times * Toughness::BasicHealth(one) * math.value / 100;
    } else {
        (math.modificationType == ModificationType::raw ? health.rawModifier : health.pctModifier) +=
            times * math.value;
    }
}

Toughness Toughness::Of(const CharacterData& one) {
    GameEffectValue health(BasicHealth(one));
    for (auto& effect : Services::GameEffectsService().AllEffects()) {
        if (IsMeant(*effect->data, one)) Apply(health, *effect, one);
    }
    if (one.isEnemy) Embolden(health);
    for (auto& own : one.defaultUpgrade.effects) {
        if (own->gameEffectTarget == GameEffectTarget::Self || IsMeant(*own, one))
            Apply(health, {nullptr, nullptr, own}, one);
    }
    return {health.Value(), static_cast<float>(one.shield)};
}

}  // namespace keepfront
