/*
 * Tests how units walk, fight, die and are used again, together with the shots and mines that hit
 * them. The Units fixture starts the services, lays a short path and fills in plain data for a
 * foe, an ally and a shot. Add and Fire make entities from that data and hand them to
 * EntityManager. Tests either call EntityUpdate themselves, which gives exact steps, or start the
 * updater and let the stage run. Foes walk toward tile 0 at the headquarters and allies walk away
 * from it. Pooled units and bullets are used twice to show that nothing of their first life
 * remains.
 */
#include "engine/core/Files.h"
#include "engine/core/Time.h"
#include "framework/pool/PoolManager.h"
#include "framework/services/ServiceHub.h"
#include "game/Services.h"
#include "game/board/paths/TilePath.h"
#include "game/data/CharacterPool.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/PlayerEntity.h"
#include "game/entities/units/EffectSpawnerEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/LandMineEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/WaveScoreService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/saved/BulletSavedData.h"
#include "presentation/characters/CharacterMoveAnimation.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

constexpr PathDirection N = PathDirection::north, E = PathDirection::east;

// Foes, allies and their shots on a path without a board.
struct Units : testing::Test {
    Stage stage;
    // Members are initialized in the order of their declaration, so the stage exists before the
    // manager is asked for.
    EntityManager& manager = *EntityManager::Instance();
    CharacterData foe, ally;
    BulletData shot;

    Units() {
        // The routine waits for three services in turn, and the frames that follow let it get
        // through before a test asks for one of them.
        Routines::Start(CreateServices());
        stage.Frames(3);
        // The settings are one instance shared with other tests. Resetting them lets the
        // percentages for aircraft, shield and armour rest on the defaults.
        GlobalSettingsData::Instance().entitiesSettings = {};
        GlobalSettingsData::Instance().generalSettings.speedMultipliers = {1, 2, 3};
        foe.name = "F01";
        foe.isEnemy = true;
        foe.health = 100;
        foe.speed = 1;
        // Effects that are addressed to foes find their units by this label.
        foe.labels = {EntityLabel::Foes};
        ally.name = "Guard";
        ally.health = 100;
        ally.speed = 1;
        shot.name = "Shot";
        shot.speed = 10;
        shot.areaOfEffectData.damage = 10;
        shot.areaOfEffectData.maxTarget = 1;
        Assets::Put("area", Template::FromText(R"({"components": [{"type": "AreaOfEffect"}]})", "area"));
        PoolManager::CreatePool<AreaOfEffect>(0, "area", AreaOfEffectPoolDataId::SimpleAoE, nullptr);
    }

    static Routine CreateServices() {
        co_await ServiceHub::CreateService<CurrenciesService>();
        co_await ServiceHub::CreateService<GameEffectsService>();
        co_await ServiceHub::CreateService<WaveScoreService>();
    }

    // From the headquarters outward.
    static std::shared_ptr<TilePath> Path(const std::vector<PathDirection>& steps) {
        // A list of n steps gives n + 1 tiles, since the first tile lies at the headquarters and
        // borrows the direction of the first step. The list must not be empty. Four steps north
        // end at z -4, so a unit at dot 2.25 stands at z -2.25.
        auto path = std::make_shared<TilePath>();
        path->NestZoneName = "Zone";
        path->Tiles.push_back({.Pos = {0, 0}, .Direction = steps.front()});
        for (PathDirection step : steps)
            path->Tiles.push_back({.Pos = path->Tiles.back().Pos.Next(step), .Direction = step});
        return path;
    }

    template <class T = CharacterEntity>
    T& Add(const CharacterData& kind, float dot = 0, const std::vector<PathDirection>& steps = {N, N, N, N}) {
        // Without a sideways offset the units walk in the middle of the path, and their positions
        // can be compared exactly.
        T& made = *stage.Add<T>([](T& one) { one.normalOffsetRange = 0; });
        // The data has to be there before Initialize puts the unit on its path, and the manager
        // gets the unit when both are done.
        made.SetData(kind);
        made.Initialize(Path(steps), dot, nullptr, 0);
        manager.AddEntity(made);
        return made;
    }

