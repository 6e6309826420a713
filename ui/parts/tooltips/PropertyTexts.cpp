/*
 * Writes the lines that explain mechanics in tooltips, drawn from the tags in a description, from
 * a character, or from a weapon and the bullet that knows its upgrades. Fixed tables, with a few
 * special cases for characters, decide which mechanics hold and in which order their lines come.
 * Each line is made by GetPropertyText, which finds its texts by the name of the mechanic. Nothing
 * is kept between calls.
 */
#include "ui/parts/tooltips/PropertyTexts.h"

#include "engine/core/Texts.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/entities/units/Toughness.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/Weapon.h"
#include "ui/parts/tooltips/TodaysTexts.h"
#include "ui/toolkit/Formatted.h"

namespace keepfront {

// The tag is matched with its closing bracket, so a longer style name that begins alike doesn't
// count. The mechanic is the part that goes into the text keys, and may differ from the style's
// name.
struct Keyword {
    std::string_view tag, mechanic;
};
// Definitions come in this order, wherever the tags stand in the description. A new row needs a
// title and a description among the texts.
constexpr Keyword Keywords[] = {
    {"<style=Detection>", "Detection"},
    {"<style=AntiAir>", "AntiAir"},
    {"<style=ShieldBreak>", "ShieldBreak"},
    {"<style=ArmorBreak>", "ArmorBreak"},
    {"<style=Slow>", "Slow"},
    {"<style=BattlefrontKeyword>", "Battlefront"},
    {"<style=DiscoveryKeyword>", "Discovery"},
    {"<style=ReinforcementKeyword>", "Reinforcement"},
    {"<style=RerollKeyword>", "Reroll"},
};

// Searches the same table as GetKeywordDefinitions, so it is true exactly when that would return
// at least one line.
bool PropertyTexts::HasKeyword(std::string_view description) {
    return std::ranges::any_of(
        Keywords, [&](const Keyword& one) { return description.find(one.tag) != std::string_view::npos; });
}

std::vector<std::string> PropertyTexts::GetKeywordDefinitions(std::string_view description,
                                                              const Weapon* weapon) {
    std::vector<std::string> lines;
    for (const Keyword& one : Keywords) {
        // Asks only whether the tag occurs, so a keyword named twice is still explained once.
        if (description.find(one.tag) != std::string_view::npos)
            lines.push_back(GetPropertyText(one.mechanic, {}, {}, "\n", weapon));
    }
    return lines;
}

std::string PropertyTexts::GetPropertyText(std::string_view mechanic, const std::string& first,
                                           const std::string& second, std::string_view between,
                                           const Weapon* weapon) {
    // "Slow" leads to UI.Property_Slow_Title and UI.Property_Slow_Description.
    std::string key = "UI.Property_" + std::string(mechanic);
    // The description goes through TodaysTexts::About, with the weapon or nullptr, before the two
    // values are put in.
    return Texts::Find(key + "_Title") + std::string(between) +
           Formatted(TodaysTexts::About(weapon, Texts::Find(key + "_Description")), {first, second});
}

std::vector<std::string> PropertyTexts::GetCharacterProperties(const CharacterData& character,
                                                               std::string_view between) {
    std::vector<std::string> lines;
    if (character.isDividing && !character.characterEffects.empty()) {
        // Only the first effect is told: how many it divides into, and their name in the plural.
        const CharacterEffectData& into = character.characterEffects.front();
        lines.push_back(GetPropertyText("Dividing", std::to_string(into.population),
                                        Texts::Find("Characters." + into.characterType + ".plural"),
                                        between));
    }
    // The figure comes from Toughness, not straight from the character's data; without a shield
    // there is no line.
    if (float shield = Toughness::Of(character).shield; shield > 0)
        lines.push_back(GetPropertyText("Shield", FormattedNumber(shield), {}, between));
    // Several of these may hold, and each gives a line of its own. A tunneler that skips tiles is
    // told as Tunneler and not as AirAssault too. Rearguard needs both the custom path and the
    // matching kind of spawn position.
    const std::pair<bool, const char*> others[] = {
        {character.isAntiPinned, "Implacable"},
        {character.isTunneler, "Tunneler"},
        {character.skipsTiles && !character.isTunneler, "AirAssault"},
        {character.isDirectToHQ, "HighAltitude"},
        {character.HasPackTactics(), "PackTactics"},
        {character.isAirCraft, "Air"},
        {character.isCamouflage, "Camouflage"},
        {character.isArmor, "Armor"},
        {character.isCustomSpawnPath &&
             character.characterSpawnPositionType == CharacterSpawnPositionType::RangeOnLongPath,
         "Rearguard"},
    };
    for (auto [holds, mechanic] : others) {
        if (holds) lines.push_back(GetPropertyText(mechanic, {}, {}, between));
    }
    // The tier is what follows the seven letters of "FoeTier": FoeTier2 reads Effects.whom.T2.
    // Other labels give no line.
    for (EntityLabel label : character.labels) {  // effects speak of "small foes"
        if (const std::string tier(NameOf(label)); tier.starts_with("FoeTier"))
            lines.push_back(
                GetPropertyText("Size", Texts::Find("Effects.whom.T" + tier.substr(7)), {}, between));
    }
    return lines;
}

std::vector<std::string> PropertyTexts::GetWeaponProperties(const WeaponData& weapon,
                                                            const BulletEntity* dummyBullet,
                                                            std::string_view between) {
    const BulletData& bullet = weapon.GetBulletData();
    const AreaOfEffectData& area = bullet.areaOfEffectData;
    // What it has learnt since it was mounted counts as well.
    const AreaOfEffect* burst = dummyBullet ? dummyBullet->dummyAoe.Get() : nullptr;
    // Stays null without a bullet, or when the bullet has no weapon; then detection is read from
    // the data.
    const Weapon* mounted = dummyBullet ? dummyBullet->parentWeapon.Get() : nullptr;
    // What the bullet says replaces the data and isn't added to it: if its isArmorBreak is false,
    // there is no such line, whatever the data says. A bullet without a burst falls back on the
    // area in the data. An area of size 2 that hits one target isn't AoE, as both conditions must
    // hold. Slow is known from a bullet alone, ShieldBreak from the data alone.
    const std::pair<bool, const char*> all[] = {
        {(burst ? burst->Radius() : area.size) > 0.1f && (burst ? burst->maxTarget : area.maxTarget) > 1,
         "AoE"},
        {dummyBullet ? dummyBullet->isArmorBreak : bullet.IsArmorBreak(), "ArmorBreak"},
        {dummyBullet ? dummyBullet->antiAircraft : bullet.IsAntiAircraft(), "AntiAir"},
        {bullet.IsAntiShield(), "ShieldBreak"},
        {dummyBullet && dummyBullet->isPinnedTrigger, "Slow"},
        {mounted ? mounted->isDetection : weapon.isDetection, "Detection"},
    };
    std::vector<std::string> lines;
    for (auto [holds, mechanic] : all) {
        // The mounted weapon goes along, so that the description can speak of it.
        if (holds) lines.push_back(GetPropertyText(mechanic, {}, {}, between, mounted));
    }
    return lines;
}

}  // namespace keepfront
