/*
 * Writes the figures that hold at the moment into descriptions. They are gathered in a
 * ShotFigures, whose In() makes the text: from a live weapon or building, from a Specimen, from
 * plain weapon data, or from a character's Toughness. Texts about effects go another way, through
 * EffectTexts::Sentences, which is given a function that returns the amounts for an effect. What a
 * building has learnt is read anew from its purchased upgrades, so nothing is kept here between
 * calls.
 */
#include "ui/parts/tooltips/TodaysTexts.h"

#include "game/data/effects/EffectTexts.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/ShotFigures.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/Specimen.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/units/Toughness.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

// -- of a building -------------------------------------------------------------------------

static ShotFigures FiguresOf(const Weapon& weapon) {
    // The figures of the weapon's data come first and the live values are laid over them, so
    // whatever isn't set below stays as the data has it.
    ShotFigures figures(*weapon.weaponData);
    const float rate = weapon.rateOfFire.Value();
    const bool stands = weapon.parent && weapon.parent->RootTileBasement();  // high up it reaches farther
    const RangeFloat range = stands ? weapon.GetRange() : weapon.GetRangeWithoutElevationBonus();
    figures.range = range.Max();
    figures.closest = range.Min();
    figures.entries = static_cast<float>(weapon.maxExitPoint);
    figures.shots = weapon.magazineSize.Value();
    figures.rate = rate;
    // A full cycle: reloading, then emptying the magazine. With 30 shots at a rate of 10 and a
    // reload of 2 it takes 2 + 30 / 10 = 5 seconds. A rate of zero leaves the reload time alone
    // instead of dividing by it.
    figures.seconds = weapon.reloadTime.Value() + (rate > 0 ? weapon.magazineSize.Value() / rate : 0);
    if (const BulletEntity* bullet = weapon.dummyBullet) {
        figures.antiShieldModifier = bullet->antiShieldModifier;
        figures.antiAircraftModifier = bullet->antiAircraftModifier;
        figures.aircraftModifier = bullet->aircraftModifier;
        figures.pinnedSpeedModifier = bullet->pinnedSpeedModifier;
        figures.pinnedTimeLength = bullet->pinnedTimeLength;
    }
    // Hits and damage come from the bullet's area even if its radius is zero; the radius only
    // decides hasArea. Without a bullet or an area, the data's own figures stay.
    if (const AreaOfEffect* area = weapon.dummyBullet ? weapon.dummyBullet->dummyAoe.Get() : nullptr) {
        figures.hits = static_cast<float>(area->maxTarget);
        figures.hasArea = area->Radius() > 0;
        figures.damage = area->damage.Value();
    }
    return figures;
}

// The first slot speaks for the whole building; the result is null without slots or with an empty
// first one.
static const Weapon* WeaponOf(const BuildingEntity& building) {
    return building.weaponSlots.empty() ? nullptr : building.weaponSlots.front()->weapon.Get();
}

// A building without a weapon still gets its health, on top of default figures.
static ShotFigures FiguresOf(const BuildingEntity& building) {
    const Weapon* weapon = WeaponOf(building);
    ShotFigures figures = weapon ? FiguresOf(*weapon) : ShotFigures();
    figures.health = building.MaxHp();
    return figures;
}

std::string TodaysTexts::Introduction(const BuildingEntity& building) {
    return FiguresOf(building).In(building.data->introductionLocString.Text());
}

std::string TodaysTexts::Of(const BuildingData& building) {
    return FiguresOf(Specimen().Make(building)).In(building.buildingDescriptionLocString.Text());
}

// Compares the kind of two effects, not their amounts: one that adds 5 and one that adds 10 in the
// same way are alike. The tuple holds the sizes of both lists and is compared first, so
// other.mathEffects[0] exists whenever it is read. Nested effects are compared by the same rule,
// pair by pair and in order.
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
    // Follows the first nested effect down to one that has none, and takes its first value, or 0
    // if it has no math effect.
    if (!effect.externalGameEffects.empty()) return AmountOf(*effect.externalGameEffects[0]);
    return effect.mathEffects.empty() ? 0 : effect.mathEffects[0].value;
}

// The effects of the purchased options, level by level and A before B, with repeated kinds kept.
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

static const EntitiesSettingsData& Rules() { return GlobalSettingsData::Instance().entitiesSettings; }

// What such an effect comes to with its own shots; none where the effect says it itself.
static std::vector<double> WithItsShots(const BuildingEntity& building, const GameEffectData& effect) {
    const Weapon* weapon = WeaponOf(building);
    if (weapon && effect.gameEffectType == GameEffectType::PinnedTrigger)
        return {FiguresOf(*weapon).pinnedSpeedModifier};
    if (weapon && effect.gameEffectType == GameEffectType::AntiAir)
        return {FiguresOf(*weapon).TimesAgainstAircraft()};
    // Empty means that the weapon has nothing to say about this effect; Power then goes on to
    // collect amounts itself.
    return {};
}