    BulletEntity& Fire(GameEntity* target) {
        BulletEntity& bullet = *stage.Add<BulletEntity>();
        // The bullet points at the fixture's shot and does not copy it, so later changes to the
        // shot still reach it. The speed is copied, and changing that in the shot has no effect on
        // a bullet already fired.
        bullet.bulletData = &shot;
        bullet.speed = shot.speed;
        // May be null, for a bullet that merely serves as the model of a mine.
        bullet.targetedEntity = target;
        bullet.SetDefaultModifiers();
        manager.AddEntity(bullet);
        return bullet;
    }
};

// -- on the way ----------------------------------------------------------------------

// A walk that gathers and loses speed in each cycle.
static CharacterMoveAnimation& Walk(CharacterEntity& character) {
    auto walk = std::make_unique<AnimationMapData>();
    walk->distance = 0.4f;
    // The curve starts and ends flat, so within one cycle of 0.4 tiles the speed rises and falls
    // again.
    walk->normalizedTimeCurve = AnimationCurve::EaseInOut(0, 0, 1, 1);
    return *character.GetObject().Add<CharacterMoveAnimation>([&](CharacterMoveAnimation& made) {
        made.characterEntity = &character;
        made.moveAnimationMapData = Assets::Put("walk", std::move(walk));
    });
}

TEST_F(Units, GoAsFarInFewLongFramesAsInManyShortOnes) {
    for (bool isWalking : {false, true}) {
        std::vector<Vector3> places;
        for (float step : {Time::LongestFrame, 1 / 60.0f}) {
            CharacterEntity& walker =
                *stage.Add<CharacterEntity>([](auto& one) { one.normalOffsetRange = 0; });
            if (isWalking) Walk(walker);
            walker.SetData(foe);
            walker.Initialize(Path({N, N, N, N, E, E, E, E, E}), 9, nullptr, 0);
            // Half a step is taken off the limit, so that rounding in the sum of the steps cannot
            // add one update more. Six seconds at speed 1 lead from 9 to 3, past the corner at
            // tile 4.
            for (float time = 0; time < 6 - step / 2; time += step) {
                // The clock is advanced by hand along with the walker, as the stage runs no frames
                // in this loop.
                Time::Advance(step);
                walker.EntityUpdate(step);
            }
            EXPECT_EQ(walker.dotIndex, 3);
            places.push_back(walker.GetTransform().Position());
        }
        EXPECT_NEAR(places[0].z, places[1].z, 1e-3f);
    }
}

TEST_F(Units, EndTheirWay) {
    CharacterEntity& walker = Add(foe, 2.25f);
    EXPECT_EQ(walker.GetTransform().Position().z, -2.25f);
    // 23 updates make 2.3 seconds, just over the 2.25 that a foe of speed 1 needs to the
    // headquarters.
    for (int i = 0; i < 23 && !walker.IsDead; i++) walker.EntityUpdate(0.1f);
    EXPECT_TRUE(walker.IsDead);
    EXPECT_TRUE(walker.markForRemoval);

    CharacterEntity& guard = Add(ally, 3);
    // The guard needs one second from 3 to the last tile at 4 and one more for the extra tile.
    // After 1.9 seconds it still lives, after 2.2 it is gone.
    for (int i = 0; i < 19; i++) guard.EntityUpdate(0.1f);
    EXPECT_FALSE(guard.IsDead) << "it goes on for one more tile";
    for (int i = 0; i < 3; i++) guard.EntityUpdate(0.1f);
    EXPECT_TRUE(guard.IsDead);
    EXPECT_FALSE(guard.GetObject().IsActive()) << "nobody sees it any more";
}

TEST_F(Units, AreSlowWhilePinned) {
    CharacterEntity& walker = Add(foe, 4);
    walker.TryToPinned(true, -50, 1);
    for (int i = 0; i < 5; i++) walker.EntityUpdate(0.1f);
    // A pin of the same strength starts anew, while the weaker one is refused although it would
    // last 9 seconds. Had it been taken, the unit would still be pinned after the 2.5 seconds that
    // follow.
    walker.TryToPinned(true, -50, 1.5f);
    walker.TryToPinned(true, -40, 9);
    for (int i = 0; i < 25; i++) walker.EntityUpdate(0.1f);
    EXPECT_FALSE(walker.isPinned);
    // In three seconds the foe has come 1.5 tiles, from -4 to -2.5, where it would have come 3
    // without pins.
    EXPECT_NEAR(walker.GetTransform().Position().z, -2.5f, 0.01f) << "the harder pin holds, and again";

    walker.speed = GameEffectValue(0);
    walker.EntityUpdate(0.1f);
    EXPECT_NEAR(walker.GetTransform().Position().z, -2.5f, 0.01f);
}

