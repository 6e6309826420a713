/*
 * Changes the game's settings through the page a player uses, restarts the game and checks that
 * the choices are back, both on the page and in what they govern, such as the window, the quality
 * and the camera. OpenSettings has to come first, and again after a restart if the page is needed.
 * Turn changes the page, Choose, Slide and Switch work a row, and Chosen, Level and IsOn read it.
 * Further tests cover languages, values that the game doesn't know and the Escape key.
 */
#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Texts.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "engine/ui/Controls.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/meta/SettingsDataService.h"
#include "presentation/camera/CameraMovement.h"
#include "presentation/effects/VisualEffectPool.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// A test can write straight into what this gives and then has to call Save.
static SettingsSaveData& Saved() { return Services::SettingsDataService().SettingsSaveData(); }

static void OpenSettings() {
    StartAfterLessons();
    Player::WaitFor("TitleView");
    Player::Wait(1);
    Player::Press("Rest/Settings");
    Player::WaitFor("SettingsView");
    Player::Wait(0.5f);
}
static void Turn(const char* page) { Player::Press(std::string("Tabs/") + page); }
static void Choose(const std::string& row, const char* option) {
    Player::Press(row + "/Choice");
    Player::Wait(0.3f);
    Player::Press(option);
    Player::Wait(0.7f);  // until he sees what lay under the list
}
// Sets the control itself, without a finger, so the value is exact.
static void Slide(const std::string& row, float value) {
    Player::Find(row + "/Slider")->Get<Slider>()->SetValue(value);
}
static void Switch(const std::string& row) { Player::Press(row); }  // wherever it is touched

static std::string Chosen(const std::string& row) {
    return Player::Find(row + "/Choice")->Get<Dropdown>()->captionText->Text();
}
static float Level(const std::string& row) { return Player::Find(row + "/Slider")->Get<Slider>()->Value(); }
static bool IsOn(const std::string& row) { return Player::Find(row + "/Switch")->Get<Toggle>()->IsOn(); }

TEST(SettingsRun, EverySettingIsAsItWasLeft) {
    Stage stage;
    OpenSettings();
    Switch("Detailed");
    // Where the effects were already off at the start there is nothing to choose. Either way they
    // must be off after the restart.
    if (VisualEffectPool::VFXWasEnabledOnBoot()) Choose("Effects", "Simple");
    Slide("PanSpeed", 80);
    Slide("ZoomSpeed", 400);
    Switch("AskToSell");
    Switch("Pages/General/Achievements");
    Turn("Sound");
    Slide("Sounds", 0.25f);
    Slide("Music", 0.5f);
    Switch("MuteMusic");
    Turn("Graphics");
    Choose("ScreenMode", "Full screen");
    Choose("Resolution", "1920 × 1080, 60 Hz");
    Choose("Quality", "Ultra");
    Switch("VSync");
    Player::Press("SettingsView/Window/Close");
    Player::Wait(2);

    stage.Restart();
    OpenSettings();
    EXPECT_FALSE(IsOn("Detailed"));
    EXPECT_EQ(Texts::Find("Buildings.CB01.description"),
              "Two barrels that fire at each foe in reach in turn.");
    EXPECT_FALSE(VisualEffectPool::IsVFXEnabled());
    EXPECT_EQ(Quality::Level(), QualityLevel::Ultra);
    EXPECT_EQ(Window::Current().Mode(), ScreenMode::ExclusiveFullScreen);
    EXPECT_EQ(Window::Current().Size(), glm::ivec2(1920, 1080));
    EXPECT_TRUE(Window::Current().VSync());
    // One number is checked twice, here in the camera that uses it and below on the slider that
    // shows it.
    EXPECT_EQ(World::Find<CameraMovement>()->zoomSpeed, 400);
    EXPECT_EQ(Level("PanSpeed"), 80);
    EXPECT_EQ(Level("ZoomSpeed"), 400);
    EXPECT_FALSE(IsOn("AskToSell"));
    EXPECT_FALSE(IsOn("Pages/General/Achievements"));
    Turn("Sound");
    EXPECT_EQ(Level("Sounds"), 0.25f);
    EXPECT_EQ(Level("Music"), 0.5f);
    EXPECT_TRUE(IsOn("MuteMusic"));
    // Muting shuts the slider but leaves its value at 0.5, as checked above.
    EXPECT_FALSE(Player::CanPress("Music/Slider"));
    Turn("Graphics");
    EXPECT_EQ(Chosen("Resolution"), "1920 × 1080, 60 Hz");
    EXPECT_EQ(Chosen("Quality"), "Ultra");

    // The system takes its time to make the window small again.
    Choose("ScreenMode", "Window");
    // The big size must still be there at this moment, or the test would not show that it is kept
    // from being saved as the window's. After the restart the window has to be 1280 × 720.
    ASSERT_EQ(Window::Current().Size(), glm::ivec2(1920, 1080));
    Player::Wait(2);
    EXPECT_EQ(stage.errors, std::vector<std::string>());
    stage.Restart();
    OpenSettings();
    EXPECT_EQ(Window::Current().Mode(), ScreenMode::Windowed);
    EXPECT_EQ(Window::Current().Size(), glm::ivec2(1280, 720));

    // A size chosen for the window comes back, whatever the screen had meanwhile.
    Turn("Graphics");
    // Two sizes are remembered apart. The window gets 1920 × 1080 and full screen 1280 × 720, and
    // each mode must bring back its own, the window also after a restart.
    Choose("Resolution", "1920 × 1080, 60 Hz");
    Choose("ScreenMode", "Full screen");
    Choose("Resolution", "1280 × 720, 60 Hz");
    Choose("ScreenMode", "Window");
    Player::Wait(2);
    stage.Restart();
    OpenSettings();
    EXPECT_EQ(Window::Current().Size(), glm::ivec2(1920, 1080));

    // So does the one chosen for full screen.
    Turn("Graphics");
    Choose("ScreenMode", "Full screen");
    EXPECT_EQ(Window::Current().Size(), glm::ivec2(1280, 720));
}

