/*
 * Estimates how much damage a tower does to the foes that pass it, from the board and the threats
 * at the moment of construction. The constructor spreads the foes' shares over the tiles of the
 * paths, collects the kinds that come now or next, and finally raises those that the standing
 * towers hardly hurt. An estimate then multiplies the time to fire, the fit of the shot and the
 * damage per second. The tiles and foes are a snapshot, so a changed board needs a new object.
 */
#include "bench/balance/Firepower.h"

#include "game/Services.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/Breakthroughs.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/ThreatLevel.h"
#include "tools/RunPlayer.h"

#include <map>

namespace keepfront {

static float Distance(const GlobalizedTilePos& a, const GlobalizedTilePos& b) {
    return std::hypot(static_cast<float>(a.X - b.X), static_cast<float>(a.Y - b.Y));
}

// -- who comes, and where --------------------------------------------------------------------

float Firepower::Neglect(const TilePath& path) {
    // The result lies between 0 and 1, and 1 means that no tower reaches the path. A tower that
    // sells for 100 and has three steps in range adds 300, so guard is 600 and the path counts
    // 0.5.
    constexpr float start = 300;
    float guard = start;
    for (BuildingEntity* building : EntityManager::Instance()->Buildings()) {
        // The test for empty slots has to come before the first slot is read below.
        if (building->Kind() != BuildingType::Regular || building->weaponSlots.empty()) continue;
        RangeFloat range = building->weaponSlots[0]->weapon->GetRange();
        guard += building->GetSellPrice() *
                 RunPlayer::StepsInRange(path, range, building->GetRootGlobalizedTilePos());
    }
    return start / guard;
}

// Each entry point gets its share of the swarms, and each way from there its share of those. Where somebody
// got through in the last wave, more is wanted.
Firepower::Firepower() {
    std::map<int32_t, float> gaps, ways;
    std::map<std::string, float> victors;
    // Starting at 30 keeps the divisions defined when nobody got through, and keeps a small leak
    // from weighing much. If 30 damage came through one entry, lost is 60 and its paths count 1 +
    // 2 * 30 / 60 = 2 times.
    float lost = 30;
    for (const Breakthrough& one : Breakthroughs::OfWave()) {
        gaps[one.entry.Key()] += one.damage;
        victors[one.foe] += one.damage;
        lost += one.damage;
    }
    const auto& paths = PathsManager::Instance()->Paths;
    // The ways of each entry must be counted before the next loop divides by them. With two
    // entries, one of which has two ways, each of those two gets 1 / (2 * 2), a quarter, before
    // the other factors.
    for (auto& path : paths) ways[path->LastDot().Pos.Key()]++;
    std::map<int32_t, size_t> known;
    for (auto& path : paths) {
        int32_t entry = path->LastDot().Pos.Key();
        float share =
            Neglect(*path) * (1 + 2 * gaps[entry] / lost) / (ways[entry] * static_cast<float>(ways.size()));
        for (const TilePathDot& dot : path->Tiles) {
            // Maps a tile to its index in steps, so paths that share a tile add up in one step.
            // The size before the push is the index the new step will get.
            auto [at, isNew] = known.try_emplace(dot.Pos.Key(), steps.size());
            if (isNew) steps.push_back({dot.Pos, 0});
            steps[at->second].foes += share;
        }
    }

    int32_t round = Services::GameRoundService().roundIndex;
    for (auto& threat : Services::EnemySwarmService().ThreatLevels()) {
        if (!threat->Available() || threat->WarningRoundIndex() > round + 1) continue;
        auto kinds = threat->OneSwarmPerFoe();
        // A threat's weight is split evenly among its kinds of foe, and the lower bound of 1
        // avoids a division by zero.
        float part =
            threat->data.SwarmDistributionWeight() / static_cast<float>(std::max<size_t>(kinds.size(), 1));
        if (threat->data.Availability() > round) part *= 3;  // nothing stands against them yet
        for (const EnemySwarmData* swarm : kinds)
            foes.push_back({&CharacterData::ResourceLoadEnemy(swarm->characterId), swarm->population,
                            part * (1 + 5 * victors[swarm->characterId] / lost)});
    }
    // Comes last, because it needs both the steps and the foes.
    FindGaps();
}

float Firepower::TimeToFire(const RangeFloat& range, const GlobalizedTilePos& place) const {
    float sum = 0;
    for (const Step& step : steps) {
        if (range.IsInRange(Distance(step.tile, place))) sum += step.foes;
    }
    // The root makes further tiles count less and less: shares of 4 give 2, shares of 8 only about
    // 2.8.
    return std::sqrt(sum);
}

// -- what it does to them --------------------------------------------------------------------

Firepower::Shot::Shot(const WeaponData& weapon) : sees(weapon.isDetection) {
    const AreaOfEffectData& hit = weapon.bulletData->areaOfEffectData;
    isAntiAircraft = hit.isAntiAircraft;
    breaksArmor = hit.isArmorBreak;
    breaksShields = hit.isAntiShield;
    area = hit.size;
    mostHit = hit.maxTarget;
}

// Starts from the plain data and then overwrites what effects can change; breaksShields keeps the
// value from the data. The weapon must have a dummyBullet, which WorkOf checks first.
Firepower::Shot::Shot(const Weapon& weapon) : Shot(*weapon.weaponData) {
    sees = weapon.isDetection;
    isAntiAircraft = weapon.dummyBullet->antiAircraft;
    breaksArmor = weapon.dummyBullet->isArmorBreak;
    area = weapon.dummyBullet->dummyAoe->size.Value();
    mostHit = weapon.dummyBullet->dummyAoe->maxTarget;
}

static float DamageTo(const CharacterData& foe, const Firepower::Shot& shot) {
    constexpr float unseen = 0.1f;  // an area hits them all the same
    float damage = 1;
    if (foe.isAirCraft) damage *= shot.isAntiAircraft ? 1.25f : 0.5f;
    if (foe.isArmor) damage *= shot.breaksArmor ? 1.25f : 0.6f;
    if (foe.isCamouflage && !shot.sees) damage *= unseen;
    // The factor grows with the shield's part of the total: health 100 and shield 100 give 1 / (1
    // - 200 / 600) = 1.5, and a foe that is nearly all shield comes close to 3.
    if (shot.breaksShields)
        damage /= 1 - 2 * static_cast<float>(foe.shield) / (3 * static_cast<float>(foe.health + foe.shield));
    return damage;
}

// An area hits those who come close together.
static float HitAtOnce(int32_t together, const Firepower::Shot& shot) {
    // An area of 1.5 tiles counts as 2.2 hits. Without an area the result is 1, too.
    return shot.mostHit == 1 || together == 1 ? 1 : 1 + 0.8f * shot.area;
}

float Firepower::Suits(const Shot& shot) const {
    float damage = 0, all = 0;
    for (const Foe& foe : foes) {
        damage += foe.part * DamageTo(*foe.data, shot) * HitAtOnce(foe.together, shot);
        all += foe.part;
    }
    // Dividing by the sum of the parts means they needn't add up to 1. Without foes the shot is
    // taken as average.
    return all > 0 ? damage / all : 1;
}

static float DamagePerSecond(float damage, float shots, float reload, float rate) {
    // Measures a whole cycle of emptying and reloading the magazine: 6 shots of 10 damage at 3 a
    // second with a reload of 2 seconds make 60 / 4 = 15.
    return damage * shots / std::max(reload + shots / rate, 0.1f);
}

float Firepower::Of(const WeaponData& weapon, const GlobalizedTilePos& place, int32_t height) const {
    constexpr float highGround = 1.15f;  // keeps what is left of the way in range, too
    RangeFloat range = weapon.distanceRange;
    // Height 1 is the neutral ground. At height 3 the range grows by 2 and the factor below is
    // 1.15 squared, about 1.32.
    if (!weapon.ignoreRangeElevationBonus) range.SetMax(range.Max() + static_cast<float>(height - 1));
    return TimeToFire(range, place) * Suits(Shot(weapon)) *
           std::pow(highGround, static_cast<float>(height - 1)) *
           DamagePerSecond(weapon.bulletData->areaOfEffectData.damage,
                           static_cast<float>(weapon.magazineSize), weapon.reloadTime, weapon.rateOfFire);
}

// The caller decides how a shot is rated: Of takes the average of the foes, FindGaps a single
// kind.
float Firepower::WorkOf(const BuildingEntity& tower, const std::function<float(const Shot&)>& suits) const {
    float sum = 0;
    for (const auto& slot : tower.weaponSlots) {
        const Weapon& weapon = *slot->weapon;
        if (!weapon.enable || !weapon.dummyBullet) continue;
        if (weapon.weaponData->isBeam || weapon.weaponData->crossesGaps) continue;  // they hit one line
        sum += TimeToFire(weapon.GetRange(), weapon.myTilePos) * suits(Shot(weapon)) *
               DamagePerSecond(weapon.dummyBullet->dummyAoe->damage.Value(), weapon.magazineSize.Value(),
                               weapon.reloadTime.Value(), weapon.rateOfFire.Value());
    }
    return sum;
}

float Firepower::Of(const BuildingEntity& tower) const {
    return WorkOf(tower, [this](const Shot& shot) { return Suits(shot); });
}

void Firepower::FindGaps() {
    constexpr float most = 5;
    std::vector<float> guards;
    float all = 0;
    for (const Foe& foe : foes) {
        // Starts at 1, so that a foe whom no tower hurts doesn't lead to a division by zero.
        float& guard = guards.emplace_back(1);
        auto suits = [&](const Shot& shot) {
            return DamageTo(*foe.data, shot) * HitAtOnce(foe.together, shot);
        };
        for (BuildingEntity* tower : EntityManager::Instance()->Buildings()) guard += WorkOf(*tower, suits);
        all += guard;
    }
    // Needs the finished sum, hence a second loop. With guards of 1 and 9 the mean is 5: the first
    // foe's part is multiplied by 5, the second's by 5 / 9.
    for (size_t i = 0; i < foes.size(); i++)
        foes[i].part *= std::min(all / static_cast<float>(foes.size()) / guards[i], most);
}

}  // namespace keepfront
