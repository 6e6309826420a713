/*
 * Tests entities as a tree: who belongs to whom, how damage passes through shield and health, and
 * which game effects reach which entity. Statistics of a hit climb from its source to the parents,
 * and an effect is matched against an entity by owner, labels and filters. The later fixture
 * builds on the earlier one and adds the effects service, which has to be up before an effect is
 * added.
 */
#include "framework/services/ServiceHub.h"
#include "game/entities/EntityManager.h"
#include "game/entities/EntityWithBasicStuff.h"
#include "game/rules/GameEffect.h"
#include "game/rules/GameEffectHandler.h"
#include "game/rules/GameEffectsService.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// The least that an entity can be.
struct Thing : EntityWithBasicStuff {
    std::string type;
    const std::string& GetEntityType() const override { return type; }
    bool IsMatchFilter(const GameEffectFilters& filter) override {
        return filter.filterType == GameEffectFilterType::GameEntityName && filter.selfId == GetSelfId();
    }
    GameEffectTypes GetSupportedGameEffectTypes() const override {
        return EntityWithBasicStuff::GetSupportedGameEffectTypes() | GameEffectTypes{GameEffectType::HpBonus};
    }
    // An entity strikes with the health it has left, and marks the damage as coming from a
    // collision.
    void CollisionHit(GameEntity& other) override { other.ApplyDamage(hp, this, 1, true); }
};

// Something to which weapons and bullets belong.
struct Carrier : Thing {
    // Returning itself ends the search upwards, so a weapon or bullet below takes the id of this
    // carrier.
    GameEntity& GetClosestRelevantParent() override { return *this; }
};

struct Entities : testing::Test {
    Stage stage;

    template <class T = Thing>
    T& Add(const std::string& type, GameEntity* parent = nullptr, float hp = 1) {
        return *SceneObject::Create(type)->Add<T>([&](T& made) {
            made.type = type;
            made.hp = hp;
            made.SetParent(parent);
        });
    }
};

TEST_F(Entities, BelongToEachOther) {
    Thing& tower = Add<Carrier>("Tower");
    Thing& weapon = Add("Weapon", &tower);
    Thing& bullet = Add("Bullet", &weapon);
    EXPECT_EQ(bullet.GetFullName(), "Tower.Weapon.Bullet");
    EXPECT_EQ(bullet.GetSelfId(), tower.selfId);

    // Cutting the weapon off makes it the bullet's present root, while the original root still
    // names the tower.
    weapon.SetParent(nullptr);
    EXPECT_EQ(&bullet.GetRootParent(), &weapon);
    EXPECT_EQ(&bullet.GetOriginalRootParent(), &tower);
}

TEST_F(Entities, LoseTheirShieldBeforeTheirHealth) {
    struct Case {
        // The ratio scales damage to the shield alone. With shield 10, health 30, damage 30 and
        // ratio 0.5, the shield uses up 20 of the damage, the other 10 goes to health, and 20 is
        // recorded as done: 10 of shield and 10 of health. Damage beyond the last health is
        // overkill, except from a collision.
        float shield, hp, damage, ratio;
        bool fromCollision;
        float shieldLeft, hpLeft, done, overkill;
    };
    for (const Case& one : {Case{0, 30, 10, 1, false, 0, 20, 10, 0},
                            {10, 30, 4, 0.5f, false, 8, 30, 2, 0},
                            {10, 30, 15, 1, false, 0, 25, 15, 0},
                            {10, 30, 30, 0.5f, false, 0, 20, 20, 0},
                            {0, 30, 50, 1, false, 0, 0, 30, 20},
                            {0, 30, 50, 1, true, 0, 0, 30, 0},
                            {0, 30, 0, 1, false, 0, 30, 0, 0}}) {
        Thing& target = Add("Target", nullptr, one.hp);
        Thing& source = Add("Source");
        target.shield = one.shield;
        target.ApplyDamage(one.damage, &source, one.ratio, one.fromCollision);
        EXPECT_EQ(target.shield, one.shieldLeft);
        EXPECT_EQ(target.hp, one.hpLeft);
        EXPECT_EQ(target.IsDead, one.hpLeft == 0);
        EXPECT_EQ(source.liveStats->DamageDone.valueThisWave, one.done);
        EXPECT_EQ(source.liveStats->DamageOverkill.valueThisWave, one.overkill);
        EXPECT_EQ(source.liveStats->DamageDone.countThisWave, one.damage > 0);
    }
}

