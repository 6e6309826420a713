/*
 * Mends a loaded save in place before a run is restored from it: unknown or impossible entries are
 * dropped or replaced, mostly with a warning through Tell. The order in Mend matters. The hero
 * comes first, because his faction supplies the ground and the headquarters if they are missing.
 * The zones follow and yield the set of cells that have ground, against which the buildings are
 * checked. The score of the challenges comes last, as it is counted from the doctrines that are
 * left.
 */
#include "game/flow/run/SavedRun.h"

#include "engine/core/Log.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/data/ids/HQsType.h"
#include "game/data/ids/NeutralsType.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/HeroData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/zones/ZoneRootData.h"
#include "game/saved/ProgressSaveData.h"

namespace keepfront {

template <class... Values>
static void Tell(fmt::format_string<Values...> text, Values&&... values) {
    Log::Warning("The saved run {}", fmt::format(text, std::forward<Values>(values)...));
}

// Rounds to a quarter turn and makes 0 of NaN and infinity. The sign stays: 450 becomes 90, -100
// becomes -90, and 350 becomes 360 rather than 0.
static float NearestQuarter(float angle) {
    return std::isfinite(angle) ? 90 * std::nearbyint(std::fmod(angle, 360.0f) / 90) : 0;
}

// -- who leads it, and how far it has come ------------------------------------------------

static void MendLead(ProgressSaveData& run) {
    const auto& runs = GlobalSettingsData::Instance().runDatas;
    // The saved level is one above the value in the data: a difficulty of 2 is saved as 3. An
    // unknown level becomes that of a new save.
    if (std::ranges::none_of(runs,
                             [&](auto* one) { return one->difficultyValue + 1 == run.DifficultyLevel; })) {
        Tell("has the unknown difficulty {}", run.DifficultyLevel);
        run.DifficultyLevel = ProgressSaveData().DifficultyLevel;
    }
    if (!Database::Find<HeroData>(run.HeroType)) {
        Tell("is led by '{}', whom nobody knows", run.HeroType);
        run.HeroType = Database::All<HeroData>().front()->name;
    }
}

static void MendFigures(ProgressSaveData& run) {
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    constexpr int32_t MostRounds = 150;  // no wave that far can be survived
    if (run.RoundIndex < 0 || run.RoundIndex > MostRounds) {
        Tell("can't be in round {}", run.RoundIndex);
        // Derives the round from the land: 6 zones with a gain of 2 give round 12. It counts the
        // zones that MendZones has left, so that must have run.
        run.RoundIndex = static_cast<int32_t>(run.Zones.size()) * std::max(settings.zoneGain, 1);
    }
    // With none it has fallen.
    if (!std::isfinite(run.HqHp) || run.HqHp < 0 || !(run.HqMaxHpData.Value() > 0)) {
        // The maximum is tested as not above zero, rather than as zero or less, so that NaN is
        // caught too.
        Tell("has a headquarters with {} of {} hp", run.HqHp, run.HqMaxHpData.Value());
        run.HqMaxHpData = {};  // it is as it was built
    }
    run.HqTension = std::clamp(run.HqTension, settings.tensionMinimum, settings.tensionMaximum);
    if (!std::isfinite(run.CurrentNeutralOdds)) run.CurrentNeutralOdds = settings.neutralStartingOdds;
    for (auto& [type, amount] : run.Currencies) {
        constexpr float Most = 1e9f;
        // Goes by size, so a debt is kept as long as it is no larger than Most.
        if (std::abs(amount) <= Most) continue;
        Tell("has {} of {}", amount, NameOf(type));
        amount = 0;
    }
}

// -- its land -----------------------------------------------------------------------------

// Each zone was laid beside another one.
static bool IsWithinReach(const ZoneSavedData& zone, size_t zones) {
    // With 5 zones the farthest lies 4 steps from the cell 0, 0, so 4 passes and 5 does not. NaN
    // fails as well.
    auto reach = static_cast<float>(zones);
    return std::abs(zone.NormalizedZonePos.x) < reach && std::abs(zone.NormalizedZonePos.y) < reach;
}

static bool IsKnown(const ZoneSavedData& zone) {
    const ZoneRootData& known = ZoneRootData::Load();
    // The default cell is that of the headquarters and takes one of its patterns; other cells take
    // ordinary zones.
    if (zone.Cell() == NormalizedZonePos()) return known.hqPatterns.Contains(HQId(zone.ZoneId));
    return known.HasZone(ZoneId(zone.ZoneId));
}

using Land = OrderedSet<NormalizedZonePos>;

static Land MendZones(ProgressSaveData& run, const FactionData& faction) {
    Land land;
    // The list is taken out whole, and what passes is put back in its old order. The size before
    // the losses stays the measure of reach.
    std::vector<ZoneSavedData> zones = std::exchange(run.Zones, {});
    for (ZoneSavedData& zone : zones) {
        // Add stands last, so a cell is taken just by a zone that has passed the other tests. A
        // second zone on the same cell is refused by it and lost.
        if (!IsWithinReach(zone, zones.size()) || !IsKnown(zone) || !land.Add(zone.Cell())) {
            Tell("loses the zone '{}' at {}, {}", zone.ZoneId, zone.NormalizedZonePos.x,
                 zone.NormalizedZonePos.y);
            continue;
        }
        zone.RotationAngle = NearestQuarter(zone.RotationAngle);
        run.Zones.push_back(zone);
    }
    // Add succeeds if the cell was still free, so one call both finds the gap and enters the new
    // ground.
    if (land.Add({})) {
        Tell("has no ground for its headquarters");
        run.Zones.insert(run.Zones.begin(), {.ZoneId = faction.hqPatterns.front()});
    }
    // RestoredRun::Load takes the first zone for that of the headquarters, wherever it stood in
    // the file. Stable, so the others keep their order.
    std::ranges::stable_partition(run.Zones, [](auto& zone) { return zone.Cell() == NormalizedZonePos(); });

    ZoneSavedData& dealt = run.ZoneToPlace;
    dealt.RotationAngle = NearestQuarter(dealt.RotationAngle);
    if (!dealt.ZoneId.empty() && !ZoneRootData::Load().HasZone(ZoneId(dealt.ZoneId))) {
        Tell("has the unknown zone '{}' in hand", dealt.ZoneId);
        dealt.ZoneId.clear();
    }
    // The zone in hand may lie one step beyond the laid ones: with 5 of them, 5 still passes. One
    // that is too far goes back to 0, 0, but stays in hand.
    if (!IsWithinReach(dealt, zones.size() + 1)) dealt.NormalizedZonePos = {0, 0};
    return land;
}

// -- its buildings --------------------------------------------------------------------------

static BuildingType KindOf(const std::string& building) {
    if (std::ranges::count(HQsType::Keys, building)) return BuildingType::HQ;
    return std::ranges::count(NeutralsType::Keys, building) ? BuildingType::Neutral : BuildingType::Regular;
}

static bool IsOn(const Land& land, const Vector2& tile) {
    constexpr float Farthest = 1e6f;
    // Tested before the cast, because a float outside the range of int32_t has no defined
    // conversion. NaN fails here too.
    return std::abs(tile.x) < Farthest && std::abs(tile.y) < Farthest &&
           land.Contains(*GlobalizedTilePos(static_cast<int32_t>(tile.x), static_cast<int32_t>(tile.y))
                              .ConvertToNormalizedTilePos()
                              .ZonePos);
}

// Without a record, a weapon is as its effects make it.
static void MendWeapons(BuildingSavedData& building) {
    // Asks for smaller than the limit, so NaN and infinity count as impossible.
    auto isPossible = [](double figure) { return std::abs(figure) < 1e6; };
    for (WeaponSavedData& weapon : building.Weapons) {
        const auto hit = weapon.DummyBullet.AreaOfEffect.value_or(AreaOfEffectSavedData());
        if (isPossible(weapon.DistanceRangeMin) && isPossible(weapon.DistanceRangeMax) &&
            isPossible(weapon.MagazineSize) && isPossible(weapon.ReloadTime.Value()) &&
            isPossible(weapon.RateOfFire.Value()) && isPossible(hit.Damage.Value()) &&
            isPossible(hit.MaxTarget))
            continue;
        Tell("has the weapon '{}' with impossible figures", weapon.EntityID);
        // One bad figure costs the whole record, so no weapon gets half of its saved figures.
        weapon = {};
    }
}

static void MendBuildings(ProgressSaveData& run, const FactionData& faction, const Land& land) {
    bool hasHQ = false;
    for (auto one = run.Buildings.begin(); one != run.Buildings.end();) {
        BuildingSavedData& building = one->second;
        // Worked out from the id and not believed from the file, because SavedBuildings chooses
        // the factory by it. An unknown id counts as Regular here and is dropped below.
        building.BuildingType = KindOf(building.EntityID);
        bool isHQ = building.BuildingType == BuildingType::HQ;
        // Set whatever the file says, so a wrong place doesn't cost the run its headquarters.
        if (isHQ) building.NormalizedZonePos = {0, 0};
        // The exchange stands last, so hasHQ is set by the first headquarters that passes the
        // other tests. A later one finds it true and is dropped.
        if (!Database::Find<BuildingData>(building.EntityID) || !IsOn(land, building.NormalizedZonePos) ||
            (isHQ && std::exchange(hasHQ, true))) {
            Tell("loses the building '{}' at {}, {}", building.EntityID, building.NormalizedZonePos.x,
                 building.NormalizedZonePos.y);
            // erase returns the entry that follows, so the step at the end of the loop is for kept
            // buildings.
            one = run.Buildings.erase(one);
            continue;
        }
        MendWeapons(building);
        building.RotationAngle = NearestQuarter(building.RotationAngle);
        building.SellPrice = std::max<int64_t>(building.SellPrice, 0);
        if (NameOf(building.SellCurrencyType).empty()) building.SellCurrencyType = CurrencyType::Supply;
        ++one;
    }
    if (hasHQ) return;
    Tell("has no headquarters");
    // The lowest free id, so that no building is overwritten: with 1, 2 and 4 taken it is 3.
    int64_t id = 1;
    while (run.Buildings.Contains(id)) id++;
    run.Buildings[id] = {.EntityID = faction.hqType, .BuildingType = BuildingType::HQ};
}

// -- what its player has gained ------------------------------------------------------------

static void MendGains(ProgressSaveData& run) {
    auto isUnknown = [](const std::string& skill) {
        if (Database::Find<SkillData>(skill)) return false;
        Tell("loses the doctrine '{}'", skill);
        return true;
    };
    std::erase_if(run.Skills, isUnknown);
    std::erase_if(run.OwnedExpertSkills, isUnknown);
    constexpr float MostCards = 999;  // of one kind: more than all waves give
    for (auto card = run.Blueprints.begin(); card != run.Blueprints.end();) {
        // Compared by size, so -3 cards stay and 1000 are lost.
        if (Database::Find<BlueprintData>(card->first) && std::abs(card->second) <= MostCards) {
            ++card;
            continue;
        }
        Tell("loses {} cards '{}'", card->second, card->first);
        card = run.Blueprints.erase(card);
    }
}

// The challenges say what they are worth. Help comes once for each level.
static void MendChallenges(ProgressSaveData& run) {
    constexpr int32_t MostHelp = 3;
    // Two challenges that cost 2 and 3 make a score of 5. Their data is fetched without a test for
    // unknown names, so MendGains has to remove those first.
    int32_t score = 0;
    for (const std::string& challenge : run.OwnedExpertSkills)
        score += Database::Get<SkillData>(challenge).expertCost;
    if (run.CurrentHelpLevel < 0 || run.CurrentHelpLevel > MostHelp || run.CurrentExpertScore != score)
        Tell("has challenges for {} points, and {} levels of help", run.CurrentExpertScore,
             run.CurrentHelpLevel);
    // A level of 5 becomes 3, and -1 becomes 0.
    run.CurrentHelpLevel = std::clamp(run.CurrentHelpLevel, 0, MostHelp);
    run.CurrentExpertScore = score;
}

void SavedRun::Mend(ProgressSaveData& run) {
    MendLead(run);
    const FactionData& faction = *HeroData::ResourceLoad(run.HeroType).factionType;
    Land land = MendZones(run, faction);
    MendBuildings(run, faction, land);
    // After MendZones, since the number of zones may have to give the round.
    MendFigures(run);
    MendGains(run);
    MendChallenges(run);
}

}  // namespace keepfront
