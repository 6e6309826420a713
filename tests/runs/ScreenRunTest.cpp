/*
 * Plays the game as a person would, by presses and keys, and checks what the screen then shows,
 * from the title through whole runs and back. StartAfterLessons brings the game up before anything
 * is pressed. The longer tests share the helpers of RunByHand, where one call leaves the screen as
 * the next needs it: Prepare ends with a wave ready to be sent, Fight sends it and ends at the
 * crates, and TakeReward follows before the next Prepare. The last test changes the language under
 * open panels and looks for texts that stayed behind.
 */
#include "engine/Application.h"
#include "engine/core/Files.h"
#include "engine/core/Texts.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/OrbitRig.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/signals/RunReports.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/BuildingViewData.h"
#include "game/meta/ProgressDataService.h"
#include "game/rules/CurrenciesService.h"
#include "presentation/world/SwarmArrows.h"
#include "tests/Stage.h"
#include "tests/framework/FaultyDisk.h"
#include "tools/FingerPlayer.h"
#include "tools/GameStart.h"
#include "tools/RunPlayer.h"
#include "ui/hud/placing/PlacementHelpers.h"
#include "ui/hud/threat/FoeInfoHint.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/parts/tooltips/UniversalTooltipUI.h"
#include "ui/screens/title/TitleScreenView.h"
#include "ui/toolkit/views/ViewManager.h"

#include <nlohmann/json.hpp>
#include <regex>

namespace keepfront {
namespace {

using Player = FingerPlayer;

TEST(ScreenRun, GoesFromTheTitleToTheBoardAndOnAgainAfterTheProgramWasClosed) {
    Stage stage;
    StartAfterLessons();
    Player::BeginRun();
    Player::PlaceZone();
    Player::WaitFor("SendWaveView");
    // Five turns carry the view away from where it starts. The check below makes sure of it, for
    // otherwise the comparison after the restart would hold even if nothing had been kept.
    for (int i = 0; i < 5; i++) Player::Type(static_cast<int>(Key::E));
    Player::Wait(2);
    const float side = Camera::Main()->Get<OrbitRig>()->heading;
    EXPECT_NE(side, OrbitRig().heading);

    stage.Restart();
    StartAfterLessons();
    Player::WaitFor("Menu/Continue");
    Player::Wait(1);
    Player::Press("Menu/Continue");
    Player::WaitFor("SendWaveView");
    Player::Wait(2);
    EXPECT_FALSE(Player::Find("LoadingView")) << "the curtain has risen";
    EXPECT_EQ(Camera::Main()->Get<OrbitRig>()->heading, side) << "he sees it from where he saw it last";
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        // The position of each zone is carried over to the screen, and a ray from there must meet
        // nothing, such as a curtain left lying over the board.
        Vector2 seen(Camera::Main()->WorldToScreen(zone->GetTransform().Position()));
        EXPECT_TRUE(EventSystem::RaycastAll(seen).empty()) << "his board lies free";
    }
    Player::Press("Keys/Pause");
    Player::WaitFor("PauseMenuView");
    Player::Wait(0.5f);
    Player::Press("PauseMenuView/Menu/MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
    EXPECT_TRUE(World::Find<SwarmArrows>()->GetTransform().Children().empty()) << "nobody comes to the title";
    Player::Press("Menu/Continue");
    Player::WaitFor("SendWaveView");
}

TEST(ScreenRun, ALineSaysThatNothingIsSavedUntilItIs) {
    Stage stage;
    StartAfterLessons();
    Player::WaitFor("TitleView");
    Player::Wait(2);
    EXPECT_FALSE(Player::Find("SaveNotice/Line"));
    {
        // The fault lasts as long as this object lives, so the block marks the time in which
        // saving fails. After its end no save is asked for here, and the line must be gone within
        // two seconds by itself.
        FaultyDisk full(0);
        Services::ProgressDataService().Save();
        Player::Wait(2);
        EXPECT_TRUE(Player::Find("SaveNotice/Line"));
        Player::BeginRun();
        EXPECT_TRUE(Player::Find("SaveNotice/Line")) << "wherever the player goes";
    }
    Player::Wait(2);
    EXPECT_FALSE(Player::Find("SaveNotice/Line"));
}

TEST(ScreenRun, TheTitleHasAKeyToThePlayersPageOnceThereIsOne) {
    Stage stage;
    StartAfterLessons();
    Player::WaitFor("TitleView");
    Player::Wait(1);
    EXPECT_FALSE(Player::CanPress("Rest/Feedback"));
    int told = 0;
    RunReports::Instance().onChatServerOpened += [&] { told++; };
    auto& title = *ViewManager::Instance().GetView<TitleScreenView>(ViewId::TitleView);
    title.feedbackURL = "no page at all";  // so that no browser opens
    title.GetObject().SetActive(false);
    title.GetObject().SetActive(true);
    Player::Wait(0.5f);
    Player::Press("Rest/Feedback");
    EXPECT_EQ(told, 1);
}

TEST(ScreenRun, EscapeLeavesTheBooks_AndTheGameOnlyWhenItIsMeant) {
    Stage stage;
    StartAfterLessons();
    Player::WaitFor("TitleView");
    Player::Wait(1);
    for (int32_t book :
         {ViewId::CodexView, ViewId::HighscoreView, ViewId::AchievementsView, ViewId::RateThisAppView}) {
        ViewManager::Instance().AddView(book);
        Player::Wait(1);
        Player::Type(static_cast<int>(Key::Escape));
        Player::Wait(1);
        EXPECT_FALSE(ViewManager::Instance().IsViewActive(book));
        EXPECT_FALSE(Application::IsQuitRequested());
    }
    // The first Escape brings the question, the second takes it away, the third brings it again.
    // The row ends with the question open because Yes is pressed in it next.
    for (bool isAsked : {true, false, true}) {
        Player::Type(static_cast<int>(Key::Escape));
        Player::Wait(0.5f);
        EXPECT_EQ(ViewManager::Instance().IsViewActive(ViewId::QuitConfirmView), isAsked);
        EXPECT_FALSE(Application::IsQuitRequested());
    }
    Player::Press("QuitConfirmView/Window/Keys/Yes");
    Player::Wait(0.5f);
    EXPECT_TRUE(Application::IsQuitRequested());
}

// Somebody who looks at the screen and presses what he wants to have.
struct RunByHand : testing::Test {
    Stage stage;