TEST_F(Units, WalkOverWholeCyclesAtTheirOwnSpeed) {
    CharacterEntity& walker = *stage.Add<CharacterEntity>();
    CharacterMoveAnimation& walk = Walk(walker);
    walker.SetData(foe);
    walker.Initialize(Path({N, N}), 2, nullptr, 0);
    // Over a step of 10 a speed of 0.4 covers 4 tiles, which are ten whole cycles, and 1.2 covers
    // thirty. The rise and fall inside a cycle cancel out, so the result is the plain speed.
    EXPECT_NEAR(walk.GetVelocity(10, 0.4f), 0.4f, 1e-5f);
    EXPECT_NEAR(walk.GetVelocity(10, 1.2f), 1.2f, 1e-5f);
    EXPECT_NEAR(walk.GetVelocity(10, 0.2f), 0.2f, 0.1f);
    EXPECT_EQ(walk.GetVelocity(10, 0), 0);
    // A pin of -100 leaves nothing of the speed, and the animation must not go on by itself.
    walker.pinnedSpeedModifier = -100;
    EXPECT_EQ(walk.GetVelocity(10, 1), 0);
}

TEST_F(Units, FallFromTheSkyBeforeAnybodyCanAimAtThem) {
    CharacterEntity& giant = *stage.Add<CharacterEntity>([](CharacterEntity& one) {
        one.doesSkyfall = true;
        one.startingAltitude = 10;
        one.pitchSpeed = 0.1f;
        one.normalOffsetRange = 0;
    });
    giant.SetData(foe);
    giant.Initialize(Path({N, N, N, N}), 3, nullptr, 0);
    // Each call goes on where the last one ended, so the three checks see the giant after 1, 1.7
    // and 2.7 seconds.
    auto fall = [&](int frames) {
        for (int i = 0; i < frames; i++) giant.EntityUpdate(0.1f);
        return giant.GetTransform().Position();
    };
    Vector3 high = fall(10);
    EXPECT_NEAR(high.y, 4, 0.1f);
    EXPECT_NEAR(high.z, -3, 0.05f) << "it walks only on the ground";
    EXPECT_FALSE(giant.IsTargetable);
    EXPECT_NEAR(fall(7).y, 0, 0.1f);
    EXPECT_TRUE(giant.IsTargetable);
    // On the ground it walks at its speed of 1, which brings it about one tile closer in that
    // second.
    EXPECT_GT(fall(10).z, high.z + 0.9f);
}

// -- hits ----------------------------------------------------------------------------

TEST_F(Units, AreHitThroughAircraftShieldAndArmour) {
    struct Case {
        const char* name;
        bool isAirCraft, isArmor;
        int32_t shield;
        bool isAntiAir, isAntiShield, isArmorBreak;
        float shieldLeft, hpLeft;
    };
    // The last row shows the order of the steps. The aircraft halves 40 to 20, the shield takes 10
    // of that, and armour lets 80% of the remaining 10 through, so 8 are lost. In the anti-shield
    // row damage counts threefold against the shield: 50 / 3 of the 40 use it up and 70 / 3 reach
    // the health.
    for (const Case& one : {Case{"plain", false, false, 0, true, true, true, 0, 60},
                            {"aircraft", true, false, 0, false, false, false, 0, 80},
                            {"aircraft, anti-air", true, false, 0, true, false, false, 0, 50},
                            {"armour", false, true, 0, false, false, false, 0, 68},
                            {"armour, broken", false, true, 0, false, false, true, 0, 52},
                            {"shield", false, false, 50, false, false, false, 10, 100},
                            {"shield, anti-shield", false, false, 50, false, true, false, 0, 100 - 70 / 3.0f},
                            {"all", true, true, 10, false, false, false, 0, 92}}) {
        SCOPED_TRACE(one.name);
        foe.isAirCraft = one.isAirCraft;
        foe.isArmor = one.isArmor;
        foe.shield = one.shield;
        shot.areaOfEffectData.isAntiShield = one.isAntiShield;
        CharacterEntity& target = Add(foe);
        BulletEntity& bullet = Fire(&target);
        bullet.antiAircraft = one.isAntiAir;
        bullet.isArmorBreak = one.isArmorBreak;
        // A direct call leaves flight and area out, so the table shows what the target itself
        // makes of 40 damage.
        target.ApplyDamage(40, &bullet, 1, false);
        EXPECT_FLOAT_EQ(target.shield, one.shieldLeft);
        EXPECT_FLOAT_EQ(target.hp, one.hpLeft);
    }
}

