// What definitions do in a running game. It takes the rules, which data doesn't know: so it stands here.

#include "engine/core/Log.h"
#include "game/data/player/FactionData.h"
#include "game/data/settings/DoctrineSettingsData.h"
#include "game/data/zones/ZoneRootData.h"
#include "game/entities/GameEntity.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectHandler.h"
#include "game/rules/RandomService.h"

namespace keepfront {

// The first key whose pattern has the wanted path type wins, without a draw. For Random, or when
// no key matches, one is drawn from the Zone stream, which moves that stream on. There must be at
// least one key.
SectionPattern* FactionData::GetHQSectionPattern(ZonePathType paths) const {
    const ZoneRootData& zones = ZoneRootData::Load();
    const std::vector<HQId> keys = HQPatternsKeys();
    if (paths != ZonePathType::Random) {
        for (const HQId& key : keys) {
            if (zones.hqPatterns.At(key).pathType == paths) return zones.GetHqSectionPattern(key);
        }
    }
    return zones.GetHqSectionPattern(
        keys[RandomService::Range(RandomType::Zone, 0, static_cast<int32_t>(keys.size()) - 1)]);
}

// -- how doctrines are drawn ------------------------------------------------------------

struct DoctrineSettingsData::Live : IGameEffectHandlable {
    DoctrineSettingsData& settings;
    // Effects change this value, which starts from the settings' own multiplier.
    GameEffectValue multiplier{settings.tbWeightMultiplier};
    GameEffectHandler handler{*this};

    explicit Live(DoctrineSettingsData& settings) : settings(settings) {}

    GameEffectTypes GetSupportedGameEffectTypes() const override {
        return {GameEffectType::TbDoctrineWeightMultiplier, GameEffectType::SetForcedDoctrines};
    }

    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override {
        return effect.data->gameEffectTarget == GameEffectTarget::Player &&
               GameEntity::IsGameEffectGameplayEventFiltered(effect, involvedEntity);
    }

    void OnGameEffectApply(GameEffect& effect, GameEntity*) override {
        if (effect.data->gameEffectType == GameEffectType::TbDoctrineWeightMultiplier) {
            // Each effect works on what the ones before it have left, and the result is stored for
            // the next. Reverting goes the same way, from the value as it is now.
            multiplier = effect.GetValue(multiplier);
        } else if (const DoctrineEffectData* section = effect.data->DoctrineEffect()) {
            ForceDoctrines(section->doctrines);
        }
    }

    void OnGameEffectRevert(GameEffect& effect, int32_t) override {
        if (effect.data->gameEffectType == GameEffectType::TbDoctrineWeightMultiplier) {
            multiplier = effect.RevertValue(multiplier);
        } else if (const DoctrineEffectData* section = effect.data->DoctrineEffect();
                   section && section->isRevertable) {
            // Taking back a revertable effect empties the whole order, whichever doctrines it had
            // forced.
            ForceDoctrines({});
        } else {
            // Reached when the section isn't marked as revertable, and also when the effect has no
            // doctrine section. The forced order stays as it is.
            Log::Error("SetForcedDoctrines effect cannot be reverted");
        }
    }

    // It listens anew after each wave, and hears of the same effect again. What was offered is offered no
    // more.
    void ForceDoctrines(std::vector<ContentRef<SkillData>> doctrines) {
        if (settings.forcedOrder == doctrines) return;
        settings.forcedOrder = std::move(doctrines);
        settings.onForcedOrderChange();
    }
};

// Both are defined here because destroying the pointer to Live needs the complete type, which only
// this place knows.
DoctrineSettingsData::DoctrineSettingsData() = default;
DoctrineSettingsData::~DoctrineSettingsData() = default;

// Live is built on the first call. Until then no effect reaches these settings, neither those on
// the multiplier nor those that force doctrines.
float DoctrineSettingsData::TbWeightMultiplier() {
    if (!live) {
        live = std::make_unique<Live>(*this);
        // Live is already stored at this point, so if registering leads back into this method, it
        // finds that one and doesn't build a second.
        live->handler.RegisterModifier(true);
    }
    return live->multiplier.Value();
}

// The next call of TbWeightMultiplier builds a new Live, which starts again from the settings'
// multiplier and registers anew.
void DoctrineSettingsData::ClearLocalValues() { live.reset(); }

}  // namespace keepfront
