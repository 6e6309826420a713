/*
 * Starts the program from its Boot scene and follows it up to the gameplay scene, or to the
 * failure it has to report. Good starts pass the film, load all services once and end without
 * errors. Bad ones have damaged content or saves held by another program, and must name the cause
 * before any save is written. Time passes only when the stage runs frames, so each test first
 * prepares content, settings and scenes, then loads Boot, runs some seconds and looks. Audience
 * counts the messages sent on the way.
 */
#include "engine/Application.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/save/SaveSystem.h"
#include "framework/services/ServicesInitializer.h"
#include "game/Services.h"
#include "game/boot/SceneEnum.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/UpdateHandler.h"
#include "game/meta/ProgressDataService.h"
#include "tests/Stage.h"
#include "ui/toolkit/GameViewEvent.h"

#include <gmock/gmock.h>

namespace keepfront {
namespace {

// Counts three kinds of messages from the moment it is made, so it has to exist before the scene
// is loaded. Each comparison adds 0 or 1.
struct Audience : IMessageObserver {
    int servicesReady = 0, pressesOnWorld = 0, canceledTooltips = 0;
    Audience() { MessageRelay::Register<ServicesEvent, GameplayMobileEvent, GameViewEvent>(this); }
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        servicesReady += message == ServicesEvent::OnAllServicesInitialized;
        pressesOnWorld += message == GameplayMobileEvent::InteractedWithSomething;
        canceledTooltips += message == GameViewEvent::CancelTooltip;
    }
};

// The film as it is, though nobody sees it.
static void PlayFilmUnseen() {
    // Defines the scene anew under its own name, so this must come before Boot loads it. The text
    // changes only the Timeline of the child Film and takes the rest from the real template.
    World::DefineScene("VideoBumper", [] {
        auto film = Template::FromText(R"({"template": "scenes/VideoBumper", "children": [
            {"name": "Film", "Timeline": {"needsEyes": false}}]})",
                                       "film.json");
        film->InstantiateChildren();
    });
}

TEST(Boot, LeadsFromTheFirstSceneOverTheFilmToAllServices) {
    for (bool isSkipped : {true, false}) {
        SCOPED_TRACE(isSkipped);
        Stage stage;
        Audience audience;
        PlayFilmUnseen();
        Preferences::SetFloat("gameSounds", 0);
        LoadScene(SceneEnum::Boot);
        // After four seconds the film is still running and no service has been announced.
        stage.Run(4);
        // A stored loudness of 0 arrives at the mixer as -80, and it does so before the services
        // are ready.
        EXPECT_EQ(AudioMixer::Instance().GetParameter("GameSoundsVolume"), -80) << "as the player left it";
        EXPECT_TRUE(World::IsLoaded("VideoBumper"));
        EXPECT_EQ(audience.servicesReady, 0);

        if (isSkipped) {
            // Both inputs are told and never released. Without them the film has to end by itself
            // within the next three seconds.
            Input::Tell(Key::Space, true);
            Input::TellMouseButton(0, true);
        }
        stage.Run(3);
        EXPECT_EQ(audience.servicesReady, 1);
        // The bool counts as 0 or 1: the click that skips the film is also told once as a press on
        // the world, and an unskipped start tells none.
        EXPECT_EQ(audience.pressesOnWorld, isSkipped);
        EXPECT_EQ(World::ActiveScene().name, "GameplayScene");
        EXPECT_FALSE(World::IsLoaded("VideoBumper"));
        EXPECT_GT(UpdateHandler::Instance()->FrameRate(), 29);
        EXPECT_EQ(stage.errors, std::vector<std::string>());
    }
}

TEST(Boot, BeginsWithAForcedSaveAndNeedsNobodyWhereThereIsNoFilm) {
    Stage stage;
    // The content of the forced file is itself JSON inside a JSON string, hence the escaped
    // quotes. Reading KEEPER back through the progress service shows that the file was in place
    // before the saves were loaded.
    GlobalSettingsData::Instance().generalSettings.SaveFileToForce =
        R"({"files": [{"fileName": "Progress.gd",
                       "fileContent": "{\"EncodedSeed\": \"KEEPER\", \"FTUEProgress\": \"Completed\"}"}]})";
    LoadScene(SceneEnum::Boot);
    stage.Run(3);
    EXPECT_EQ(World::ActiveScene().name, "GameplayScene");
    EXPECT_EQ(Services::ProgressDataService().ProgressSaveData().EncodedSeed, "KEEPER");
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

TEST(Boot, TouchesNoSaveWhenContentIsBrokenOrMissing) {
    Stage stage;
    // The content is damaged below, so this works on a copy within the stage's own folder.
    const std::filesystem::path copy = stage.folder / "content";
    std::filesystem::copy(Folders::Content(), copy, std::filesystem::copy_options::recursive);
    WriteFile(copy / "heroes.json", "{");
    std::filesystem::remove(copy / "animations/Crawl.json");
    Folders::SetContent(copy);
    LoadScene(SceneEnum::Boot);
    stage.Run(1);
    // Both faults have to appear in one text, so checking may not stop at the first. The missing
    // animation is reported by way of Foe.json, the template that cannot do without it.
    EXPECT_THAT(Application::Failure(), testing::AllOf(testing::HasSubstr("heroes.json"),
                                                       testing::HasSubstr("templates/characters/Foe.json")));
    EXPECT_TRUE(Application::IsQuitRequested());
    // No save folder may exist at all, not even an empty one.
    EXPECT_FALSE(std::filesystem::exists(stage.folder / "SaveFolder"));

    stage.Restart();
    Folders::SetContent(stage.folder / "nowhere");
    // A missing content folder is noticed while the scene loads, so no frame has to run before the
    // failure can be read.
    LoadScene(SceneEnum::Boot);
    EXPECT_THAT(Application::Failure(), testing::HasSubstr("nowhere"));
}

