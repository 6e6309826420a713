/*
 * Checks the content files and the lookups built on them. The files as they stand must give no
 * mistakes, let the game start and have every translation; then one test plants mistakes in a copy
 * and compares the whole list of lines they give. What goes wrong on the way gathers in
 * stage.errors, and Folders::SetContent makes later reading use another folder.
 */
#include "engine/core/Files.h"
#include "engine/core/Texts.h"
#include "engine/platform/Window.h"
#include "engine/render/Texture.h"
#include "game/data/ContentCheck.h"
#include "game/data/Database.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/player/FactionData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"

#include <gmock/gmock.h>
#include <regex>

namespace keepfront {

// Joins the mistakes into one failure, so a single run shows them all instead of the first.
static void ExpectNone(const std::vector<std::string>& mistakes) {
    std::string all;
    for (const std::string& mistake : mistakes) all += mistake + "\n";
    if (!all.empty()) ADD_FAILURE() << all;
}

TEST(Content, HasNoMistakes) {
    Stage stage;
    ExpectNone(CheckContent());
}

// Some of it is read only there.
TEST(Content, LetsTheGameBegin) {
    Stage stage;
    Window::Open(WindowKind::Offscreen, {320, 180});
    Window::SetCovered(true);
    // An exception is added to the errors gathered so far, so that those are still reported along
    // with it.
    try {
        StartAfterLessons();
        FingerPlayer::WaitFor("TitleView");
        Window::SetCovered(false);
        stage.Frames(1);
    } catch (const std::exception& error) {
        stage.errors.push_back(error.what());
    }
    ExpectNone(stage.errors);
}

TEST(Content, IsToldInEveryLanguage) {
    Stage stage;
    ExpectNone(MissingTranslations());
}

TEST(Content, IsFoundById) {
    Stage stage;
    // Addresses are compared: both calls have to hand out the same object. What is not found
    // differs by type: a skill throws, also when only the case is wrong, and a faction is null.
    EXPECT_EQ(&BuildingData::ResourceLoadRegular("CB01"), &BuildingData::ResourceLoadHQ("CB01"));
    EXPECT_EQ(SkillData::ResourceLoad("D1_01").skillTitleLocString.Text(), "Dry Powder");
    EXPECT_THROW(SkillData::ResourceLoad("d1_01"), std::out_of_range);
    EXPECT_EQ(FactionData::ResourceLoad("Faction9"), nullptr);
    GlobalSettingsData& settings = GlobalSettingsData::Instance();
    settings.SetRunData(0);
    EXPECT_EQ(settings.runData->name, "Training");
    // A number without run data clears the pointer; the Training chosen before must not stay.
    settings.SetRunData(9);
    EXPECT_EQ(settings.runData, nullptr);
}

// What is never written has its default, as whoever only shows a foe relies on.
TEST(Content, CharactersCanBeMadeUpToBeShown) {
    Stage stage;
    auto shown = CharacterData::NewCharacterDataForUI("F01", {"Characters.F01.name"}, {}, {{"Mace"}});
    EXPECT_EQ(shown->characterNameLocString.Text(), "Crawler");
    EXPECT_EQ(shown->weaponSlots.at(0).weaponData, "Mace");
    // Not among the arguments, so this is the default.
    EXPECT_EQ(shown->unskippablePathMinimum, 6);

    shown->name = "Shown";
    CharacterData::DataValidation(*shown);
    // exchange takes the errors and leaves the list empty, so the second validation is judged on
    // its own. One effect, even an empty one, is enough to pass.
    EXPECT_EQ(std::exchange(stage.errors, {}), std::vector<std::string>{"DefaultUpgrade undefined in Shown"});
    shown->defaultUpgrade.effects.push_back(std::make_shared<GameEffectData>());
    CharacterData::DataValidation(*shown);
    EXPECT_THAT(stage.errors, testing::IsEmpty());
}

TEST(Content, LanguagesAreListedUntilSomebodyDecides) {
    Stage stage;
    GlobalSettingsData settings;
    settings.supportedLanguages = {{"en", true}};
    settings.PopulateLanguagesInLocalization();
    // The list starts with en alone. Equal counts mean that the other languages were added and en
    // was not entered twice.
    EXPECT_EQ(settings.supportedLanguages.size(), Texts::Languages().size());
    EXPECT_TRUE(settings.IsLanguageSupported("en"));
    EXPECT_FALSE(settings.IsLanguageSupported("ENP"));
}

TEST(Content, ALanguageThatAsksItselfForItsTextsHasNone) {
    Stage stage;
    std::filesystem::create_directories(stage.folder / "texts");
    // plain names the language itself, so following it would go round without end. All has to
    // return, with plain left among the texts.
    WriteFile(stage.folder / "texts/ITP.json", R"({"plain": "ITP"})");
    Folders::SetContent(stage.folder);
    EXPECT_EQ(Texts::All("ITP").count("plain"), 1u) << "as whoever checks the texts will tell";
}

// Seen from above, the first cell of a row is the last one toward the east.
TEST(BuildingData, DrawsItsFootprint) {
    // The drawing has a border of one cell, so 1 by 1 gives 3 by 3. Without tiles the whole
    // rectangle is filled. In the last case the fourth cell is false, and its gap shows at the
    // left of the second row, because rows are drawn from the far end.
    struct {
        int32_t width, height;
        std::vector<bool> tiles;
        std::string rows;
    } cases[] = {{1, 1, {}, "... .#. ..."},
                 {2, 1, {}, ".... .##. ...."},
                 {2, 2, {true, true, true, false}, ".... .##. ..#. ...."}};
    for (const auto& [width, height, tiles, rows] : cases) {
        BuildingData building;
        building.sizeWidth = width;
        building.sizeHeight = height;
        building.tilePositions = tiles;
        auto shape = building.GetBuildingShapeTexture();
        std::string drawn;
        for (int y = 0; y < shape->height; y++) {
            if (y > 0) drawn += ' ';
            for (int x = 0; x < shape->width; x++) drawn += shape->Pixels().At(x, y).r > 0 ? '#' : '.';
        }
        EXPECT_EQ(drawn, rows);
    }
}

// Changes one thing in a copy of the content: the first that looks like `old`.
static void Replace(const std::filesystem::path& file, const std::string& old, const std::string& with) {
    const std::string text = *ReadFile(file);
    const std::regex one(old);
    // old is a regular expression, and with may use $1. A pattern that is not found fails here by
    // name, where otherwise only a line would be lacking in the result. The assertion leaves this
    // function only; the test goes on.
    ASSERT_TRUE(std::regex_search(text, one)) << file << " lacks " << old;
    WriteFile(file, std::regex_replace(text, one, with, std::regex_constants::format_first_only));
}

TEST(Content, EachMistakeHasItsLine) {
    Stage stage;
    const std::filesystem::path copy = stage.folder / "content";
    std::filesystem::copy(Folders::Content(), copy, std::filesystem::copy_options::recursive);
    Replace(copy / "buildings/common.json", R"("weaponSlots": \[.*?\])", R"("weaponSlots": ["Eminus_M5"])");
    Replace(copy / "buildings/common.json", R"("cost": 21)", R"("cost": -21)");
    Replace(copy / "buildings/common.json", R"(,\s*\{[^{}]*\}\s*\]\s*\})", "]}");  // the last level
    Replace(copy / "blueprints.json", R"("cost": )", R"("cost": -)");
    Replace(copy / "characters/foes.json", R"("health": \d+)", R"("health": "lots")");
    // One change, two lines: F33 is no known id, and F03 is now missing. The double F1H01 below
    // does the same.
    Replace(copy / "characters/foes.json", "\"F03\":", "\"F33\":");
    Replace(copy / "skills/doctrines-1.json", "all: dmg", "all: dgm");
    Replace(copy / "skills/doctrines-2.json", R"("rarityIndex": 2, )", "");
    Replace(copy / "blueprints.json", R"(, "rarityIndex": \d)", "");
    Replace(copy / "skills/heroes.json", R"(HQ: send\(F2H03)", "send(F2H03");
    // Also two lines: the misspelt field is unknown, and the real one, not given, fails the check
    // for more than 0.
    Replace(copy / "weapons.json", "\"rateOfFire\"", "\"rateOfFier\"");
    Replace(copy / "weapons.json", R"("magazineSize": \d+)", R"("magazineSize": 0)");
    Replace(copy / "heroes.json", "\"F1H02\"", "\"F1H01\"");
    Replace(copy / "settings.json", "\"F1H03\", ", "");
    Replace(copy / "characters/foes.json", R"("speed": [0-9.]+)", R"("speed": 0)");
    Replace(copy / "sounds/families/interface.json", "\"layers\"", "\"layer\"");
    Replace(copy / "sounds/music/Music_Track01.json", "\"form\": \"", "\"form\": \"Z ");
    // The list still names Music_Track02, which has no recipe now, while nothing lists Another.
    std::filesystem::rename(copy / "sounds/music/Music_Track02.json", copy / "sounds/music/Another.json");
    // What an editor has open.
    for (const char* file :
         {"characters/.foes.json.swp", "characters/foes.json~", "characters/.#foes.json",
          "sounds/music/.DS_Store", "icons/wave.svg~", "texts/.#de.json", ".vscode/settings.json"}) {
        std::filesystem::create_directories((copy / file).parent_path());
        WriteFile(copy / file, "b0VIM");
    }
    Replace(copy / "texts/en.json", "\"hint\"", "\"hnit\"");
    Replace(copy / "texts/en.json", R"("D1_02": \{)", R"("D1_02": {"description": "Towers fire faster.", )");
    std::filesystem::remove(copy / "models/towers/CB01.json");
    WriteFile(copy / "icons/wave.svg", "<svg viewBox='0 0 8 8'><path d='M0 0Q4 8 8 0'/></svg>");
    // With the other languages gone, only the German file made here is compared with the English
    // one.
    for (const std::string& language : Texts::Languages()) {
        if (language != "en") std::filesystem::remove(copy / "texts" / (language + ".json"));
    }
    const std::filesystem::path german = copy / "texts/de.json";
    // Copied after the English file was changed, so the misspelt hint and the added description
    // are in both and count only against English.
    std::filesystem::copy_file(copy / "texts/en.json", german);
    Replace(german, "\"SendWave\"", "\"SendWaves\"");
    // $1 puts back what the group matched, so only {0} becomes {1}.
    Replace(german, R"(("WaveExterminated": .*)\{0\})", "$1{1}");
    Replace(german, "<sprite=eye>", "");
    Folders::SetContent(copy);

    // The order is free but the set is exact: a line too many fails as one too few does.
    EXPECT_THAT(
        CheckContent(),
        testing::UnorderedElementsAre(
            "buildings/common.json: CB01.weaponSlots[0]: there is no 'Eminus_M5'",
            "characters/foes.json: F01.health: expected a whole number in range, found \"lots\"",
            "characters/foes.json: F33: no such id", "characters: F03: missing",
            "skills/doctrines-1.json: D1_01.effects[0]: 'dgm' is none of the effects",
            "skills: D2_01.rarityIndex: crates offer it, so it has one from 1 to 3",
            "skills/heroes.json: F2H03S01.effects[0]: a skill is nobody itself: tell whom it reaches",
            "weapons.json: AssaultTeam_Launcher.rateOfFier: no such field",
            "weapons.json: AssaultTeam_Launcher: rateOfFire: expected more than 0",
            "weapons.json: AssaultTeam_Launcher: magazineSize: expected more than 0",
            "blueprints.json: BPCB01.rarityIndex: crates offer it, so it has one from 1 to 3",
            "blueprints.json: BPCB01: cost: expected 0 or more",
            "buildings/common.json: CB01: upgrades[0].cost: expected 0 or more",
            "buildings/common.json: CB01: upgrades: expected 3 levels, found 2",
            "icons/wave.svg: 'Q' can't be drawn, only M, L, H, V and Z", "heroes.json: F1H01: written twice",
            "heroes: F1H02: missing", "texts/en.json: Characters.F01.hint: missing",
            "texts/en.json: Skills.D1_01.description: missing",
            "texts/en.json: Skills.D1_02.description: its effects say it themselves",
            "characters/foes.json: F01: speed: expected more than 0",
            "settings.json: heroesOrder: F1H03 is missing",
            "sounds: UI_Hover1: [json.exception.out_of_range.403] key 'layers' not found",
            "sounds: Music_Track01: section Z has no chords",
            "sounds/AudioResources.json: Music_Track02: there is no recipe",
            "sounds/AudioResources.json: Another: no context lists it", "models: CB01.json: missing",
            "texts/de.json: UI.SendWaves: there is no such English text",
            "texts/de.json: UI.WaveExterminated: its {0}, <sprite> or <style> are not those of the English "
            "text",
            "texts/de.json: UI.WavesText: its {0}, <sprite> or <style> are not those of the English text"));
    // The renamed SendWave shows twice: above as a German key without English text, here as an
    // English one without German.
    EXPECT_THAT(MissingTranslations(), testing::ElementsAre("texts: UI.SendWave: missing in de"));
}

}  // namespace keepfront