TEST_F(Entities, StrikeEachOtherOnceAFrame) {
    Thing& weak = Add("Weak", nullptr, 10);
    Thing& strong = Add("Strong", nullptr, 25);
    Thing& third = Add("Third", nullptr, 5);
    weak.CollisionWith(strong);
    EXPECT_TRUE(weak.IsDead);
    EXPECT_EQ(strong.hp, 15);
    weak.CollisionWith(strong);
    EXPECT_EQ(strong.hp, 15);

    strong.CollisionWith(third);
    EXPECT_EQ(strong.hp, 10);
    // PreUpdate opens a new frame, in which the pair may meet again. Third died in the first clash
    // and is brought back by hand with 1 health, so strong goes from 10 to 9.
    strong.PreUpdate();
    third.IsDead = false;
    third.hp = 1;
    strong.CollisionWith(third);
    EXPECT_EQ(strong.hp, 9);
}

TEST_F(Entities, CountForAllToWhomTheyBelong) {
    Thing& tower = Add<Carrier>("Tower");
    Thing& weapon = Add("Weapon", &tower);
    Thing& bullet = Add("Bullet", &weapon);
    Thing& target = Add("Target", nullptr, 100);
    target.ApplyDamage(40, &bullet, 1, false);

    // One hit is booked in five places: with the bullet, the weapon and the tower themselves, and
    // at the tower once more under the type of each child it came through.
    for (LiveStat* one :
         {&bullet.liveStats->DamageDone, &weapon.liveStats->DamageDone, &tower.liveStats->DamageDone,
          &tower.GetChildLiveStat("Weapon", LiveStatType::DamageDone),
          &tower.GetChildLiveStat("Bullet", LiveStatType::DamageDone)}) {
        EXPECT_EQ(one->valueThisWave, 40);
        EXPECT_EQ(one->countThisWave, 1);
        EXPECT_EQ(one->lastValue, 40);
    }
    EXPECT_EQ(tower.GetAllChildLiveStatsThisWave(LiveStatType::DamageDone, {"Bullet"}), 40);

    tower.OnWaveBeginMessage();
    EXPECT_EQ(tower.GetAllChildLiveStatsThisWave(LiveStatType::DamageDone, {}), 0);
    // The sum over children counts the 40 twice, as Weapon and as Bullet, while the tower's own
    // statistic has one hit.
    EXPECT_EQ(tower.GetAllChildLiveStatsThisGame(LiveStatType::DamageDone), 80);
    EXPECT_EQ(tower.liveStats->DamageDone.countThisGame, 1);
}

// -- game effects ------------------------------------------------------------------

struct EntityEffects : Entities {
    // The base fixture with its stage is built before this member, so Serve can already run
    // routines and frames.
    GameEffectsService& service = Serve();

    static GameEffectsService& Serve() {
        // Creation is a routine; the frame lets it finish before the service is asked for.
        Routines::Start(ServiceHub::CreateService<GameEffectsService>());
        Program::Frame(Stage::FrameTime);
        return ServiceHub::GetService<GameEffectsService>();
    }

    std::shared_ptr<GameEffect> Effect(std::string_view definition, GameEntity* owner = nullptr) {
        // Each effect gets data of its own, so a test may change it through a const_cast without
        // touching other effects.
        auto data = std::make_shared<GameEffectData>();
        ReadText(definition, *data);
        auto effect = std::make_shared<GameEffect>(owner, nullptr, data);
        if (owner) effect->SelfId = owner->selfId;
        return effect;
    }
};

