/*
 * Checks that what players read about effects agrees with what the effects do. Effects turns lines
 * of notation into a list, EffectTexts makes names and sentences of it, and the tests compare
 * these with the wording expected. Further tests go through the descriptions of skills and
 * buildings in each language, replace RunningGame's functions to see numbers follow the current
 * run, and try the word forms that go with numbers.
 */
#include "game/data/effects/EffectTexts.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/ShotFigures.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/RunningGame.h"
#include "tests/Stage.h"

#include <gmock/gmock.h>

namespace keepfront {

// Reads one effect from each line, in the order given, since the sentences follow that order.
static GameEffectList Effects(const std::vector<std::string>& lines) {
    GameEffectList effects;
    ReadText(WriteText(lines), effects);
    return effects;
}

TEST(EffectTexts, SayWhatEffectsDoWithTheirTrueNumbers) {
    Stage stage;
    struct {
        std::vector<std::string> effects;
        std::string name, sentences;
    } cases[] = {
        {{"dmg+20%"}, "Damage +20%", "Deals 20% more damage."},
        {{"range+0.5"}, "Range +0.5", "Reaches 0.5 tiles farther."},
        {{"hits+2", "area+1"},
         "Foes hit +2, Area +1",
         "Hurts 2 more foes with each shot. Hits an area 1 tile wider."},
        {{"weapon(Quad_Barrage_LMG)"}, "Quad Barrage Gun", "{rate} small shots a second."},
        // From ×3 to ×4.5, and from half to all.
        {{"vsShieldAS+150"}, "Against shields +50%", "Hurts shields 50% more."},
        {{"vsAir+50"}, "Against aircraft +100%", "Hurts aircraft 100% more."},
        {{"AA"}, "Anti-air", "Hurts aircraft 2.5 times as much."},
        {{"F2V_Tank: speed+20%"}, "Tank: Speed +20%", "Tanks move 20% faster."},
        {{"beside(rate+5%)"}, "Neighbours: Fire rate +5%", "Neighbours fire 5% faster."},
        // Several who do the same, and one who does several things, share a sentence.
        {{"CB05: dmg+15%", "CB13: dmg+15%"}, "", "Blowtorches and Scatterguns deal 15% more damage."},
        {{"all: dmg+30%", "all: dmg-20%"},
         "",
         "Towers and troops deal 30% more damage and deal 20% less damage."},
        {{"all: dmg+4% per beside"}, "", "Towers deal 4% more damage for each neighbour."},
        {{"tech+1 @RoundBegin/3"}, "Tech +1 every 3 rounds", "You get 1 Tech every 3 rounds."},
    };
    for (auto& [lines, name, sentences] : cases) {
        const GameEffectList effects = Effects(lines);
        EXPECT_TRUE(EffectTexts::CanTell(effects)) << lines[0];
        auto plain = [](std::string text) {  // without tags, and with plain spaces
            for (size_t at; (at = text.find('<')) != text.npos;) text.erase(at, text.find('>', at) + 1 - at);
            // A no-break space takes two bytes in UTF-8, hence the 2.
            for (size_t at; (at = text.find("\u00A0")) != text.npos;) text.replace(at, 2, " ");
            return text;
        };
        // The {rate} in the weapon's sentence is expected to remain, as Sentences does not fill it
        // in. ShotFigures does that for the descriptions in the next test.
        EXPECT_EQ(plain(EffectTexts::Sentences(effects)), sentences);
        // A case with an empty name does not check the name: both sides are then empty.
        EXPECT_EQ(name.empty() ? "" : plain(EffectTexts::Name(effects)), name);
    }
    // One effect that cannot be told spoils the whole list, even beside a plain damage bonus.
    EXPECT_FALSE(EffectTexts::CanTell(Effects({"dmg+5%", "send(F2V_Tank, 1) @WaveBegin after(5)"})));
}

// Whatever a translator has left out, or misspelt within braces, would be read by the player.
TEST(EffectTexts, AreWholeInEveryLanguage) {
    Stage stage;
    std::vector<std::string> keys;
    for (const SkillData* skill : Database::All<SkillData>())
        keys.push_back(skill->skillDescriptionLocString.key);
    for (const BuildingData* building : Database::All<BuildingData>()) {
        keys.push_back(building->buildingDescriptionLocString.key);
        for (const BuildingUpgradeLevelData& level : building->upgrades) {
            for (auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
                if (option)
                    keys.insert(keys.end(), {option->titleLocString.key, option->descriptionLocString.key});
            }
        }
    }
    for (const std::string& language : Texts::Languages()) {
        // Find answers in the current language, so this has to come first.
        Texts::SetLanguage(language);
        for (const std::string& key : keys) {
            const std::string text = ShotFigures().In(Texts::Find(key));
            // Only an entry without a key may have no text.
            EXPECT_TRUE(key.empty() || !text.empty()) << language << ": " << key;
            // Traces of something unfinished: braces of a placeholder nobody filled, two spaces
            // around a piece that came out empty, or parts of a key shown instead of its text.
            for (const char* left : {"{", "[", "|", "  ", "Effects.", ".plural"})
                EXPECT_EQ(text.find(left), text.npos) << language << ": " << key << ": " << text;
        }
    }
}

TEST(EffectTexts, TellTheIncomeOfThisRun) {
    Stage stage;
    // A reference, because MakeAgain rewrites this very string, while before is a copy that keeps
    // the first wording. With three battlefronts 25 × (1 + 3 × 0.25) = 43.75, told as 44.
    const std::string& told = SkillData::ResourceLoad("D3_11").skillDescriptionLocString.Text();
    const std::string before = told;
    int32_t battlefronts = 3;
    RunningGame::Get().distinctPaths = [&] { return battlefronts; };
    Texts::MakeAgain();
    EXPECT_THAT(before, testing::HasSubstr("25 "));
    EXPECT_THAT(told, testing::HasSubstr("44 "));  // a quarter more for each
    battlefronts = 0;
    Texts::MakeAgain();
    EXPECT_EQ(told, before);
}

// A share of all its health may be much more of what is left.
TEST(EffectTexts, TellWhatTheHeadquartersLosesNow) {
    Stage stage;
    const GameEffectList effects = Effects({"HQ: hp-20%"});
    EXPECT_THAT(EffectTexts::Sentences(effects), testing::StartsWith("The HQ has 20"));
    // Once the health is known, the share becomes an amount: 20 % of 1700 is 340. Until then the
    // sentence gives the percentage.
    RunningGame::Get().hqHealth = [] { return 1700.0f; };
    EXPECT_EQ(EffectTexts::Sentences(effects), "The HQ has 340 less health.");

    // 30 % of a blow come through from the start, and never less than 10 %.
    const GameEffectList armor = Effects({"HQ: arm+3"});
    // What comes through is 100 minus the armor, but 30 at most. At 80 it falls from 20 to 17,
    // which is 15 % less. At 89 the floor stops it at 10, and 11 to 10 is 9 %. At 90 the floor is
    // already reached, and the figure told is that of a fall from 13 to 10, 23 %.
    for (auto [before, less] : {std::pair{0.0f, "10%"}, {70, "10%"}, {80, "15%"}, {89, "9%"}, {90, "23%"}}) {
        RunningGame::Get().hqArmorWithout = [=, armor = before](auto&) { return armor; };
        EXPECT_THAT(EffectTexts::Sentences(armor), testing::HasSubstr(std::string(" loses ") + less))
            << before;
    }
}

TEST(Texts, TakeTheFormThatGoesWithANumber) {
    Stage stage;
    // The forms are chosen by the rules of each language: 0.5 takes the singular in French but not
    // in English, 21 takes it in Russian but not in Polish, and Korean has a single form.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"en", "{0} {0:tile|tiles}", "1 tile, 2 tiles, 0.5 tiles, 5 tiles, 21 tiles, 20% tiles"},
        {"fr", "{0} {0:case|cases}", "1 case, 2 cases, 0.5 case, 5 cases, 21 cases, 20% cases"},
        {"pl", "{0} {0:pole|pola|pól}", "1 pole, 2 pola, 0.5 pola, 5 pól, 21 pól, 20% pól"},
        {"RUP", "{0} {0:клетка|клетки|клеток}",
         "1 клетка, 2 клетки, 0.5 клетки, 5 клеток, 21 клетка, 20% клеток"},
        {"ko", "{0}칸", "1칸, 2칸, 0.5칸, 5칸, 21칸, 20%칸"},
    };
    for (auto [language, text, wanted] : cases) {
        Texts::SetLanguage(language);
        std::string all;
        // Numbers are passed as text, so the form has to be found from the characters, also with a
        // decimal point or a percent sign.
        for (const char* number : {"1", "2", "0.5", "5", "21", "20%"})
            all += (all.empty() ? "" : ", ") + Formatted(text, {number});
        EXPECT_EQ(all, wanted);
    }
}

}  // namespace keepfront