// Whoever fires shows elsewhere what he has learnt.
std::string TodaysTexts::Power(BuildingEntity& building) {
    const GameEffectList learnt = Learnt(building);
    GameEffectList powers = building.data->defaultUpgrade.effects;
    for (auto& effect : learnt) {
        // Only a building without weapon slots gets learnt effects added to its powers. As the
        // list grows in this loop, a second upgrade of the same kind finds the first one there and
        // adds no sentence of its own; its amount is collected below.
        if (building.weaponSlots.empty() && EffectTexts::CanTell({effect}) &&
            std::ranges::none_of(powers, [&](auto& other) { return DoTheSame(*other, *effect); }))
            powers.push_back(effect);
    }
    return EffectTexts::Sentences(powers, [&](const GameEffectData& own) -> std::vector<double> {
        // Armor is told as the building's processed total, so the amounts of single effects aren't
        // gathered for it.
        if (own.gameEffectType == GameEffectType::Armor) return {std::round(building.GetProcessedArmor())};
        if (auto shots = WithItsShots(building, own); !shots.empty()) return shots;
        // The effect's own amount leads, followed by those of learnt effects of its kind: 10 from
        // the start and two upgrades of 5 give {10, 5, 5}. A learnt effect that was added to the
        // powers is in both lists, and the comparison of addresses keeps it from being counted
        // twice.
        std::vector<double> amounts{AmountOf(own)};
        for (auto& effect : learnt) {
            if (&*effect != &own && DoTheSame(own, *effect)) amounts.push_back(AmountOf(*effect));
        }
        return amounts;
    });
}

std::string TodaysTexts::Of(const WeaponData& weapon, const Weapon* mounted) {
    // The mounted weapon counts only if it was made from this very data object; any other one
    // would lend its figures to the wrong text.
    const ShotFigures figures =
        mounted && mounted->weaponData == &weapon ? FiguresOf(*mounted) : ShotFigures(weapon);
    return figures.In(weapon.weaponDescriptionLocString.Text());
}

std::string TodaysTexts::Of(const WeaponData& weapon, const BuildingData& carrier) {
    return FiguresOf(Specimen().Make(carrier, &weapon)).In(weapon.weaponDescriptionLocString.Text());
}

// The function returned refers to both arguments and doesn't copy them, so it must be used while
// they live. Of() hands it straight to Sentences.
static EffectTexts::Amounts AmountsOf(const BuildingUpgradeItemData& upgrade,
                                      const BuildingEntity& building) {
    return [&](const GameEffectData& effect) -> std::vector<double> {
        if (effect.gameEffectType != GameEffectType::Armor) return WithItsShots(building, effect);
        const float more = effect.MathEffect()->value;
        // The saving is measured against the armor without this upgrade. Once it is purchased, its
        // share is taken out again: if 30 counts and the upgrade gives 10, it is measured from 20.
        const float before =
            upgrade.IsPurchased() ? Rules().ArmorThatCounts(building.armor) - more : building.armor;
        return {std::round(Rules().LossSavedBy(more, before))};
    };
}

// A weapon that takes the place of another one inherits what the building has learnt: its own figures tell
// the whole upgrade.
std::string TodaysTexts::Of(const BuildingUpgradeItemData& upgrade, BuildingEntity& building) {
    for (auto& effect : upgrade.effects) {
        // The first effect that names a weapon decides the whole text and ends the search; those
        // without one are passed over.
        if (effect->weaponEffects.empty() || effect->weaponEffects[0].weaponType.empty()) continue;
        const WeaponData& next = *effect->weaponEffects[0].weaponType;
        // After the purchase these effects are among what the building has learnt, and handing
        // them over again would count them twice.
        const GameEffectList more = upgrade.IsPurchased() ? GameEffectList() : upgrade.effects;
        return FiguresOf(Specimen().Mount(next, building, more)).In(next.weaponDescriptionLocString.Text());
    }
    return EffectTexts::CanTell(upgrade.effects)
               ? EffectTexts::Sentences(upgrade.effects, AmountsOf(upgrade, building))
               : upgrade.descriptionLocString.Text();
}

// -- of all towers -------------------------------------------------------------------------

// As one of no kind has them.
static ShotFigures FiguresOfAll() {
    BuildingData tower;
    tower.templateAddress = "buildings/Tower";
    const WeaponData& plain = *BuildingData::ResourceLoadRegular("CB01").weaponSlots.front().weaponData;
    return FiguresOf(Specimen().Make(tower, &plain));
}

std::string TodaysTexts::About(const Weapon* weapon, const std::string& text) {
    // Without a brace there is nothing to fill in, so no specimen has to be built.
    if (text.find('{') == text.npos) return text;
    return (weapon ? FiguresOf(*weapon) : FiguresOfAll()).In(text);
}

// -- of a foe or an ally -------------------------------------------------------------------

std::string TodaysTexts::Of(const CharacterData& character) {
    const Toughness toughness = Toughness::Of(character);
    // Only health and shield are set; the other figures keep their defaults.
    ShotFigures figures;
    figures.health = toughness.health;
    figures.shield = toughness.shield;
    return figures.In(character.characterDescriptionLocString.Text());
}

}  // namespace keepfront
