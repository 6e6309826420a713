/*
 * Lets real tower data fight on a small stage and compares the damage done. One test puts foes on
 * four sides of each tower and asks for nearly equal results; the other walks through the upgrade
 * paths and compares each step with the one before. Both set the random seed before a fight, run
 * the entity updater only during it, and destroy tower and foes afterwards so that the next fight
 * starts alone.
 */
#include "game/data/fighters/BuildingData.h"
#include "game/rules/RandomService.h"
#include "tests/game/WeaponStage.h"

namespace keepfront {
namespace {

// Towers do what the player has paid for.
struct Promises : Weapons {
    using Foes = std::vector<CharacterEntity*>;
    using Effects = std::vector<std::string>;

    // Those that look for foes around them.
    static std::vector<const BuildingData*> Towers() {
        using enum TargetingPriority;
        std::vector<const BuildingData*> all;
        for (const BuildingData* one : Database::All<BuildingData>()) {
            // Towers without a weapon or without upgrades have nothing to compare. The first
            // priority of the first weapon decides for the rest, and those that aim at places on
            // the map are left out.
            if (one->weaponSlots.empty() || one->upgrades.empty()) continue;
            const TargetingPriority rule = one->weaponSlots[0].weaponData->targetingPriorities[0];
            if (rule != ExitPoints && rule != OnPath && rule != FreeTileAsideOfPath) all.push_back(one);
        }
        // Guards the loops below: with an empty list both tests would pass without checking
        // anything.
        EXPECT_GT(all.size(), 25u);
        return all;
    }

    // Adds up the lost hit points and destroys the foes, so the pointers must not be used after
    // this call.
    static float TakeAway(const Foes& foes) {
        float lost = 0;
        for (CharacterEntity* one : foes) {
            lost += one->MaxHp() - one->hp;
            Destroy(&one->GetObject());
        }
        return lost;
    }

    // Works on its own copy, so one earlier choice can be extended in two different ways. Effects
    // whose notation starts with "beside" are left out.
    static Effects With(Effects effects, const BuildingUpgradeData& upgrade) {
        for (auto& effect : upgrade.effects) {
            if (!effect->notation.starts_with("beside")) effects.push_back(effect->notation);
        }
        return effects;
    }

    // What thirty foes lose on their way past a tower, and how long they take.
    struct Passage {
        Effects effects;
        float damage = 0, seconds = 0;
    };
    Passage Pass(const BuildingData& tower, const Effects& effects) {
        RandomService::SetSeed(1);
        Weapon& weapon = Place(*tower.weaponSlots[0].weaponData);
        for (const std::string& effect : effects) Apply(effect, *weapon.parent);
        Passage all{effects};
        Foes foes;
        manager.StartTheEntityUpdater();
        // Goes on until thirty foes have been sent and the last of them has left.
        for (int frame = 0, sent = 0, next = 0; sent < 30 || !foes.empty(); frame++) {
            if (frame == next && sent < 30) {
                foes.push_back(&Add(foe, 7));
                // The speeds run through 0.6 to 1.2 in a fixed mixed order: 0.6, 0.9, 1.2, 0.8 and
                // so on. The counter is raised here, so the gap below already uses the new value:
                // 17 + 7 = 24 frames after the first foe, and 17 to 34 in general.
                foes.back()->speed = GameEffectValue(0.6f + 0.1f * static_cast<float>(sent++ * 3 % 7));
                next += 17 + sent * 7 % 18;
            }
            Program::Frame(0.1f);
            // Sums the time of all foes present: four foes in one frame add 0.4. A tower that
            // slows them therefore raises this number.
            all.seconds += 0.1f * static_cast<float>(foes.size());
            // Foes still on their way move to the front, and the returned range holds those whose
            // dotIndex is 1 or less. It points into the list, so their loss is counted before they
            // are erased.
            auto passed = std::ranges::partition(foes, [](auto* one) { return one->dotIndex > 1; });
            all.damage += TakeAway({passed.begin(), passed.end()});
            foes.erase(passed.begin(), passed.end());
        }
        manager.StopTheEntityUpdater();
        Destroy(&weapon.parent->GetObject());
        stage.Frames(1);
        return all;
    }
};

// A turn from 350 to 10 degrees is as short as any other.
TEST_F(Promises, HoldOnAllFourSides) {
    for (const BuildingData* tower : Towers()) {
        const WeaponData& data = *tower->weaponSlots[0].weaponData;
        std::vector<float> lost;
        for (float side : {0, 90, 180, 270}) {
            RandomService::SetSeed(1);
            Weapon& weapon = Place(data);
            Foes foes;
            // Two foes stand 10 degrees to either side, so for side 0 they are at 350 and 10
            // degrees and the tower has to turn across zero.
            for (float beside : {-10, 10}) {
                CharacterEntity& one = *foes.emplace_back(&Add(foe, 5));
                one.SetSpawning(true);
                one.IsTargetable = true;
                // As near as the weapon can shoot, but at least 2 away: a minimum of 0 gives 2, a
                // minimum of 3 gives 3.
                const Vector3 way(0, 0, std::max(data.distanceRange.Min(), 2.0f));
                const Vector3 place = weapon.GetTransform().Position() + Yaw(side + beside) * way;
                one.GetTransform().SetPosition(place);
                // The foe was moved directly, so its tile is set to match.
                one.currentTilePos = GlobalizedTilePos::ConvertFromWorldPos(place);
            }
            manager.StartTheEntityUpdater();
            stage.Run(30);
            manager.StopTheEntityUpdater();
            lost.push_back(TakeAway(foes));
            Destroy(&weapon.parent->GetObject());
            stage.Frames(1);
        }
        auto [least, most] = std::ranges::minmax(lost);
        // If the best side does 1000 damage, the worst must do more than 900. A tower that hits
        // nothing fails as well, since 0 is not greater than 0.
        EXPECT_GT(least, 0.9f * most) << tower->name << testing::PrintToString(lost);
    }
}

// Chance makes a quarter of the damage, but hardly any of the time.
TEST_F(Promises, AreNoneTheWorseForAnUpgrade) {
    for (const BuildingData* tower : Towers()) {
        std::vector<Passage> ways{Pass(*tower, With({}, tower->defaultUpgrade))};
        for (const BuildingUpgradeLevelData& level : tower->upgrades) {
            // Takes the results of the last level and leaves the list empty for this one. The loop
            // runs over the old list, so adding to the new one cannot invalidate what it reads.
            for (const Passage& before : std::exchange(ways, {})) {
                std::vector<Effects> choices{With(before.effects, *level.upgradeA)};
                // Here both upgrades come together and make one way; otherwise each is a way of
                // its own. Three levels of alternatives take 1 + 2 + 4 + 8 = 15 passages.
                if (level.pathType == UpgradePathType::AND) {
                    choices[0] = With(choices[0], *level.upgradeB);
                } else {
                    choices.push_back(With(before.effects, *level.upgradeB));
                }
                for (const Effects& effects : choices) {
                    const Passage& after = ways.emplace_back(Pass(*tower, effects));
                    const std::string which = tower->name + testing::PrintToString(effects);
                    EXPECT_GT(after.damage, 0.7f * before.damage) << which;
                    EXPECT_GT(after.seconds, 0.9f * before.seconds) << which;
                }
            }
        }
    }
}

}  // namespace
}  // namespace keepfront