TEST(Boot, LeavesTheSavesToTheGameThatHasThemOpen) {
    Stage stage;
    // Plays the part of a second program that holds the folder. It must take the lock before Boot
    // tries to, and it keeps it until the test ends.
    FolderLock other(stage.folder);
    GlobalSettingsData::Instance().generalSettings.SaveFileToForce =
        R"({"files": [{"fileName": "Progress.gd", "fileContent": "{}"}]})";
    LoadScene(SceneEnum::Boot);
    stage.Run(1);
    EXPECT_THAT(Application::Failure(), testing::HasSubstr("in use by another program"));
    // Forcing a save writes a file, so it has to wait for the lock as well. Otherwise it would
    // overwrite the progress of the game that is running.
    EXPECT_FALSE(std::filesystem::exists(SaveSystem::SavePath() / "Progress.gd"));
}

// Each is read long after the saves, some in the middle of a run.
TEST(Boot, TellsWhatItCannotDoWithoutBeforeItTouchesASave) {
    // The damage is of several kinds: files that are gone, JSON that breaks off, and JSON that can
    // be read but lacks an entry or holds a wrong name or type. The last kind passes a mere syntax
    // check, so the check has to look at the meaning too.
    struct {
        const char *file, *text;  // in its place; nothing: it is gone
    } const cases[] = {
        {"views.json", nullptr},
        {"views.json", "{}"},
        {"views.json", R"({"views": {"TitleView": {"layerID": "Sky"}}})"},
        {"notifications.json", "{"},
        {"notifications.json", R"({"notificationSettings": {"maxNotificationsPerDay": "many"}})"},
        {"ZonePathsDefinitions.json", "{\"patterns\": ["},
        {"ZonePathsDefinitions.json",
         R"({"patterns": {"ZoneC1_001": [{"entryPointId": -15000, "paths": [{"dots": [-15000]}]}]}})"},
        {"settings.json", R"({"generalSettings": {"speedMultipliers": []}})"},
        {"biomes/FtueFaction.json", nullptr},
        {"materials/UI-HueSaturationBrightness.json", "{"},
        {"templates/views/GameOverView.json", nullptr},
        {"templates/scenes/GameplayScene.json", nullptr},
        {"templates/views/LoadingView.json", "{}"},
        {"templates/kit/Counter.json", "{}"},
        {"templates/hud/ThreatRow.json", nullptr},
        {"templates/waveend/Crate.json", nullptr},
        {"templates/waveend/WaveMark.json", R"({"WaveMark": null})"},
        {"templates/books/Hero.json", "{}"},
        {"zones/board.json", nullptr},
        {"zones/board.json", R"({"zoneTemplat": "board/Zone"})"},
        {"runs.json", "{}"},
        {"skills/runs.json", R"({"SwarmGrows": {"effects": [null]}})"},
    };
    // Read once before the loop, because each round points the folders at its own damaged copy.
    const std::filesystem::path content = Folders::Content();
    for (auto& [file, text] : cases) {
        SCOPED_TRACE(file);
        Stage stage;
        const std::filesystem::path copy = stage.folder / "content";
        std::filesystem::copy(content, copy, std::filesystem::copy_options::recursive);
        // Removed in either case, and written anew only if there is a text, so a null text leaves
        // the file missing.
        std::filesystem::remove(copy / file);
        if (text) WriteFile(copy / file, text);
        Folders::SetContent(copy);
        LoadScene(SceneEnum::Boot);
        stage.Run(1);
        // The message has to name the damaged file, so that whoever reads it knows where to look.
        EXPECT_THAT(Application::Failure(), testing::HasSubstr(file));
        EXPECT_FALSE(std::filesystem::exists(stage.folder / "SaveFolder"));
    }
}

TEST(UpdateHandler, TellsOfPressesOnTheWorldAndCancelsTooltips) {
    Stage stage;
    Audience audience;
    UpdateHandler* handler = stage.Add<UpdateHandler>();
    // Presses and releases button 1 with a frame for each, then returns both counters and sets
    // them back to 0, so every call reports its own press alone.
    auto press = [&] {
        for (bool isDown : {true, false}) {
            Input::TellMouseButton(1, isDown);
            stage.Frames(1);
        }
        return std::pair(std::exchange(audience.pressesOnWorld, 0),
                         std::exchange(audience.canceledTooltips, 0));
    };
    EXPECT_EQ(press(), std::pair(1, 1));
    // Over the interface a press no longer counts for the world but still cancels a tooltip. The
    // pointer stays there for the last check, so with canceling switched off nothing is told at
    // all.
    RunningGame::Get().isPointerOverUI = [] { return true; };
    EXPECT_EQ(press(), std::pair(0, 1));
    handler->EnableTooltipCanceling = false;
    EXPECT_EQ(press(), std::pair(0, 0));
}

}  // namespace
}  // namespace keepfront