    static void Press(const std::string& path) {
        Player::Press(path);
        Player::Wait(0.6f);
    }
    static void Press(Component& one) {
        Player::Press(one.GetObject());
        Player::Wait(0.6f);
    }
    // Gives paths and not the cards themselves, because a card can be gone after it was played
    // while its path can still be looked up.
    static std::vector<std::string> Cards() {
        std::vector<std::string> names;
        for (Transform* card : Player::Find("GameHUD/Hand")->transform.Children())
            names.push_back("Hand/" + card->object.name);
        return names;
    }
    // All that he can pay, where it is shown.
    static void Build() {
        // The names are read once, before anything is built. The inner loop then plays a card for
        // as long as its name is found, so two cards of the same name are both tried.
        for (const std::string& card : Cards()) {
            while (Player::Find(card)) {
                Press(card);
                // No key to confirm means that the card was not taken up, for instance because it
                // costs too much. Without this way out the loop would press the same card for
                // ever.
                if (!Player::Find("Keep/Confirm")) break;
                Press("Keep/Confirm");
            }
        }
    }
    static Ref<BuildingEntity> FindTower(const char* type) {
        for (BuildingEntity* one : EntityManager::Instance()->GetListOfAllBuildings()) {
            if (one->buildingType == type) return one;
        }
        return {};
    }
    // Also one that stands behind another.
    static void Open(BuildingEntity& building) {
        Press("Keys/Centre");
        ViewManager::Instance().AddView(ViewId::BuildingView, BuildingViewData{&building});
        Player::WaitFor("BuildingView", 2);
        Player::Wait(0.6f);
    }
    // A first press explains an upgrade, the lamp buys it.
    static bool Buy(const std::string& upgrade) {
        Press("Upgrades/" + upgrade);
        // Asked between the two presses, as the purchase itself may change the answer.
        bool isForSale = Player::CanPress("Row/Confirm");
        Press(isForSale ? "Row/Confirm" : "Upgrades/" + upgrade);
        return isForSale;
    }
    static void Prepare() {
        // Looks every half second whether a wave can be sent, and lays a zone whenever the game
        // asks for one. Sixty looks make about thirty seconds of waiting. A failed ASSERT leaves
        // this method but not the test that called it, so the presses after it would still run.
        for (int i = 0; !Player::Find("SendWaveView/Send"); i++) {
            ASSERT_LT(i, 60) << "the round never begins";
            if (Player::Find("Decide/Ftue_Btn_Confirm")) Player::PlaceZone();
            Player::Wait(0.5f);
        }
    }
    static void Fight() {
        Press("SendWaveView/Send");
        Player::WaitFor("WaveEndView/Content/Continue", 240);
        Player::Wait(0.5f);
        Press("WaveEndView/Content/Continue");
        Player::WaitFor("Crates/Row");
        Player::Wait(1);
    }
    static void TakeReward() {
        Press(Player::Find("Reinforcement/TakeAll") ? "Reinforcement/TakeAll" : "Card_2/Box");
    }
    // The rest of a round, up to the next one.
    static void PlayOn() {
        // Begins where Prepare ends and ends there too, so calls can follow one another. The first
        // one in a test needs a Prepare before it.
        Build();
        Fight();
        TakeReward();
        Prepare();
    }
};

// The five rounds are the single Fight below and four calls of PlayOn. One tower is followed
// through them: built in the first, raised in the second and third, sold in the fourth.
TEST_F(RunByHand, GoesFromTheTitleThroughFiveRoundsToItsEndAndBack) {
    StartAfterLessons();
    RunPlayer::SetGameId("GREENS");
    Player::BeginRun();
    Prepare();
    Build();
    Ref<BuildingEntity> tower = FindTower("CB01");
    ASSERT_TRUE(tower);
    Press("Threats/Key");
    Press("Threats.FirstTide/Foes/F03");
    EXPECT_TRUE(Player::Find("ThreatReportView"));
    Press("Threats/Key");
    Fight();
    Press("WaveEndView/Peek");
    Press("WaveEndView/Peek");
    TakeReward();

    Prepare();
    Open(*tower);
    EXPECT_TRUE(Buy("1A"));
    EXPECT_TRUE(Buy("1B")) << "both sides of the first level can be had";
    Press("Head/Close");
    PlayOn();

    Open(*tower);
    EXPECT_TRUE(Buy("2B"));
    EXPECT_FALSE(Buy("2A")) << "one side of the second level shuts the other";
    Press("Head/Close");
    PlayOn();

    Open(*tower);
    Press("Foot/Sell");
    EXPECT_THAT(Player::Find("SellConfirmView/Window/Text")->Get<Label>()->Text(),
                testing::HasSubstr("80% of all it has cost"));
    Press("SellConfirmView/Window/Keys/Yes");
    // The reference is not fetched again after the sale. It turns empty once the building is gone,
    // so it must not be used below this line.
    EXPECT_FALSE(tower);
    PlayOn();
    PlayOn();

    Press("Keys/Pause");
    Press("PauseMenuView/Menu/GiveUp");
    Press("ForfeitConfirmView/Window/Keys/Yes");
    Player::WaitFor("GameOverView");
    Player::Wait(4);
    Press("GameOverView/Peek");
    // The first tower was sold, so another of its type is looked up, which the two rounds since
    // then must have built.
    Player::PressWorld(FindTower("CB01")->GetTransform().Position() + Up * 0.3f);
    Player::Wait(0.6f);
    EXPECT_FALSE(World::Find<BuildingPlacementHelper>()->root->GetObject().IsActive()) << "it has no panel";
    Press("GameOverView/Peek");
    Press("GameOverView/Content/Keys/Retry");
    Player::WaitFor("ZoneExpansionView");
    Prepare();
    Vector3 eye = Camera::Main()->GetTransform().Position();
    Player::Type(static_cast<int>(Key::Left));
    EXPECT_NE(Camera::Main()->GetTransform().Position(), eye) << "what held the view has gone with the run";
    Press("Keys/Pause");
    Press("PauseMenuView/Menu/MainMenu");
    Player::WaitFor("TitleView");
    Player::Wait(1);
    EXPECT_TRUE(Player::CanPress("Menu/Continue"));
    // Compared with an empty list rather than asked whether it is empty, so that a failure prints
    // the errors themselves.
    EXPECT_EQ(stage.errors, std::vector<std::string>());
}

TEST_F(RunByHand, NothingThatIsOpenOutlivesTheRun) {
    StartAfterLessons();
    RunPlayer::SetGameId("GREENS");
    Player::BeginRun();
    Prepare();
    PlayOn();
    const std::pair<const char*, std::function<void()>> all[] = {
        {"SellConfirmView",
         [] {
             Open(*FindTower("CB01"));
             Press("Foot/Sell");
         }},
        {"GameHUD/DoctrineLog", [] { Press("Crew/Doctrines"); }},
        {"TooltipView/Staying/Root", [] {
             Services::CurrenciesService().Set(CurrencyType::Supply, 0);
             Press(Cards().front());
         }}};
    for (auto& [view, open] : all) {
        SCOPED_TRACE(view);
        // The first pass goes on in the run prepared above. The second and third find the end of
        // the previous run and have to begin another, or there would be nothing to open.
        if (Player::Find("GameOverView")) {
            Press("GameOverView/Content/Keys/Retry");
            Prepare();
        }
        open();
        ASSERT_TRUE(Player::Find(view));
        // Given up through the service and not by the pause menu, so no press or window on the way
        // can close what is being tested.
        Services::GamePlayContextService().GiveUp();
        Player::WaitFor("GameOverView");
        Player::Wait(4);
        EXPECT_FALSE(Player::Find(view));
    }
}

TEST_F(RunByHand, ACardTooDearExplainsItselfUntilHeTurnsToTheBoard) {
    StartAfterLessons();
    Player::BeginRun();
    Prepare();
    Services::CurrenciesService().Set(CurrencyType::Supply, 0);
    Player::Wait(0.5f);
    Press(Cards().front());
    EXPECT_TRUE(Player::Find("TooltipView/Staying/Root"));
    Player::PressWorld(EntityManager::Instance()->GetHQEntity()->GetTransform().Position() + Up * 0.3f);
    Player::Wait(0.6f);
    EXPECT_FALSE(Player::Find("TooltipView/Staying/Root"));
    EXPECT_TRUE(Player::Find("BuildingView")) << "the same press opens what it meets";
}

TEST_F(RunByHand, EscapeClosesWhatIsOpenInTheHud_AndThenPauses) {
    StartAfterLessons();
    Player::BeginRun();
    Prepare();
    Services::CurrenciesService().Set(CurrencyType::Supply, 0);
    Player::Wait(0.5f);
    // Tells whether the pause menu is open after the key, not whether the key did anything. Thus
    // false stands both for a panel that was closed and for a menu that was.
    auto escape = [] {
        Player::Type(static_cast<int>(Key::Escape));
        Player::Wait(0.6f);
        return Player::Find("PauseMenuView") != nullptr;
    };
    auto openChallenges = [] { ViewManager::Instance().AddView(ViewId::ExpertModeView); };
    const std::tuple<const char*, std::function<void()>> panels[] = {
        {"GameHUD/DoctrineLog", [] { Press("Crew/Doctrines"); }},
        {"ExpertModeView/Panel", openChallenges},
        {"Threats/HintRoom/Hint", [] { World::Find<FoeInfoHint>()->hintUI->Initialize("F02"); }},
        {"TooltipView/Staying/Root", [] { Press(Cards().front()); }}};
    for (auto& [panel, open] : panels) {
        SCOPED_TRACE(panel);
        open();
        ASSERT_TRUE(Player::Find(panel));
        // Three presses for each panel: the first closes it and gives false, the second finds the
        // screen free and pauses, the third closes the menu again. That leaves a clear screen for
        // the next entry.
        EXPECT_FALSE(escape());
        EXPECT_FALSE(Player::Find(panel));
        EXPECT_TRUE(escape());
        EXPECT_FALSE(escape());
    }
}

TEST_F(RunByHand, APanelCanBeReadWhileItsTroopsAndWeaponsAreExplained) {
    StartAfterLessons();
    Player::BeginRun();
    Prepare();
    Open(*EntityManager::Instance()->GetHQEntity());
    // Corner 2 of the box is read as its right side and corner 0 of the panel as its left. The box
    // has to end before the panel begins, so that it covers none of it.
    auto side = [](const RectTransform& one, size_t corner) { return one.WorldCorners()[corner].x; };
    const RectTransform& panel = *Player::Find("BuildingView/Panel")->Get<RectTransform>();
    auto explained =
        Player::Find("BuildingView/Panel/Content/Crew")->GetAllInChildren<UniversalTooltipTrigger>();
    // Without this number the loop would pass unnoticed if no trigger were found.
    EXPECT_EQ(explained.size(), 3);
    for (UniversalTooltipTrigger* one : explained) {
        Press(*one);
        EXPECT_TRUE(TooltipView::IsActive(*one));
        const auto& box = *World::Find<TooltipView>()->tooltipUI->backgroundTransform;
        EXPECT_LT(side(box, 2), side(panel, 0)) << one->GetObject().name;
    }
}

TEST_F(RunByHand, KeysReachNothingBehindAWindow) {
    auto type = [](Key key) {
        Player::Type(static_cast<int>(key));
        Player::Wait(0.6f);
    };
    auto speed = [] { return EntityManager::Instance()->SpeedMultiplierIndex(); };
    StartAfterLessons();
    Player::BeginRun();
    Prepare();
    // Open presses this key too. Doing it beforehand and letting the camera come to rest makes the
    // noted position the one to which it must return when the panel closes.
    Press("Keys/Centre");
    Player::Wait(1);
    Vector3 eye = Camera::Main()->GetTransform().Position();
    Open(*EntityManager::Instance()->GetHQEntity());
    const Vector3& lamp = EntityManager::Instance()->GetHQEntity()->GetTransform().Position();
    // The place on the screen as a share of its width. At 1280 pixels, a lamp at 400 gives about
    // 0.31 and lies in the left half.
    EXPECT_LT(Camera::Main()->WorldToScreen(lamp).x / static_cast<float>(Camera::Main()->PixelSize().x), 0.5f)
        << "it stands beside the panel";
    type(Key::LeftShift);
    EXPECT_EQ(speed(), 1) << "a panel is no window";
    type(Key::Escape);
    EXPECT_FALSE(Player::Find("BuildingView"));
    EXPECT_LT(glm::distance(Camera::Main()->GetTransform().Position(), eye), 1e-3f);
    Press("Paths/Damage");
    EXPECT_TRUE(Player::Find("Right/Ranking"));
    type(Key::Escape);
    EXPECT_FALSE(Player::Find("Right/Ranking") || Player::Find("PauseMenuView"));

    Press("Keys/Pause");
    // LeftShift has just changed the speed, and Space sends the wave further down. The checks
    // below must find speed, camera and wave as they were, so the menu has to hold these keys
    // back.
    for (Key key : {Key::Space, Key::Z, Key::LeftShift, Key::Tab, Key::E, Key::F, Key::W}) type(key);
    EXPECT_EQ(speed(), 1);
    EXPECT_FALSE(Services::GameRoundService().automaticNextWave);
    EXPECT_LT(glm::distance(Camera::Main()->GetTransform().Position(), eye), 1e-3f);
    EXPECT_TRUE(Player::Find("SendWaveView")) << "the wave waits";

    Press("PauseMenuView/Menu/GiveUp");
    type(Key::Escape);
    EXPECT_FALSE(Player::Find("ForfeitConfirmView"));
    EXPECT_TRUE(Player::Find("PauseMenuView")) << "one window after the other";
    type(Key::Escape);
    EXPECT_FALSE(Player::Find("PauseMenuView"));
    Player::Wait(1);
    // Space sends the wave as soon as no window is open. This shows that its silence before came
    // from the menu and not from a key that does nothing.
    type(Key::Space);
    EXPECT_TRUE(Services::GameRoundService().isWaveInProgress);
}

TEST_F(RunByHand, ArrowsAndReturnLeadFromMenuToMenu) {
    auto type = [](Key key) {
        Player::Type(static_cast<int>(key));
        Player::Wait(0.6f);
    };
    // Nothing selected gives false before the path is looked up. Otherwise the path has to exist,
    // since it is used unchecked.
    auto isIn = [](const char* path) {
        const SceneObject* selected = EventSystem::Selected();
        return selected && selected->transform.IsChildOf(Player::Find(path)->transform);
    };
    StartAfterLessons();
    Player::WaitFor("TitleView");
    Player::Wait(1);
    type(Key::Down);
    EXPECT_TRUE(isIn("Menu/NewGame"));
    type(Key::Down);
    EXPECT_TRUE(isIn("Rest/Codex") || isIn("Rest/Achievements")) << "the next row";
    type(Key::Up);
    type(Key::Return);
    Player::WaitFor("CharacterSelectionView");
    Player::Wait(1);
    type(Key::Right);
    EXPECT_TRUE(isIn("CharacterSelectionView"));
    Player::Press("Navigation/Start/Key");
    Prepare();
    type(Key::Left);
    EXPECT_FALSE(EventSystem::Selected()) << "here they move the board";
    Press("Keys/Pause");
    type(Key::Down);
    EXPECT_TRUE(isIn("PauseMenuView"));
}

// -- languages ------------------------------------------------------------------------------------

// English with a mark before each text, as a language of its own.
static void AddMarkedLanguage(const std::filesystem::path& content) {
    // The other content is only linked, while texts becomes a folder of its own, so that a
    // language can be added without touching the game's files.
    for (auto& entry : std::filesystem::directory_iterator(Folders::Content())) {
        if (entry.path().filename() != "texts")
            std::filesystem::create_symlink(entry.path(), content / entry.path().filename());
    }
    std::filesystem::create_directory(content / "texts");
    std::filesystem::copy_file(Folders::Content() / "texts/en.json", content / "texts/en.json");
    Json marked;
    // So "Sell" would become "§Sell". Keys that begin with UI.Font keep their text unmarked.
    for (auto& [key, text] : Texts::All("en")) marked[key] = key.starts_with("UI.Font") ? text : "§" + text;
    WriteFile(content / "texts/de.json", marked.dump());
    // Comes last, because until now the folder in use is the one being read from. The test starts
    // the game after this.
    Folders::SetContent(content);
}

// Whatever can be read, and isn't in that language after it was chosen.
static std::vector<std::string> LeftInEnglish() {
    // Markup is taken out first, or the names inside the tags would count as words. Three letters
    // in a row make a word, so numbers and short units are passed over.
    static const std::regex tag("<[^>]*>"), word("[A-Za-z]{3}");
    Texts::SetLanguage("de");
    Player::Wait(0.2f);
    std::vector<std::string> left;
    for (Label* label : World::FindAll<Label>()) {
        const std::string text = std::regex_replace(label->Text(), tag, "");
        // "Sell" is reported, "§Sell" is not, and "x2" is passed over. One mark anywhere is
        // enough, so a label put together from several texts passes even if one of them stayed
        // English.
        if (std::regex_search(text, word) && text.find("§") == text.npos)
            left.push_back(label->GetObject().name + ": " + text);
    }
    Texts::SetLanguage("en");
    return left;
}

TEST_F(RunByHand, AnotherLanguageChangesAllThatIsOpen) {
    std::filesystem::create_directory(stage.folder / "content");
    AddMarkedLanguage(stage.folder / "content");
    const std::vector<std::string> none;
    StartAfterLessons();
    Player::BeginRun();
    EXPECT_EQ(LeftInEnglish(), none) << "with a zone in hand";
    Prepare();
    Press("Threats/Key");
    EXPECT_EQ(LeftInEnglish(), none) << "with the report on threats";
    Press("Threats/Key");
    Open(*EntityManager::Instance()->GetHQEntity());
    EXPECT_EQ(LeftInEnglish(), none) << "with a building's panel";
    Press("Head/Close");
    Build();
    Fight();
    EXPECT_EQ(LeftInEnglish(), none) << "with crates to choose from";
}

}  // namespace
}  // namespace keepfront
