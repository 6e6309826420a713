/*
 * Sets up two small languages and a font rule in the folder of a Stage, then checks which text a
 * key yields and how a label follows when the language changes. SetUp writes the files and
 * registers the data that points to them, so it has to run before Localization::Initialize. A
 * separate test cuts sheets of comma-separated text into rows.
 */
#include "dormant/data/ManagedDataHandler.h"
#include "dormant/localization/LocalizationParser.h"
#include "dormant/localization/LocalizedText.h"
#include "engine/core/Files.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

// The current way of control is 7 and the default is 2. Entries with inputType 2 are found as the
// default, while "press", listed among the alternating keys, is found with 7.
struct Mouse : IInputMapper {
    int32_t CurrentValue() const override { return 7; }
    int32_t DefaultValue() const override { return 2; }
};

struct Localized : testing::Test {
    Stage stage;

    // Two languages in a folder of their own.
    void SetUp() override {
        std::filesystem::create_directories(stage.folder / "languages");
        // The first entry of a key counts, so "never" must not show up.
        WriteFile(stage.folder / "languages/en.json",
                  R"({"isAvailable": true, "language": "English", "strings": [
            {"locID": "greeting", "stringValue": "Good {time}, {who}!", "inputType": 2},
            {"locID": "greeting", "stringValue": "never", "inputType": 2},
            {"locID": "evening", "stringValue": "evening", "inputType": 2},
            {"locID": "press", "stringValue": "click", "inputType": 7}, {"locID": "odd", "stringValue": "odd"}]})");
        // German leaves out isAvailable: it is missing from the list of languages with values, yet
        // it can be chosen.
        WriteFile(stage.folder / "languages/de.json", R"({"language": "German", "strings": [
            {"locID": "greeting", "stringValue": "Guten {time}, {who}!", "inputType": 2},
            {"locID": "evening", "stringValue": "Abend", "inputType": 2}]})");
        WriteFile(stage.folder / "languages/fonts.json",
                  R"({"languageData": [{"language": "German", "fontReplacementRules": [
            {"originalFont": "body", "replacedFont": "note", "scaleFontSize": true, "fontSize": 0.5}]}]})");
        Folders::SetContent(stage.folder);
        auto data = std::make_unique<LocalizationData>();
        data->dataPath = "languages";
        data->fontReplacementPath = "fonts";
        data->keysWithAlternatingControlStyles = {"press"};
        data->inputMapper = std::make_shared<Mouse>();
        auto* registry =
            Assets::Put(ManagedDataHandler::RegistryPath, std::make_unique<ManagedDataResources>());
        registry->dataObjects = {Assets::Put("Data/localization", std::move(data))};
    }
};

TEST_F(Localized, TextsFollowTheLanguageWithTheirParametersAndTheirFont) {
    EXPECT_EQ(Localization::GetText("abc"), "<color=#FF00FF>[ABC]</color>") << "before anything is loaded";
    Localization::Initialize();
    EXPECT_EQ(Localization::GetText("press"), "click") << "as the player controls the game now";
    EXPECT_EQ(Localization::GetText("odd"), LanguageData::LOC_INVALID)
        << "written for another way of control";
    EXPECT_EQ(Localization::GetText("NONE"), LanguageData::NO_ID);
    EXPECT_EQ(Localization::GetAllLanguagesWithValues(), std::vector{Language::English});
    EXPECT_TRUE(Localization::LoadingLanguage());
    Localization::LoadCurrentLanguageFromServer();
    EXPECT_FALSE(Localization::LoadingLanguage()) << "it waits for no server";

    SceneObject* object = SceneObject::Create("text");
    auto* label = object->Add<Label>([](Label& one) { one.SetFontSize(40); });
    auto* text = object->Add<LocalizedText>();
    text->SetID("greeting", false);
    text->SetColorTagOnParameter("who", "FF0000");
    text->SetParameter("who", "you", false);
    // With true the value is itself a key, so "evening" turns into "Abend" in German, while "you"
    // is taken as it stands.
    text->SetParameter("time", "evening", true);
    EXPECT_EQ(label->Text(), "Good evening, <color=#FF0000>you</color>!");

    // German is chosen twice: 40 times 0.5 gives 20, and a rule applied to the size shown at that
    // moment would give 10 on the second round.
    for (int i = 0; i < 2; i++) {
        Localization::ChangeLanguage(Language::German);
        EXPECT_EQ(label->Text(), "Guten Abend, <color=#FF0000>you</color>!");
        EXPECT_EQ(label->FontSize(), 20) << "each time of the size that it had at first";
    }
    Localization::ChangeLanguage(Language::Polish);
    EXPECT_EQ(Localization::CurrentLanguage(), Language::German) << "there is no such language";
    Localization::ChangeLanguage(Language::English);
    EXPECT_EQ(label->FontSize(), 40);
}

TEST_F(Localized, TheChosenLanguageIsKept) {
    Localization::Initialize();
    EXPECT_EQ(Localization::CurrentLanguage(), Language::English);
    Localization::ChangeLanguage(Language::German);
    // SetUp puts the data in place again after the restart. It chooses no language, so German must
    // come from what was stored.
    stage.Restart();
    SetUp();
    Localization::Initialize();
    EXPECT_EQ(Localization::CurrentLanguage(), Language::German);
}

TEST(LocalizationParser, CutsSheetsIntoRows) {
    using Rows = std::vector<std::vector<std::string>>;
    // An empty text has no rows, but a line break at the end opens one more with a single empty
    // field. Quotes around a field let it hold commas and line breaks and are taken off; doubled
    // quotes inside stay doubled, and a lone quote is kept.
    const std::pair<std::string, Rows> cases[] = {
        {"", {}},
        {"a,b\r\nc", {{"a", "b"}, {"c"}}},
        {"a\r\n", {{"a"}, {""}}},
        {"\"a, b\",\"c\r\nd\"", {{"a, b", "c\r\nd"}}},
        {"\"say \"\"no\"\"\",e", {{"say \"\"no\"\"", "e"}}},
        {"\"", {{"\""}}},
    };
    for (auto& [text, expected] : cases) {
        Rows rows;
        LocalizationParser::ParseDownloadedString(text, "sheet", [&](auto&, int32_t line, auto fields) {
            // Rows are numbered from 0, without gaps.
            EXPECT_EQ(static_cast<size_t>(line), rows.size());
            rows.push_back(std::move(fields));
        });
        EXPECT_EQ(rows, expected) << text;
    }
}

}  // namespace
}  // namespace keepfront
