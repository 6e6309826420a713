/*
 * Checks the one-line notation in which game effects are written. Sound lines must fill the right
 * fields of GameEffectData, and faulty ones must raise a JsonError that names the mistake. Both
 * tests go through Effect, which reads a line the way data is read.
 */
#include "game/data/effects/GameEffectData.h"
#include "tests/Stage.h"

#include <gmock/gmock.h>

namespace keepfront {

// WriteText first puts the line into the serialised form that ReadText takes. A mistake in the
// notation leaves this function as an exception.
static GameEffectData Effect(const std::string& text) {
    GameEffectData effect;
    ReadText(WriteText(text), effect);
    return effect;
}

TEST(EffectNotation, SaysWhoWhatAndHowOften) {
    Stage stage;
    GameEffectData effect = Effect("CB01: rate+15% per beside(CB10)");
    EXPECT_EQ(effect.gameEffectType, GameEffectType::RateOfFire);
    // A tower's id before the colon does not become a target of its own: the target is all
    // buildings, narrowed by an include filter.
    EXPECT_EQ(effect.gameEffectTarget, GameEffectTarget::AllBuildings);
    EXPECT_EQ(effect.includeFilters.at(0).towersType, "CB01");
    EXPECT_EQ(effect.MathEffect()->modificationType, ModificationType::percentage);
    EXPECT_EQ(effect.MathEffect()->value, 15);
    EXPECT_EQ(effect.ScaleEffect()->scaleType, ScaleType::ByBuildingEntity);
    EXPECT_EQ(effect.ScaleEffect()->includeFilters.at(0).towersType, "CB10");

    effect = Effect("supply-8 @RoundBegin/3");
    // With no target named, supply goes to the player. The sign belongs to the value, and without
    // a percent sign the change is raw.
    EXPECT_EQ(effect.gameEffectTarget, GameEffectTarget::Player);
    EXPECT_EQ(effect.gameplayEventTarget, GameplayEvent::RoundBegin);
    EXPECT_EQ(effect.eventCountTrigger, 3);
    EXPECT_EQ(effect.MathEffect()->modificationType, ModificationType::raw);
    EXPECT_EQ(effect.MathEffect()->value, -8);

    effect = Effect("send(F2V_Tank, 2) @WaveBegin after(5)");
    EXPECT_EQ(effect.CharacterEffect()->characterType, "F2V_Tank");
    EXPECT_EQ(effect.CharacterEffect()->population, 2);
    EXPECT_EQ(effect.customDelayInSeconds, 5);

    // What goes to others is an effect itself.
    effect = Effect("beside(HQ: heal+3% @WaveEnd)");
    EXPECT_EQ(effect.externalGameEffects.at(0)->gameEffectTarget, GameEffectTarget::HQ);
    EXPECT_EQ(effect.externalGameEffects.at(0)->gameplayEventTarget, GameplayEvent::WaveEnd);
}

TEST(EffectNotation, NamesWhatItDoesNotKnow) {
    Stage stage;
    const std::pair<const char*, const char*> cases[] = {
        {"dmgg+5%", "'dmgg' is none of the effects"},
        {"CB99: dmg+5%", "there is no 'CB99'"},
        {"dmg+5% per cat", "'per cat' is none of the conditions"},
        {"heal+5% @Teatime", "'Teatime' is no known name"},
        {"weapon(Spoon)", "there is no 'Spoon'"},
        {"weapon(Mace, Mace)", "'weapon()' takes 1 argument"},
        {"send(F2V_Tank)", "'send()' takes 2 arguments"},
        {"", "expected an effect such as"},
        {"all: slow", "'slow' wants a number"},
        {"rewards(Tech)", "'rewards()' wants a number"},
    };
    // Reaching ADD_FAILURE means that the line was accepted. An exception of another type is not
    // caught here and fails the test as well.
    for (auto& [text, mistake] : cases) {
        try {
            Effect(text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(mistake));
        }
    }
}

}  // namespace keepfront