TEST_F(Units, TradeTheirHealthWhenTheyMeet) {
    foe.health = 25;
    ally.health = 60;
    CharacterEntity& first = Add(foe);
    CharacterEntity& second = Add(foe);
    CharacterEntity& guard = Add(ally);
    CharacterEntity& far = Add(foe, 3);
    // The guard alone is updated, so its own step has to settle the fight for both sides. It loses
    // 25 to each of the two foes on its tile, 60 - 50 = 10, and the foe three tiles away is not
    // involved.
    guard.EntityUpdate(0.01f);
    EXPECT_TRUE(first.IsDead && second.IsDead);
    EXPECT_FALSE(far.IsDead);
    EXPECT_EQ(guard.hp, 10);
}

TEST_F(Units, DieOnce) {
    // Strikes the victim again while its death is still being announced. IsDead is not yet set at
    // that moment, so it takes more than this flag to keep the unit from dying a second time.
    struct Avenger : IMessageObserver {
        std::vector<bool> wasAlive;
        void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
            // Other events carry other data, so the message has to be checked before it is read.
            if (message != GameplayEvent::OnCharacterKilled) return;
            auto [victim, isPathDone] = Signal<GameplayEvent::OnCharacterKilled>::Read(data);
            wasAlive.push_back(!victim->IsDead);
            victim->ApplyDamage(1000, nullptr, 1, false);
        }
    } avenger;
    MessageRelay::Register<GameplayEvent>(&avenger);
    CharacterEntity& target = Add(foe);
    BulletEntity& bullet = Fire(&target);
    int deaths = 0;
    target.OnDie.Add([&](auto&&...) { deaths++; });
    target.ApplyDamage(130, &bullet, 1, false);
    EXPECT_EQ(avenger.wasAlive, std::vector{true});
    EXPECT_EQ(deaths, 1);
    // Of the 130 damage 100 used up the health and 30 were too much. The 1000 of the second blow
    // came without a bullet and must not appear in these figures.
    EXPECT_EQ(bullet.liveStats->DamageDone.valueThisWave, 100);
    EXPECT_EQ(bullet.liveStats->DamageOverkill.valueThisWave, 30);
}

TEST_F(Units, PayOnlyForFoesThatFall) {
    PlayerEntity::GetInstance().Initialization();
    auto bounty = std::make_shared<GameEffectData>();
    ReadText(R"("supply+1 @kill/2")", *bounty);
    Services::GameEffectsService().AddEffect(std::make_shared<GameEffect>(nullptr, nullptr, bounty));
    std::vector<float> paid;
    // The effect pays 1 for every second kill. Allies neither pay nor count, so the second foe,
    // fourth in the list, brings the first supply and the fourth foe the next.
    for (const CharacterData* kind : {&foe, &ally, &ally, &foe, &foe, &foe}) {
        Add(*kind).Dead(nullptr, false);
        paid.push_back(Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply));
    }
    EXPECT_THAT(paid, testing::ElementsAre(0, 0, 0, 1, 1, 2));
}

// -- shots ---------------------------------------------------------------------------