TEST(SettingsRun, LookingRoundChangesNothing) {
    Stage stage;
    OpenSettings();
    // Written out as text, because the data itself is shared and would later be compared with
    // itself.
    const std::string before = WriteText(Saved());
    QualityLevel level = Quality::Level();
    for (const char* page : {"Sound", "Graphics", "About", "General"}) Turn(page);
    EXPECT_EQ(WriteText(Saved()), before);
    EXPECT_EQ(Quality::Level(), level);
    EXPECT_EQ(Window::Current().Mode(), ScreenMode::Windowed);

    // What a file from elsewhere says, and this game doesn't have.
    Saved().QualityIndex = 7;
    Saved().screenMode = 9;
    Saved().resolutionIndex = -3;
    Saved().IsWindowChosen = true;
    Saved().SelectedLocaleCode = "xx";
    Services::SettingsDataService().Save();
    Player::Wait(2);
    stage.Restart();
    OpenSettings();
    // The game must start all the same: the unknown code xx ends as English and the quality 7 as
    // Low.
    EXPECT_EQ(Chosen("Pages/General/Language"), "English");
    Turn("Graphics");
    EXPECT_EQ(Chosen("Quality"), "Low");
}

TEST(SettingsRun, TheGameSpeaksTheChosenLanguageFromThenOn) {
    Stage stage;
    OpenSettings();
    EXPECT_EQ(Texts::Language(), "en");
    Choose("Pages/General/Language", "Deutsch");
    EXPECT_EQ(Chosen("Pages/General/Language"), "Deutsch");
    Turn("Graphics");
    EXPECT_EQ(Chosen("Quality"), "Hoch");
    Player::Wait(2);
    stage.Restart();
    StartAfterLessons();
    Player::WaitFor("TitleView");
    EXPECT_EQ(Texts::Language(), "de");
}

TEST(SettingsRun, EveryLanguageCanBeChosenAlsoWithoutDetails) {
    Stage stage;
    OpenSettings();
    Switch("Detailed");
    for (const char* language : {"Deutsch", "Français"}) {
        Choose("Pages/General/Language", language);
        EXPECT_EQ(Chosen("Pages/General/Language"), language);
    }
    // The code of a language needn't be the two letters one expects: Français is kept as FRP.
    EXPECT_EQ(Texts::Language(), "FRP");
}

TEST(SettingsRun, ANewLanguageIsOfferedOnceItIsSupported) {
    Stage stage;
    const std::filesystem::path copy = stage.folder / "content";
    // A real copy, since a file is added to it. Both the file and the mark of support have to be
    // there before OpenSettings starts the game.
    std::filesystem::copy(Folders::Content(), copy, std::filesystem::copy_options::recursive);
    WriteFile(copy / "texts/it.json", R"({"UI": {"Language_it": "Italiano"}})");
    Folders::SetContent(copy);
    GlobalSettingsData::Instance().supportedLanguages["it"] = true;
    OpenSettings();
    for (const bool isDetailed : {true, false}) {
        // English has no name for Italian here, so the list shows the key itself. Once Italian is
        // chosen, its own file gives the name, and the second pass finds it as Italiano, with
        // details switched off.
        Choose("Pages/General/Language", isDetailed ? "UI.Language_it" : "Italiano");
        EXPECT_EQ(Chosen("Pages/General/Language"), "Italiano");
        Switch("Detailed");
    }
}

TEST(SettingsRun, EscapeClosesOnlyWhatLiesOnTop) {
    Stage stage;
    OpenSettings();
    auto escape = [] {
        Player::Type(static_cast<int>(Key::Escape));
        Player::Wait(0.6f);
    };
    Player::Press("Pages/General/Language/Choice");
    EXPECT_TRUE(Player::CanPress("Deutsch"));
    escape();
    EXPECT_FALSE(Player::CanPress("Deutsch"));
    for (const char* page : {"Support", "Credits"}) {
        Turn("About");
        Player::Press(std::string("Pages/About/Keys/") + page);
        Player::Wait(0.5f);
        // The page just opened covers the key that closes the settings, so whether that key lies
        // on top tells which window Escape has to close.
        EXPECT_FALSE(Player::IsOnTop(*Player::Find("SettingsView/Window/Close")));
        escape();
        // An ASSERT, because the next line uses the key without checking that it was found.
        ASSERT_TRUE(Player::Find("SettingsView")) << page;
        EXPECT_TRUE(Player::IsOnTop(*Player::Find("SettingsView/Window/Close")));
    }
    escape();
    EXPECT_FALSE(Player::Find("SettingsView"));
    EXPECT_FALSE(Application::IsQuitRequested());
}

}  // namespace
}  // namespace keepfront
