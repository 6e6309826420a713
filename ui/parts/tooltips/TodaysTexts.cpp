#include "ui/parts/tooltips/TodaysTexts.h"

#include "game/Services.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/ShotFigures.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/units/Toughness.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectsService.h"

namespace keepfront {

// -- of a new building ---------------------------------------------------------------------

static bool IsForAll(const GameEffectData& effect, const BuildingData* kind) {
    if (effect.gameEffectTarget != GameEffectTarget::AllBuildings || effect.IsScaleEffect()) return false;
    return effect.includeFilters.empty() ||
           (kind && std::ranges::any_of(effect.includeFilters, [&](const GameEffectFilters& filter) {
                return filter.filterType == GameEffectFilterType::TowersType &&
                       (filter.towersType == kind->name ||
                        std::ranges::count(kind->variantOfTowerTypes, filter.towersType) > 0);
            }));
}

static std::vector<const GameEffectData*> EffectsOnNew(const BuildingData* kind) {
    std::vector<const GameEffectData*> effects;
    for (auto& live : Services::GameEffectsService().AllEffects()) {
        if (IsForAll(*live->data, kind)) effects.push_back(live->data.get());
    }
    if (!kind) return effects;
    for (auto& own : kind->defaultUpgrade.effects) {
        if (own->gameEffectTarget == GameEffectTarget::Self && !own->IsScaleEffect())
            effects.push_back(own.get());
    }
    return effects;
}

static ShotFigures FiguresOfNew(const WeaponData* weapon, const BuildingData* kind) {
    ShotFigures figures = weapon ? ShotFigures(*weapon) : ShotFigures();
    if (kind) figures.health = static_cast<float>(kind->hp);
    const std::vector<const GameEffectData*> effects = EffectsOnNew(kind);
    auto grow = [&](float& figure, GameEffectType type) {
        GameEffectValue value(figure);
        for (const GameEffectData* effect : effects) {
            if (effect->gameEffectType != type || !effect->IsMathEffect()) continue;
            const MathEffectData& math = *effect->MathEffect();
            (math.modificationType == ModificationType::raw ? value.rawModifier : value.pctModifier) +=
                math.value;
        }
        figure = value.Value();
    };
    for (const GameEffectData* effect : effects) figures.hasArea |= AreaOfEffect::IsGivenBy(*effect);
    grow(figures.hits, GameEffectType::AreaOfEffectMaxTarget);
    grow(figures.range, GameEffectType::MaxDistanceRange);
    grow(figures.closest, GameEffectType::MinDistanceRange);
    grow(figures.damage, GameEffectType::Damage);
    grow(figures.entries, GameEffectType::MaxExitPoint);
    grow(figures.shots, GameEffectType::MagazineSize);
    grow(figures.rate, GameEffectType::RateOfFire);
    grow(figures.health, GameEffectType::HpBonus);
    return figures;
}

std::string TodaysTexts::Of(const BuildingData& building) {
    const WeaponData* weapon =
        building.weaponSlots.empty() ? nullptr : &*building.weaponSlots.front().weaponData;
    return FiguresOfNew(weapon, &building).In(building.buildingDescriptionLocString.Text());
}

// -- of one that stands --------------------------------------------------------------------

static ShotFigures FiguresOf(const Weapon& weapon) {
    ShotFigures figures(*weapon.weaponData);
    const float rate = weapon.rateOfFire.Value();
    figures.range = weapon.GetRange().Max();
    figures.closest = weapon.GetRange().Min();
    figures.entries = static_cast<float>(weapon.maxExitPoint);
    figures.shots = weapon.magazineSize.Value();
    figures.rate = rate;
    figures.seconds = weapon.reloadTime.Value() + (rate > 0 ? weapon.magazineSize.Value() / rate : 0);
    if (const AreaOfEffect* area = weapon.dummyBullet ? weapon.dummyBullet->dummyAoe.Get() : nullptr) {
        figures.hits = static_cast<float>(area->maxTarget);
        figures.hasArea = area->Radius() > 0;
        figures.damage = area->damage.Value();
    }
    return figures;
}

static const Weapon* WeaponOf(const BuildingEntity& building) {
    return building.weaponSlots.empty() ? nullptr : building.weaponSlots.front()->weapon.Get();
}

std::string TodaysTexts::Introduction(const BuildingEntity& building) {
    const Weapon* weapon = WeaponOf(building);
    ShotFigures figures = weapon ? FiguresOf(*weapon) : ShotFigures();
    figures.health = building.MaxHp();
    return figures.In(building.data->introductionLocString.Text());
}

static bool DoTheSame(const GameEffectData& one, const GameEffectData& other) {
    auto measure = [](const GameEffectData& effect) {
        const ScaleEffectData scale = effect.IsScaleEffect() ? *effect.ScaleEffect() : ScaleEffectData();
        return std::tuple(effect.gameEffectType, effect.gameEffectTarget, effect.gameEffectTargetByLabels,
                          effect.gameplayEventTarget, effect.eventCountTrigger, scale.scaleType,
                          scale.distanceRange.Max(), effect.mathEffects.size(),
                          effect.externalGameEffects.size());
    };
    return measure(one) == measure(other) &&
           std::ranges::equal(one.externalGameEffects, other.externalGameEffects,
                              [](auto& a, auto& b) { return DoTheSame(*a, *b); }) &&
           (one.mathEffects.empty() ||
            one.mathEffects[0].modificationType == other.mathEffects[0].modificationType);
}

// What it hands on speaks for it.
static double AmountOf(const GameEffectData& effect) {
    if (!effect.externalGameEffects.empty()) return AmountOf(*effect.externalGameEffects[0]);
    return effect.mathEffects.empty() ? 0 : effect.mathEffects[0].value;
}

static GameEffectList Learnt(const BuildingEntity& building) {
    GameEffectList all;
    for (auto& level : building.upgrades) {
        for (auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
            if (option && option->IsPurchased())
                all.insert(all.end(), option->effects.begin(), option->effects.end());
        }
    }
    return all;
}

// Whoever fires shows elsewhere what he has learnt.
std::string TodaysTexts::Power(const BuildingEntity& building) {
    const GameEffectList learnt = Learnt(building);
    GameEffectList powers = building.data->defaultUpgrade.effects;
    for (auto& effect : learnt) {
        if (building.weaponSlots.empty() && EffectTexts::CanTell({effect}) &&
            std::ranges::none_of(powers, [&](auto& other) { return DoTheSame(*other, *effect); }))
            powers.push_back(effect);
    }
    return EffectTexts::Sentences(powers, [&](const GameEffectData& own) -> std::vector<double> {
        if (own.gameEffectType == GameEffectType::Armor)
            return {std::min(building.armor, GlobalSettingsData::Instance().entitiesSettings.strongestArmor)};
        std::vector<double> amounts{AmountOf(own)};
        for (auto& effect : learnt) {
            if (&*effect != &own && DoTheSame(own, *effect)) amounts.push_back(AmountOf(*effect));
        }
        return amounts;
    });
}

std::string TodaysTexts::Of(const WeaponData& weapon, const Weapon* mounted) {
    const ShotFigures figures =
        mounted && mounted->weaponData == &weapon ? FiguresOf(*mounted) : FiguresOfNew(&weapon, nullptr);
    return figures.In(weapon.weaponDescriptionLocString.Text());
}

// A weapon that takes the place of another one inherits what the building has learnt.
std::string TodaysTexts::Of(const BuildingUpgradeItemData& upgrade, const BuildingEntity& building) {
    const std::string& text = upgrade.descriptionLocString.Text();
    const Weapon* mounted = WeaponOf(building);
    for (auto& effect : upgrade.effects) {
        if (!mounted || effect->weaponEffects.empty() || effect->weaponEffects[0].weaponType.empty())
            continue;
        const ShotFigures written(*mounted->weaponData), now = FiguresOf(*mounted);
        ShotFigures next(*effect->weaponEffects[0].weaponType);
        next.hits += now.hits - written.hits;
        next.hasArea |= now.hasArea && !written.hasArea;
        next.range += now.range - written.range;
        next.entries += now.entries - written.entries;
        next.shots += now.shots - written.shots;
        if (written.rate > 0) next.rate *= now.rate / written.rate;
        if (written.damage > 0) next.damage *= now.damage / written.damage;
        return next.In(text);
    }
    return text;
}

// -- of a foe or an ally -------------------------------------------------------------------

std::string TodaysTexts::Of(const CharacterData& character) {
    const Toughness toughness = Toughness::Of(character);
    ShotFigures figures;
    figures.health = toughness.health;
    figures.shield = toughness.shield;
    return figures.In(character.characterDescriptionLocString.Text());
}

}  // namespace keepfront