TEST_F(Units, AreChasedByBulletsAndHitWithThoseAround) {
    struct Case {
        int32_t maxTarget;
        float size;
        int others, hit;
    };
    // The foe that was aimed at counts toward maxTarget: 3 means this foe and two others. With -1
    // there is no limit, with 0 or a size of 0 the target alone is hit.
    for (const Case& one : {Case{3, 1.5f, 4, 3},
                            {3, 1.5f, 1, 2},
                            {-1, 1.5f, 6, 7},
                            {1, 1.5f, 4, 1},
                            {0, 1.5f, 4, 1},
                            {3, 0, 4, 1}}) {
        // Removes the units of the case before, which would otherwise stand within the area and
        // take up hits.
        manager.PurgeRoundEntities();
        shot.areaOfEffectData.maxTarget = one.maxTarget;
        shot.areaOfEffectData.size = one.size;
        std::vector<CharacterEntity*> foes{&Add(foe, 3)};
        for (int i = 0; i < one.others; i++) foes.push_back(&Add(foe, 2));
        // Two tiles from the target and thus outside the size of 1.5, while the others are one
        // tile away.
        CharacterEntity& far = Add(foe, 1);
        BulletEntity& bullet = Fire(foes[0]);
        bullet.copyCount = 2;
        // At speed 10 an update of 0.1 moves the bullet by one tile. The target is three tiles
        // off, so the bullet must not be gone while it is on its way.
        for (int i = 0; i < 3; i++) {
            EXPECT_FALSE(bullet.markForRemoval);
            bullet.EntityUpdate(0.1f);
        }
        bullet.EntityUpdate(0.1f);
        EXPECT_TRUE(bullet.markForRemoval);
        // Two copies of 10 damage in one bullet take 20 from the target.
        EXPECT_EQ(foes[0]->hp, 80);
        EXPECT_EQ(std::ranges::count(foes, 80, [](auto* foe) { return foe->hp; }), one.hit);
        EXPECT_EQ(far.hp, 100);
    }
}

TEST_F(Units, StepOnMines) {
    shot.areaOfEffectData.maxTarget = 3;
    shot.areaOfEffectData.size = 1;
    // This bullet is not aimed at anybody. The mine takes its damage and its pin from it in
    // SetData, so the pin has to be set before that call.
    BulletEntity& bullet = Fire(nullptr);
    bullet.isPinnedTrigger = true;
    bullet.pinnedSpeedModifier = -50;
    bullet.pinnedTimeLength = 1;
    std::vector<CharacterEntity*> column{&Add(foe, 3), &Add(foe, 2), &Add(foe, 2)};
    manager.StartTheEntityUpdater();

    LandMineEntity& mine = *stage.Add<LandMineEntity>();
    mine.GetTransform().SetPosition({0, 0, -2});
    mine.SetData(bullet);
    manager.AddEntity(mine);
    auto hurt = [&] { return std::ranges::count_if(column, [](auto* foe) { return foe->hp < 100; }); };
    // The mine does not go off at once: nothing has happened after 0.15 seconds, and after 0.3 it
    // has.
    stage.Run(0.15f);
    EXPECT_EQ(hurt(), 0);
    stage.Run(0.15f);
    // With a maxTarget of 3 the foe on the mine uses up two hits and its companion the third. The
    // foe behind is within the size by then, but nothing is left for it.
    EXPECT_EQ(hurt(), 2) << "the foe that trod on it counts twice";
    EXPECT_EQ(std::ranges::count(column, true, &CharacterEntity::isPinned), 2);
    EXPECT_TRUE(mine.markForDeletion);
    // A further second shows that a mine that has gone off does not hurt the foe that comes after.
    stage.Run(1);
    EXPECT_EQ(hurt(), 2);
}

TEST_F(Units, BurstOnce) {
    EffectSpawnerEntity& popper = Add<EffectSpawnerEntity>(foe, 2);
    popper.onDieAoEData = {.size = 1, .damage = 30, .maxTarget = 9};
    CharacterEntity& neighbour = Add(foe, 2);
    popper.Dead(nullptr, false);
    // The second call must do nothing; two bursts would leave the neighbour at 40.
    popper.Dead(nullptr, false);
    EXPECT_EQ(neighbour.hp, 70);
}

// A behaviour, as any template may name one: who dies spurs the others on.
struct Spur : Component {
    Ref<CharacterEntity> characterEntity;
    float speed = 0;
    // Names the fields that a template can fill in. There the characterEntity is given as a dot,
    // which means the object that carries the behaviour.
    FIELDS(characterEntity, speed)

    void OnWake() override {
        // Raises the raw modifier of the speed, so the amount is added to the base: 1 + 2 = 3 for
        // the neighbour below.
        characterEntity->OnDead.Add(this, [this](CharacterEntity&, GameEntity*) {
            for (CharacterEntity* foe : EntityManager::Instance()->EnemyCharacters())
                foe->speed.rawModifier += speed;
        });
    }
};
// Registers the type under its name, without which a template could not ask for a Spur.
COMPONENT(Spur)

