#include "engine/core/Json.h"
#include "game/data/GameEffectData.h"
#include "game/rules/GameEffectValue.h"
#include "tests/Stage.h"

namespace keepfront {

TEST(GameEffectValue, AddsBeforeItMultiplies) {
    struct Case {
        float base, raw, percent, low, high, value;
        int32_t whole;
    };
    constexpr float most = GameEffectValue::MAX_FLOAT_VALUE;
    const Case cases[] = {
        {100, 20, 50, -most, most, 180, 180},
        {100, -300, 0, 5, most, 5, 5},
        {100, 0, 0, -most, 80, 80, 80},
        {-2.75f, 0, 0, -most, most, -2.75f, -2},
        {3e9f, 0, 0, -most, most, most, std::numeric_limits<int32_t>::max()},
        {0, 0, 30, -most, most, 0, 0},
    };
    for (const Case& one : cases) {
        GameEffectValue value(one.base);
        value.rawModifier = one.raw;
        value.pctModifier = one.percent;
        value.minimumCap = one.low;
        value.maximumCap = one.high;
        EXPECT_EQ(value.Value(), one.value);
        EXPECT_EQ(value.IntValue(), one.whole);
    }
}

TEST(GameEffectData, IsReadAsDesignersWriteIt) {
    GameEffectData effect;
    ReadText(R"({"name": "Nests", "gameEffectType": "ExternalGameEffect", "gameEffectTarget": "AllBuildings",
                 "gameEffectTargetByLabels": ["vehicle"], "gameplayEventTarget": "OnCharacterKilled",
                 "scaleEffects": [{"scaleType": "ByWave", "offset": -4, "validScaleRange": [1, 1],
                                   "invalidScaleRangeType": "Zero"}],
                 "externalGameEffects": [{"name": "Faster", "gameEffectType": "RateOfFire",
                                          "mathEffects": [{"value": 12}]}]})",
             effect);
    EXPECT_EQ(effect.gameEffectTargetByLabels, std::vector{EntityLabel::vehicle});
    EXPECT_EQ(effect.gameplayEventTarget, GameplayEvent::OnCharacterKilled);
    EXPECT_EQ(effect.ScaleEffect()->GetValidScaleValue(5), 1);
    EXPECT_EQ(effect.ScaleEffect()->GetValidScaleValue(6), 0);
    EXPECT_EQ(effect.externalGameEffects.at(0)->MathEffect()->value, 12);

    // Saves and content name these by number and by word.
    EXPECT_EQ(static_cast<int>(GameEffectType::SetForcedDoctrines), 77);
    EXPECT_EQ(static_cast<int>(GameplayEvent::EnterZonePlacement), 30);
    EXPECT_EQ(static_cast<int>(GameplayMobileEvent::OnResume), 27);
    EXPECT_EQ(static_cast<int>(FtueEvent::OnBuildingConfirmationBlockState), 29);
}

TEST(ScaleEffectData, ReplacesCountsOutsideItsRange) {
    struct Case {
        InvalidScaleRangeType type;
        int32_t under, over;
    };
    using enum InvalidScaleRangeType;
    for (const Case& one : {Case{ZeroOrMax, 0, 5},
                            {MinOrMax, 2, 5},
                            {MinOrZero, 2, 0},
                            {Max, 5, 5},
                            {Min, 2, 2},
                            {Zero, 0, 0}}) {
        ScaleEffectData scale{.offset = 1, .validScaleRange = {2, 5}, .invalidScaleRangeType = one.type};
        EXPECT_EQ(scale.GetValidScaleValue(0), one.under) << NameOf(one.type);
        EXPECT_EQ(scale.GetValidScaleValue(4), 5) << NameOf(one.type);
        EXPECT_EQ(scale.GetValidScaleValue(5), one.over) << NameOf(one.type);
    }
}

}  // namespace keepfront