TEST_F(EntityEffects, ReachThoseWhoAreMeant) {
    Thing& platform = Add<Carrier>("Platform");
    Thing& tower = Add<Carrier>("Tower", &platform);
    Thing& weapon = Add("Weapon", &tower);
    Thing& other = Add<Carrier>("Other", &Add<Carrier>("OtherPlatform"));
    tower.labels = {EntityLabel::Infantry};
    weapon.labels = {EntityLabel::Troop};

    auto own = Effect("{}", &tower);
    EXPECT_TRUE(tower.IsTargettedByGameEffect(*own, nullptr));
    EXPECT_FALSE(other.IsTargettedByGameEffect(*own, nullptr));

    // Reaches what is below the owner, at more than one level, but neither the owner nor a tower
    // on another platform.
    auto handedOn = Effect(R"({"gameEffectTarget": "ChildOfAnotherBuilding"})", &platform);
    EXPECT_TRUE(tower.IsTargettedByGameEffect(*handedOn, nullptr));
    EXPECT_TRUE(weapon.IsTargettedByGameEffect(*handedOn, nullptr));
    EXPECT_FALSE(platform.IsTargettedByGameEffect(*handedOn, nullptr));
    EXPECT_FALSE(other.IsTargettedByGameEffect(*handedOn, nullptr));

    // One of the labels is enough for the weapon. The tower carries the other one, yet as the
    // owner it is left out.
    auto labelled = Effect(R"({"gameEffectTargetByLabels": ["Troop", "Infantry"]})", &tower);
    EXPECT_TRUE(weapon.IsTargettedByGameEffect(*labelled, nullptr));
    EXPECT_FALSE(tower.IsTargettedByGameEffect(*labelled, nullptr));

    // An exclude filter outweighs the default, which would have reached the owner.
    auto excluding = Effect("{}", &tower);
    const_cast<GameEffectData&>(*excluding->data).excludeFilters = {
        {.filterType = GameEffectFilterType::GameEntityName, .selfId = tower.selfId}};
    EXPECT_FALSE(tower.IsTargettedByGameEffect(*excluding, nullptr));
}

TEST_F(EntityEffects, ThatEventsTriggerAskForTheVictimAsItWas) {
    Thing& tower = Add<Carrier>("Tower");
    Thing& victim = Add("Victim");
    auto effect = Effect("{}", &tower);
    const_cast<GameEffectData&>(*effect->data).gameplayEventFilters = {
        {.includeFilters = {{.filterType = GameEffectFilterType::GameEntityName, .selfId = victim.selfId}}}};
    effect->SelfId = victim.selfId;
    // True means that the event passes. The tower fails because the filter names the victim; the
    // victim passes though it is dead, and the check must leave it marked as dead.
    EXPECT_FALSE(GameEntity::IsGameEffectGameplayEventFiltered(*effect, &tower));
    victim.IsDead = true;
    EXPECT_TRUE(GameEntity::IsGameEffectGameplayEventFiltered(*effect, &victim));
    EXPECT_TRUE(victim.IsDead);
}

TEST_F(EntityEffects, AreHandedOnAsOftenAsTheyCount) {
    Thing& tower = Add<Carrier>("Tower", nullptr, 100);
    // Both steps come before the effect is added, so that the tower is ready to take it.
    tower.dataInitialized = true;
    tower.GameEffectInitialize();
    auto effect =
        Effect(R"({"gameEffectType": "ExternalGameEffect", "scaleEffects": [{"scaleType": "ByIntensity"}],
                             "externalGameEffects": [{"gameEffectType": "HpBonus",
                                                      "mathEffects": [{"modificationType": "raw", "value": 10}]}]})",
               &tower);
    // The raw 10 counts once per intensity: 100 + 3 * 10 is 130. At intensity 1 the update leaves
    // a single 10, for 110, and removal takes that back too.
    tower.intensity = 3;
    tower.AddEffectToTheService(effect);
    EXPECT_EQ(tower.hp, 130);
    tower.intensity = 1;
    tower.UpdateAllScalableGameEffects(ScaleType::ByIntensity);
    EXPECT_EQ(tower.hp, 110);
    tower.RemoveAllEffectCreated();
    EXPECT_EQ(tower.hp, 100);
}

}  // namespace
}  // namespace keepfront