TEST_F(Units, HaveAsManyBehavioursAsTheirTemplateNames) {
    auto form = Template::FromText(R"({ "components": [
        { "type": "EffectSpawnerEntity", "onDieAoEData": { "size": 1, "damage": 30, "maxTarget": 9 } },
        { "type": "Spur", "characterEntity": ".", "speed": 2 }
    ] })",
                                   "both");
    // The template names an EffectSpawnerEntity, which is found here as the CharacterEntity that
    // it derives from.
    auto& both = *form->Instantiate()->Get<CharacterEntity>();
    both.SetData(foe);
    both.Initialize(Path({N, N, N, N}), 2, nullptr, 0);
    manager.AddEntity(both);
    CharacterEntity& neighbour = Add(foe, 2);
    // One death has to set off both behaviours, the burst that takes 30 and the spur that speeds
    // up the rest.
    both.Dead(nullptr, false);
    EXPECT_EQ(neighbour.hp, 70);
    EXPECT_EQ(neighbour.Speed(), 3);
}

TEST_F(Units, LeaveMinesAloneDuringAPause) {
    BulletEntity& bullet = Fire(nullptr);
    // Changed after the bullet was made, which works because the bullet refers to the shot; the
    // mine is given its data further down.
    shot.areaOfEffectData.size = 1;
    shot.areaOfEffectData.maxTarget = 2;
    CharacterEntity& walker = Add(foe, 2);
    manager.StartTheEntityUpdater();
    LandMineEntity& mine = *stage.Add<LandMineEntity>();
    mine.GetTransform().SetPosition(walker.GetTransform().Position());
    mine.SetData(bullet);
    manager.AddEntity(mine);
    // The foe already stands on the mine. While the updater is stopped the stage's time goes on,
    // yet the mine must neither go off nor count this second toward its delay.
    manager.StopTheEntityUpdater();
    stage.Run(1);
    EXPECT_EQ(walker.hp, 100);
    manager.StartTheEntityUpdater();
    // Now the delay runs, and the mine takes its 10 once.
    stage.Run(0.3f);
    EXPECT_EQ(walker.hp, 90);
}

// -- a second life ---------------------------------------------------------------------

TEST_F(Units, BeginTheirSecondLifeAsNew) {
    Assets::Put("foe", Template::FromText(R"({"components": [{"type": "CharacterEntity"}]})", "foe"));
    // A pool of one makes the second Acquire return the same unit if the purge has given it back,
    // which the comparison with the first pointer checks.
    PoolManager::CreatePool<CharacterEntity>(1, "foe", PoolOf("F01"), nullptr);
    Ref<CharacterEntity> unit;
    auto acquire = [&] {
        PoolManager::Acquire<CharacterEntity>(PoolOf("F01"), [&](CharacterEntity* made) { unit = made; });
        unit->SetData(foe);
        unit->Initialize(Path({N, N, N, N, N}), 4, nullptr, 0);
        manager.AddEntity(*unit);
    };
    acquire();
    CharacterEntity* first = unit;
    manager.StartTheEntityUpdater();
    // Leaves as many traces as possible: spawning, a pin of 9 seconds, a bullet under way and a
    // death. The purge then sends the unit back to the pool in this state.
    unit->SetSpawning(true);
    unit->TryToPinned(true, -50, 9);
    BulletEntity& bullet = Fire(unit);
    unit->ApplyDamage(500, &bullet, 1, false);
    manager.PurgeRoundEntities();

    acquire();
    EXPECT_EQ(unit.Get(), first);
    stage.Run(1);
    EXPECT_FALSE(unit->IsDead || unit->markForRemoval || unit->isPinned);
    EXPECT_TRUE(unit->IsTargetable);
    EXPECT_EQ(unit->hp, 100);
    // One second at speed 1 leads from -4 to -3. What is left of an old pin would show as a
    // shorter way.
    EXPECT_NEAR(unit->GetTransform().Position().z, -3, 0.1f);
}

