/*
 * Tests how weapons choose, reach and hurt their foes. A weapon and foes are put on the stage, the
 * entity updater is started, and after some frames the outcome is read from the firing event or
 * from the health that is left. The updater has to run for shots to happen, so the tests set up
 * the first scene before they start it. Effects are applied to the weapon's parent or to the foe,
 * and the tests check how far such changes reach and where they end.
 */
#include "game/data/fighters/BulletData.h"
#include "game/saved/WeaponSavedData.h"
#include "tests/game/WeaponStage.h"

namespace keepfront {
namespace {

TEST_F(Weapons, ChooseTheirTargetsByTheirRules) {
    using enum TargetingPriority;
    struct Kind {
        int dot;
        float hp, speed, shield;
        bool isArmor, isAirCraft;
    };
    // The closest to the headquarters comes first, and the last one is out of range.
    std::vector<Kind> kinds{{2, 50, 1, 0, false, false}, {3, 100, 3, 5, true, false},
                            {4, 50, 2, 5, false, true},  {5, 80, 3, 0, true, true},
                            {6, 50, 2, 0, false, false}, {1, 10, 9, 9, true, true}};
    // Sized once, so that no definition moves after it has been handed to Add.
    std::vector<CharacterData> definitions(kinds.size());
    std::vector<CharacterEntity*> foes;
    for (size_t i = 0; i < kinds.size(); i++) {
        definitions[i].isEnemy = true;
        // The definitions share a full health of 100 and the loop then lowers hp on the entity, so
        // FullHealth fits index 1 alone.
        definitions[i].health = 100;
        definitions[i].isArmor = kinds[i].isArmor;
        definitions[i].isAirCraft = kinds[i].isAirCraft;
        foes.push_back(&Add(definitions[i], kinds[i].dot));
        foes[i]->hp = kinds[i].hp;
        foes[i]->shield = kinds[i].shield;
        foes[i]->SetSpawning(true);
        foes[i]->IsTargetable = true;
        foes[i]->speed = GameEffectValue(kinds[i].speed);
    }
    struct Case {
        // Rules work one after the other on what the rule before has left. LowestHealth keeps 0, 2
        // and 4 with 50 each, then Fastest keeps 2 and 4 with speed 2. FullHealth followed by Air
        // still gives 1, since a rule that none of the rest meets is passed over. Self and OnPath
        // are different and leave nothing. Index 5 has the least health and the highest speed and
        // shield, so a choice that forgot the range would show it.
        std::vector<TargetingPriority> rules;
        std::vector<int> targets;
    };
    for (const Case& one : {Case{{ClosestToHQ}, {0, 1, 2, 3, 4}},
                            {{FullHealth}, {1}},
                            {{LowestHealth}, {0, 2, 4}},
                            {{LowestHealth, Fastest}, {2, 4}},
                            {{MostHealth}, {1}},
                            {{Slowest}, {0}},
                            {{Armored}, {1, 3}},
                            {{Air, MostHealth}, {3}},
                            {{MostShield}, {1, 2}},
                            {{MostFar}, {4}},
                            {{PreviousTarget, Air}, {2, 3}},
                            {{Self, ClosestToHQ}, {}},
                            {{FullHealth, Air}, {1}},
                            {{OnPath, ClosestToHQ}, {}}}) {
        gun.targetingPriorities = one.rules;
        Weapon& weapon = Place(gun, {1, -4});
        std::vector<int> targets;
        // The targets are added up over the four frames, so the expected lists also say that the
        // weapon starts firing no more than once in that time.
        weapon.OnStartFiring.Add([&](auto& found) {
            for (CharacterEntity* target : found)
                targets.push_back(static_cast<int>(std::ranges::find(foes, target) - foes.begin()));
        });
        manager.StartTheEntityUpdater();
        stage.Frames(4);
        manager.StopTheEntityUpdater();
        EXPECT_EQ(targets, one.targets) << NameOf(one.rules.front());
        // The handler refers to the local list of targets, so the weapon has to go before that
        // list does. It would also fire along with the weapon of the next case.
        Destroy(&weapon.parent->GetObject());
        stage.Frames(1);
    }
}

// A Riveter leaves whoever it has begun with for the first armour, and keeps to that.
TEST_F(Weapons, KeepToAFoeOnlyAmongThoseTheyPrefer) {
    using enum TargetingPriority;
    gun.targetingPriorities = {Armored, PreviousTarget, ClosestToHQ};
    Place(gun);
    CharacterData armoured;
    armoured.name = foe.name;
    armoured.isEnemy = armoured.isArmor = true;
    armoured.health = foe.health;
    std::vector<int> hits;
    auto send = [&](const CharacterData& kind) {
        // The foes are put one tile apart, at 4, 5 and 6, and their speed of 0 keeps them there.
        CharacterEntity& one = Add(kind, 4 + static_cast<int>(hits.size()));
        one.speed = GameEffectValue(0);
        // The index is taken before push_back adds the counter, so it names the slot that the next
        // line creates.
        one.OnDamage.Add([&hits, i = hits.size()](auto&&...) { hits[i]++; });
        hits.push_back(0);
    };
    manager.StartTheEntityUpdater();
    send(foe);
    stage.Run(3);
    EXPECT_GT(hits[0], 0);
    for (int i = 0; i < 2; i++) send(armoured);
    stage.Run(1);
    // The second before this allows for the change of target. The list keeps its three entries,
    // because the handlers go on writing to their slots.
    hits.assign(3, 0);
    stage.Run(5);
    // This leaves open which of the two armoured foes is chosen but demands that the other is not
    // touched. The next check makes sure that the plain foe isn't the chosen one.
    EXPECT_THAT(hits, testing::UnorderedElementsAre(0, 0, testing::Gt(3)));
    EXPECT_EQ(hits[0], 0);
}

// What a shot does to foes who are plain, camouflaged, flying, armoured and shielded, in percent of its
// damage.
TEST_F(Weapons, SeeAndHitSomeBetterThanOthers) {
    RunningGame::Get().completedGames = [] { return 10; };
    std::vector<CharacterData> foes(5);
    for (CharacterData& one : foes) {
        one.name = foe.name;
        one.isEnemy = true;
        // Far more than a shot takes, so that no hit is cut short by a death.
        one.health = 10000;
    }
    foes[1].isCamouflage = foes[2].isAirCraft = foes[3].isArmor = true;
    foes[4].shield = foes[4].health;
    struct Case {
        const char* weapon;
        std::vector<int> shares;
    };
    for (const Case& one : {Case{"Eminus_M4", {100, 0, 50, 60, 100}},
                            {"Pulse_rifle", {100, 100, 50, 60, 100}},
                            {"Missile_launcher_Python", {100, 0, 125, 60, 100}},
                            {"Electric_arc_generator", {100, 0, 50, 60, 300}},
                            {"Heavy_vencedor", {100, 0, 50, 125, 100}},
                            {"Durendal_blessed_canon", {100, 100, 50, 125, 100}}}) {
        const WeaponData& data = WeaponData::ResourceLoad(one.weapon);
        std::vector<int> shares;
        for (const CharacterData& kind : foes) {
            Weapon& weapon = Place(data);
            CharacterEntity& target = Add(kind, 5);
            // Health and shield are counted together, so damage that the shield absorbs is part of
            // the share.
            const float whole = target.hp + target.shield;
            auto left = [&] { return target.hp + target.shield; };
            manager.StartTheEntityUpdater();
            // Stops at the first frame with a loss, so that later shots don't add to the share. A
            // foe that the weapon cannot see lets the 60 frames pass and ends with a share of 0.
            for (int i = 0; i < 60 && left() == whole; i++) stage.Frames(1);
            manager.StopTheEntityUpdater();
            shares.push_back(
                RoundToInt(100 * (whole - left()) / data.GetBulletData().areaOfEffectData.damage));
            // Weapon and foe both leave, as the next weapon might otherwise aim at the old foe and
            // the new one would seem unhurt.
            Destroy(&weapon.parent->GetObject());
            Destroy(&target.GetObject());
            stage.Frames(1);
        }
        EXPECT_EQ(shares, one.shares) << one.weapon;
    }
}

TEST_F(Weapons, LayMinesOnARoadThatLeadsStraightAway) {
    PoolManager::CreatePool<BulletEntity>(0, "shots/Mine", BulletPoolDataId::C2Mine, nullptr);
    Weapon& launcher = Place(WeaponData::ResourceLoad("C2_mine_launcher"), {0, -9});
    Apply("dmg+100%", *launcher.parent);
    CharacterEntity& victim = Add(foe, 7);
    manager.StartTheEntityUpdater();
    // Waits up to ten seconds and ends with the first loss, so the comparison below sees the
    // damage of the mine and not its double, which the effect would give.
    for (int i = 0; i < 20 && victim.hp == victim.MaxHp(); i++) stage.Run(0.5f);
    const float damage = launcher.weaponData->GetBulletData().areaOfEffectData.damage;
    EXPECT_EQ(victim.hp, victim.MaxHp() - damage) << "what strengthens shots doesn't reach mines";
}

TEST_F(Weapons, ReachWhatTheSumOfFractionsPromises) {
    Weapon& weapon = Place(gun, {0, -8});
    for (const char* effect : {"range+0.6", "range+0.2", "range+0.2"}) Apply(effect, *weapon.parent);
    auto shots = CountShots(weapon);
    // Dot 4 lies at z -4, four tiles from the weapon at z -8. With a speed of 0 the foe stays
    // right on the edge of the range, where a comparison without tolerance would miss it.
    Add(foe, 4).speed = GameEffectValue(0);
    manager.StartTheEntityUpdater();
    stage.Run(2);
    EXPECT_GT(*shots, 0) << "four tiles away, where 3 + 0.6 + 0.2 + 0.2 is a hair less";
}

TEST_F(Weapons, KeepATenthHoweverManyEffectsCutThem) {
    gun.reloadTime = 2;
    Weapon& weapon = Place(gun);
    CharacterEntity& target = Add(CharacterData::ResourceLoadEnemy("F01"), 5);
    // Six cuts of 20% add up to 120%, which would turn the values negative. They stop at a tenth
    // instead: 2 becomes 0.2. Multiplied one by one they would end near 0.26 and not touch that
    // limit.
    for (int i = 0; i < 6; i++) {
        Apply("rate-20%", *weapon.parent);
        Apply("rel-20%", *weapon.parent);
        Apply("speed-20%", target);
    }
    const float usual = target.characterData->speed;
    EXPECT_FLOAT_EQ(weapon.rateOfFire.Value(), 0.1f);
    EXPECT_FLOAT_EQ(weapon.reloadTime.Value(), 0.2f);
    EXPECT_FLOAT_EQ(target.Speed(), usual / 10);
    // Restoring must bring back the cut value, neither lifted to the usual one nor cut once more.
    weapon.RestoreSavedData(weapon.GenerateSavedData());
    EXPECT_FLOAT_EQ(weapon.rateOfFire.Value(), 0.1f) << "in a run that goes on";
}

}  // namespace
}  // namespace keepfront
