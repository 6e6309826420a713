/*
 * Works out how many entries the codex has and how many of them the player knows. The totals come
 * from the settings, the database and the key lists; the known ones from the unlock state and from
 * the lists of things seen in the progress save. Nothing is cached, so each call counts afresh.
 * The two codex counts at the end add up the sections, and a new section has to go into both.
 * Heroes are counted on their own and are in neither sum.
 */
#include "game/Services.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/meta/unlockables/UnlockablesService.h"

namespace keepfront {

// What the codex lists, and how much of it the player knows.

static const ProgressSaveData& Seen() { return Services::ProgressDataService().ProgressSaveData(); }

template <class List, class Counts>
static int32_t CountIf(const List& list, Counts counts) {
    return static_cast<int32_t>(std::ranges::count_if(list, counts));
}

static bool IsIn(const std::vector<std::string>& seen, const std::string& id) {
    return std::ranges::count(seen, id) > 0;
}

int32_t UnlockablesService::GetCountHeroForFaction(const std::string& faction) const {
    // An empty faction stands for all factions.
    return CountIf(GlobalSettingsData::Instance().heroesSettings.heroesOrder,
                   [&](auto& hero) { return faction.empty() || hero->factionType == faction; });
}

int32_t UnlockablesService::GetCountHeroUnlocked(const std::string& faction) const {
    return CountIf(GlobalSettingsData::Instance().heroesSettings.heroesOrder, [&](auto& hero) {
        return (faction.empty() || hero->factionType == faction) && IsHeroUnlocked(hero);
    });
}

static std::set<std::string> Foes(bool finalWaves) {
    // A set, because one character can come in several swarms and threat levels but is one entry.
    // One that comes in both final and other waves is in both sets, and so counts twice in the
    // codex sums.
    std::set<std::string> foes;
    for (const ThreatLevelData& threat : GlobalSettingsData::Instance().generalSettings.threatLevels) {
        if (threat.IsFinalWave() != finalWaves) continue;
        for (const EnemySwarmData& swarm : threat.enemySwarms) foes.insert(swarm.characterId);
    }
    return foes;
}

int32_t UnlockablesService::GetMaxFoesInCodex(bool finalWaves) const {
    return static_cast<int32_t>(Foes(finalWaves).size());
}

int32_t UnlockablesService::GetUnlockedFoesInCodex(bool finalWaves) const {
    return CountIf(Foes(finalWaves), [](auto& foe) { return IsIn(Seen().SeenFoes, foe); });
}

// The order of the checks matters: negative and help skills are Expert whatever else they are, and
// building doctrines are sorted out before rarity is looked at.
static bool IsOfType(const SkillData& skill, DoctrineType type) {
    if (skill.skillType == SkillType::Negative || skill.skillType == SkillType::Help)
        return type == DoctrineType::Expert;
    if (skill.IsBuildingDoctrine())
        return type == DoctrineType::Building && skill.buildingDoctrineDatas[0].level <= 0;
    // Relies on the numbers of DoctrineType agreeing with rarityIndex.
    return static_cast<int32_t>(type) == skill.rarityIndex;
}

static std::vector<const SkillData*> Doctrines(DoctrineType type) {
    std::vector<const SkillData*> doctrines;
    for (const SkillData* skill : Database::All<SkillData>()) {
        if (skill->availableInBundles && IsOfType(*skill, type)) doctrines.push_back(skill);
    }
    return doctrines;
}

int32_t UnlockablesService::GetMaxDoctrinesForType(DoctrineType type) const {
    return static_cast<int32_t>(Doctrines(type).size());
}

int32_t UnlockablesService::GetKnownDoctrinesForType(DoctrineType type) const {
    return CountIf(Doctrines(type), [&](const SkillData* skill) {
        // For a skill that can be unlocked, having seen it isn't enough; the seen list decides
        // only for the others.
        return IsSkillUnlockable(skill->name) ? IsSkillUnlocked(skill->name)
                                              : IsIn(Seen().SeenSkills, skill->name);
    });
}

int32_t UnlockablesService::GetTotalWeaponCount() const {
    return CountIf(Database::All<WeaponData>(), [](auto* weapon) { return weapon->isVisibleInUI; });
}

int32_t UnlockablesService::GetKnownWeaponCount() const {
    return CountIf(Database::All<WeaponData>(), [](auto* weapon) {
        // The same visibility test as in the total, so a hidden weapon that was seen can't push
        // the known count above it.
        return weapon->isVisibleInUI && IsIn(Seen().SeenWeapons, weapon->name);
    });
}

int32_t UnlockablesService::GetTotalBuildingCount(bool neutral) const {
    return static_cast<int32_t>((neutral ? NeutralsType::Keys : TowersType::Keys).size());
}

int32_t UnlockablesService::GetKnownBuildingCount() const {
    return CountIf(TowersType::Keys, [&](const std::string& tower) {
        // Towers that need no unlocking are known once seen. The others must be unlocked, and
        // those for which IsBuildingUnlockedWithNoneUnlockEvent holds are left out.
        if (!IsBuildingUnlockable(tower)) return IsIn(Seen().SeenBuildings, tower);
        return IsBuildingUnlocked(tower) && !IsBuildingUnlockedWithNoneUnlockEvent(tower);
    });
}

int32_t UnlockablesService::GetKnownNeutralBuildingCount() const {
    // As for towers, but every unlocked neutral building counts, however it was unlocked.
    return CountIf(NeutralsType::Keys, [&](const std::string& building) {
        return IsBuildingUnlockable(building) ? IsBuildingUnlocked(building)
                                              : IsIn(Seen().SeenNeutralBuildings, building);
    });
}

int32_t UnlockablesService::GetTotalCodexCount() const {
    int32_t total = GetTotalWeaponCount();
    // The flag means two things here: true adds the neutral buildings and the foes of final waves,
    // false the towers and the other foes. Both values are run through, so the pairing doesn't
    // affect the sum.
    for (bool either : {true, false}) total += GetTotalBuildingCount(either) + GetMaxFoesInCodex(either);
    // IsOfType puts a skill under one type at most, so no doctrine is added twice.
    for (auto& type : EnumItems<DoctrineType>()) total += GetMaxDoctrinesForType(type.value);
    return total;
}

int32_t UnlockablesService::GetKnownCodexCount() const {
    // Buildings have a method for each sort here, so both are called by name, and the loop below
    // is left with the foes.
    int32_t known = GetKnownWeaponCount() + GetKnownBuildingCount() + GetKnownNeutralBuildingCount();
    for (bool either : {true, false}) known += GetUnlockedFoesInCodex(either);
    for (auto& type : EnumItems<DoctrineType>()) known += GetKnownDoctrinesForType(type.value);
    return known;
}

}  // namespace keepfront
