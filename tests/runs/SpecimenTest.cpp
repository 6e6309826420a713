/*
 * Checks that a Specimen shows the same figures as the building that is really built from the same
 * data, and that making one leaves the rest of the game as it was. The fixture first owns the
 * skills that do nothing but change numbers of all buildings, then listens to the gameplay
 * messages. Both tests take a fingerprint of the world with Traces, make specimens, and expect the
 * same fingerprint once these are gone.
 */
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "game/data/effects/EffectTexts.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/ids/AllyCharactersType.h"
#include "game/data/ids/TowersType.h"
#include "game/data/signals/GameplayUnlockEvent.h"
#include "game/entities/Specimen.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "tests/runs/RichBoard.h"

namespace keepfront {
namespace {

struct SpecimenTest : RichBoard, IMessageObserver {
    int heard = 0;

    // Whatever changes numbers of buildings, wherever they stand.
    SpecimenTest() : RichBoard("F3H05") {
        auto isMeant = [](auto& one) {
            return one->gameEffectTarget == GameEffectTarget::AllBuildings && one->IsMathEffect() &&
                   !IsOfPlace(*one);
        };
        int owned = 0;
        for (const SkillData* one : Database::All<SkillData>()) {
            // all_of is true for an empty list, so skills without effects have to be turned away
            // first.
            if (one->effects.empty() || !std::ranges::all_of(one->effects, isMeant)) continue;
            Own(one->name);
            owned++;
        }
        // If the filter matched next to nothing, the comparisons below would pass without having
        // tested an effect.
        EXPECT_GT(owned, 100);
        MessageRelay::Register<GameplayEvent>(this);
        MessageRelay::Register<GameplayUnlockEvent>(this);
    }
    // The relay was given this object twice, so both registrations must end before it does.
    ~SpecimenTest() override { MessageRelay::UnregisterFromAll(this); }
    void HandleMessage(const Message&, const std::vector<Boxed>&) override { heard++; }

    static std::vector<float> Figures(const BuildingEntity& one) {
        std::vector<float> figures{one.MaxHp(), one.armor};
        // A building without weapons yields two figures instead of fourteen. Pointwise also
        // compares lengths, so a weapon on one side only is noticed.
        if (one.weaponSlots.empty()) return figures;
        const Weapon& weapon = *one.weaponSlots.front()->weapon;
        const BulletEntity& bullet = *weapon.dummyBullet;
        const AreaOfEffect& area = *bullet.dummyAoe;
        const RangeFloat range = weapon.GetRangeWithoutElevationBonus();
        for (float figure :
             {range.Min(), range.Max(), weapon.rateOfFire.Value(), weapon.reloadTime.Value(),
              weapon.magazineSize.Value(), float(weapon.maxExitPoint), bullet.antiShieldModifier,
              bullet.pinnedSpeedModifier, bullet.antiAircraftModifier, area.damage.Value(), area.Radius(),
              float(area.maxTarget)})
            figures.push_back(figure);
        return figures;
    }

    std::string Traces() {
        std::string all = fmt::format("{} objects, {} routines, {} messages, seeds {}", World::ObjectCount(),
                                      Routines::Count(), heard, Random::Cosmetic().State());
        // With the seeds in the text, even a single random number drawn by a specimen shows as a
        // difference.
        for (auto& [_, state] : RandomService::CurrentSeeds()) all += fmt::format(" {}", state);
        for (auto& effect : Services::GameEffectsService().AllEffects())
            all += fmt::format("\n{} {}", effect->data->name, effect->IsApplied);
        return all;
    }
};

TEST_F(SpecimenTest, FeelsWhatANewBuildingFeels) {
    for (const std::string& id : TowersType::Keys) {
        const BuildingData& kind = BuildingData::ResourceLoadRegular(id);
        std::vector<float> foretold;
        // Taken anew for each tower, since really building the one before may have changed counts
        // and seeds.
        const std::string before = Traces();
        {
            // The block ends the specimen before the traces are compared; foretold lives outside
            // it for the later comparison.
            Specimen specimen;
            foretold = Figures(specimen.Make(kind));
        }
        EXPECT_EQ(Traces(), before) << id;
        BuildingEntity& built = Build(id);
        EXPECT_THAT(Figures(built), testing::Pointwise(testing::FloatNear(0.001f), foretold)) << id;
        manager.RemoveAndDestroy(built);
        stage.Frames(2);
    }
}

TEST_F(SpecimenTest, LeavesNoTraceWhoeverItIs) {
    const std::string before = Traces();
    for (auto* keys : {&EnemyCharactersType::Keys, &AllyCharactersType::Keys}) {
        for (const std::string& id : *keys) Specimen().Make(CharacterData::ResourceLoadEnemy(id));
    }
    for (const BuildingData* kind : Database::All<BuildingData>()) Specimen().Make(*kind);
    EXPECT_EQ(Traces(), before);
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

}  // namespace
}  // namespace keepfront