TEST_F(Units, CopyTheStrengthOfTheirOriginalButNotItsWounds) {
    foe.shield = 50;
    CharacterEntity& original = *stage.Add<CharacterEntity>();
    original.SetData(foe);
    auto apply = [](const char* definition) {
        auto data = std::make_shared<GameEffectData>();
        ReadText(definition, *data);
        Services::GameEffectsService().AddEffect(std::make_shared<GameEffect>(nullptr, nullptr, data));
    };
    apply(R"("foes: hp+20%")");
    apply(R"("foes: hurt-30% @sec")");
    // Sets off the effect that hurts foes each second, so the original is wounded before the copy
    // is made. The copy has to begin with the raised maximum of 120 as its health.
    MessageRelay::Dispatch(GameplayEvent::EachSecondInWavePhase);
    CharacterEntity& copy = *stage.Add<CharacterEntity>();
    copy.CopyDataFrom(original);
    EXPECT_FLOAT_EQ(copy.hp, 120);
    EXPECT_FLOAT_EQ(copy.MaxHp(), 120);
    EXPECT_EQ(copy.shield, 50);
}

TEST_F(Units, ABulletForgetsItsLastFlight) {
    Assets::Put("bullet", Template::FromText(R"({"components": [{"type": "BulletEntity"}]})", "bullet"));
    PoolManager::CreatePool<BulletEntity>(1, "bullet", BulletPoolDataId::SimpleBullet, nullptr);
    int hits = 0;
    // The first turn checks a new bullet and then changes whatever it can; the second turn runs
    // the same checks on what the pool hands out after the purge.
    for (int i = 1; i <= 2; i++) {
        PoolManager::Acquire<BulletEntity>(BulletPoolDataId::SimpleBullet, [&](BulletEntity* bullet) {
            EXPECT_EQ(bullet->copyCount, 1);
            EXPECT_EQ(bullet->intensity, 1);
            EXPECT_TRUE(bullet->isAoeActive);
            EXPECT_FALSE(bullet->targetedEntity || bullet->isPinnedTrigger || bullet->parent);
            bullet->bulletData = &shot;
            bullet->speed = 100;
            CharacterEntity& target = Add(foe);
            bullet->targetedEntity = &target;
            bullet->SetParent(&target);
            bullet->isPinnedTrigger = true;
            bullet->copyCount = bullet->intensity = 5;
            // Without its area the bullet still reports a hit but does no damage, so the target
            // keeps its 100.
            bullet->DisableAoe();
            bullet->OnHitEvent.Add([&](auto&) { hits++; });
            manager.AddEntity(*bullet);
            // At speed 100 one update of a second is plenty to reach the target.
            bullet->EntityUpdate(1);
            // A handler left over from the first turn would be called as well and bring the count
            // to 3 in the second.
            EXPECT_EQ(hits, i);
            EXPECT_EQ(target.hp, 100);
            manager.PurgeRoundEntities();
        });
    }
}

TEST_F(Units, AnAreaIsSavedWithWhatEffectsHaveMadeOfIt) {
    AreaOfEffect& area = *stage.Add<AreaOfEffect>();
    area.SetData(shot.areaOfEffectData);
    area.damage.pctModifier = 50;
    AreaOfEffectSavedData saved = area.GenerateSavedData();
    AreaOfEffect& restored = *stage.Add<AreaOfEffect>();
    restored.RestoreSavedData(saved);
    // The save keeps the modifier along with the base: 10 raised by 50% is 15.
    EXPECT_EQ(restored.damage.Value(), 15);

    // When a save lacks the value with its modifiers, the plain number has to be used in its
    // place.
    saved.SizeValue.reset();
    saved.Size = 2;
    restored.RestoreSavedData(saved);
    EXPECT_EQ(restored.size.Value(), 2);
}

// -- templates -------------------------------------------------------------------------

TEST(UnitTemplates, AreWithoutMistakes) {
    Stage stage;
    std::filesystem::path root = Folders::Content() / "templates";
    for (const char* folder : {"characters", "shots", "effects", "weapons"}) {
        for (auto& file : WrittenFiles(root / folder)) {
            // Templates are loaded by folder and name without the ending. Check returns a list of
            // what is wrong, and comparing it with an empty one prints the mistakes along with the
            // path.
            std::string path = (folder / file.stem()).string();
            EXPECT_EQ(Template::Load(path)->Check(), std::vector<std::string>()) << path;
        }
    }
}

}  // namespace
}  // namespace keepfront
