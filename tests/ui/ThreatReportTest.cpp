/*
 * Plays a staged run and checks what the player is told about coming foes: the HUD button with its
 * markers, the banners, the report itself and the hint at a new foe. The fixture opens the game
 * HUD and counts the reveal messages. Tests then set a round on the round service, have the swarm
 * service evaluate the threats, and run the stage so that the resulting display can play out. What
 * is on screen carries over from one step of a test to the next, so the steps can't be reordered
 * freely.
 */
#include "engine/core/Texts.h"
#include "engine/platform/Window.h"
#include "engine/ui/Canvas.h"
#include "game/Services.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/placing/BuildingViewData.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/flow/run/RunDisplay.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/Skill.h"
#include "tests/KnownThreats.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"
#include "ui/hud/BuildingRanking.h"
#include "ui/hud/threat/FoeInfoHint.h"
#include "ui/hud/threat/ThreatReportUI.h"
#include "ui/hud/threat/ThreatReportView.h"
#include "ui/toolkit/GameViewEvent.h"
#include "ui/toolkit/OverBoard.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

// A run of twenty waves, with new foes in the waves 3, 7, 11, 15 and 19, and the last one in wave 20.
struct ThreatReport : testing::Test, IMessageObserver {
    // Declared first, so it is built before the player and the view manager reference, and torn
    // down after them.
    Stage stage;
    RunPlayer player{"NORTHS"};
    ViewManager& views = ViewManager::Instance();
    // Belongs to the object tree of the HUD view; the fixture only borrows it.
    ThreatReportUI* hud = nullptr;
    // A running total that is never reset within a test, so expectations compare against
    // everything revealed so far.
    int revealed = 0;

    // The HUD view has to be added before its ThreatReportUI can be looked up among its children.
    // Registering comes last, so the count begins once the HUD stands.
    ThreatReport() {
        KeepKnownThreats();
        player.Prepare();
        views.AddView(ViewId::GameHUD);
        hud = views.GetView<BaseView>(ViewId::GameHUD)->GetObject().GetInChildren<ThreatReportUI>(true);
        MessageRelay::Register<GameplayEvent>(this);
    }
    // The relay was given this very object, which is gone once the test ends.
    ~ThreatReport() override { MessageRelay::UnregisterFromAll(this); }
    void HandleMessage(const Message& message, const std::vector<Boxed>&) override {
        // The comparison yields 0 or 1, so other gameplay events leave the total as it is.
        revealed += message == GameplayEvent::OnThreatLevelRevealed;
    }

    // Rounds count from one here and from zero in the services: BeginRound(5) stores index 4 and
    // evaluates index 4. The index is written directly rather than through SetRound. The six
    // seconds let the banner finish, so tests that want to see a banner set the services by hand
    // and run for a shorter time.
    void BeginRound(int32_t round) {
        Services::GameRoundService().roundIndex = round - 1;
        Services::EnemySwarmService().EvaluateThreatLevels(round - 1);
        stage.Run(6);
    }
    // The view is fetched only after two frames. The reference is good as long as the report stays
    // open.
    ThreatReportView& Open() {
        ThreatReportUI::OpenThreatReport();
        stage.Frames(2);
        return *views.GetView<ThreatReportView>(ViewId::ThreatReportView);
    }
    static std::vector<ThreatLevelUI*> Rows(ThreatReportView& report) {
        return report.GetObject().GetAllInChildren<ThreatLevelUI>(true);
    }
};

// Foes are announced two waves ahead: those of wave 7 in round 5, those of 19 in round 17 and
// those of 20 in round 18. The marker stays lit through wave 7 itself and is out in round 8, while
// wave 20 lights the other marker instead.
TEST_F(ThreatReport, MarksWhoIsComingAndWhoIsHere) {
    struct {
        int32_t round;
        bool isWarned, isHere;
        // The total after the round, not the rise within it. The second round 5 adds nothing, and
        // the jump from 8 to 17 adds one, though waves 11 and 15 were passed over on the way.
        int revealed;
    } rounds[] = {{1, false, false, 0}, {4, false, false, 0}, {5, true, false, 1},  {5, true, false, 1},
                  {7, true, false, 1},  {8, false, false, 1}, {17, true, false, 2}, {18, true, false, 3},
                  {20, false, true, 3}, {21, false, false, 3}};
    for (auto [round, isWarned, isHere, told] : rounds) {
        BeginRound(round);
        EXPECT_EQ(hud->buttonLabel->Text(), fmt::format("{}<size=75%>/20</size>", round));
        EXPECT_EQ(hud->warningMarker->GetObject().IsActive(), isWarned) << round;
        EXPECT_EQ(hud->incomingMarker->GetObject().IsActive(), isHere) << round;
        EXPECT_EQ(revealed, told) << round;
    }
    // Forgets which foes have been announced, so round 5 raises the total from 3 to 4.
    RunDisplay::Instance().restartThreatLevelWarnings();
    BeginRound(5);
    EXPECT_EQ(revealed, 4) << "another run tells it again";

    // The label has to follow SetRound at once, with no frame run in between.
    Services::GameRoundService().SetRound(9);
    EXPECT_EQ(hud->buttonLabel->Text(), "9<size=75%>/20</size>");
    // The streamed part is evaluated only when the expectation fails, so front() isn't called on
    // an empty list.
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

// The next foes come in wave 7, and he is told of them in wave 5; now it would have been in wave 4.
TEST_F(ThreatReport, WarnsWhoeverTakesEarlyWarningTooLate) {
    // With the usual notice of two waves, round 4 is still one too early for wave 7, so nothing
    // has been revealed up to here.
    for (int32_t round : {1, 4}) BeginRound(round);
    // Moves to round 5 without evaluating the threats, so the reveal expected below has to come
    // from applying the skill.
    Services::GameRoundService().roundIndex = 4;
    Skill earlyWarning(SkillData::ResourceLoad("D1_42"));
    earlyWarning.ApplyEffects();
    stage.Run(6);
    EXPECT_EQ(revealed, 1);
    EXPECT_TRUE(hud->warningMarker->GetObject().IsActive());
    // These rounds are evaluated in the ordinary way, and must not announce the same foes a second
    // time.
    for (int32_t round : {5, 6}) BeginRound(round);
    EXPECT_EQ(revealed, 1);

    // Stands for a run that is taken up again in round 6. The memory of announcements is gone, but
    // the moment for telling has passed, so the marker lights up while the total stays at 1.
    RunDisplay::Instance().restartThreatLevelWarnings();
    RunDisplay::Instance().stopAnimations();
    BeginRound(6);
    EXPECT_EQ(revealed, 1) << "whoever comes back has heard of them";
    EXPECT_TRUE(hud->warningMarker->GetObject().IsActive()) << "and still has them before him";
    // EXPECT lets a test go on after a failure, so the effects are taken back even then; an ASSERT
    // above would leave the test before this line.
    earlyWarning.RevertEffects();
}

// All twenty waves are evaluated in turn without running the stage, as only the resulting threat
// levels matter here.
TEST_F(ThreatReport, ListsAllWhoComeInEndlessWaves) {
    for (int32_t round = 1; round <= 20; round++)
        Services::EnemySwarmService().EvaluateThreatLevels(round - 1);
    // Has to be set before round 21 is evaluated, so that the evaluation already sees the endless
    // mode.
    Services::GameRoundService().isEndlessMode = true;
    BeginRound(21);
    // A level without available swarms passes whatever its state; each of the others has to be
    // available.
    for (auto& level : Services::EnemySwarmService().ThreatLevels())
        EXPECT_TRUE(level->availableSwarms.empty() || level->Available()) << level->data.name.key;
}

// The report stays open throughout, so the rows fetched at the start must be brought up to date in
// place as the rounds go by.
TEST_F(ThreatReport, HidesFoesUntilTheyAreAnnouncedAndTellsOfThem) {
    ThreatReportView& report = Open();
    EXPECT_EQ(report.winConditionText->Text(), "Hold the HQ for 20 waves");
    auto rows = Rows(report);
    // ASSERT, because the rows are indexed up to 6 below.
    ASSERT_EQ(rows.size(), 7u);
    auto names = [](const ThreatLevelUI& row) {
        std::string all;
        for (auto* card : row.container->GetObject().GetAllInChildren<CharacterUI>(true))
            all += card->tooltipTrigger->getTooltipData().title + ".";
        return all;
    };
    EXPECT_EQ(std::string(names(*rows[0])).find("???"), std::string::npos);
    // The row of wave 7, with two foes. It is hidden before round 5, named and marked with a
    // warning in round 5, and marked as incoming in round 7.
    EXPECT_EQ(names(*rows[2]), "???.???.");
    EXPECT_EQ(names(*rows[6]), "???.");

    BeginRound(5);
    EXPECT_EQ(names(*rows[2]).find("???"), std::string::npos);
    EXPECT_TRUE(rows[2]->warningIconGO->IsActive());
    // The last row isn't due yet, so announcing one row must not uncover the others.
    EXPECT_EQ(names(*rows[6]), "???.");
    BeginRound(7);
    EXPECT_FALSE(rows[2]->warningIconGO->IsActive());
    EXPECT_TRUE(rows[2]->incomingIconGO->IsActive());

    auto cards = report.GetObject().GetAllInChildren<CharacterUI>(true);
    // Pressing a second card after the first checks that the border moves along: exactly one card
    // is framed after each tap.
    for (size_t pressed : {0u, 1u}) {
        PointerEventData tap;
        cards[pressed]->tooltipTrigger->OnPointerClick(tap);
        EXPECT_EQ(report.threatLevels->tooltipTitle->Text(),
                  cards[pressed]->tooltipTrigger->getTooltipData().title);
        for (size_t i = 0; i < cards.size(); i++) EXPECT_EQ(cards[i]->border->IsActive(), i == pressed) << i;
    }
}

TEST_F(ThreatReport, AsksForNoNumberOfEndlessWaves) {
    // Set before the report opens, since its text about winning depends on the mode.
    Services::GameRoundService().isEndlessMode = true;
    EXPECT_EQ(Open().winConditionText->Text(), "Hold the HQ as long as you can");
}

// The lock has to hold against each of the three ways out tried here: the close button, the
// message that hides special views, and Back. Once it is lifted, Back closes the report.
TEST_F(ThreatReport, GivesWayToOtherPanelsUnlessALessonHoldsIt) {
    ThreatReportView* report = &Open();
    report->SetBlocked(true);
    EXPECT_FALSE(report->closeButton->IsInteractable());
    MessageRelay::Dispatch(GameViewEvent::HideSpecialViews);
    EXPECT_TRUE(views.IsViewActive(ViewId::ThreatReportView));
    report->Back();
    EXPECT_TRUE(views.IsViewActive(ViewId::ThreatReportView)) << "the back key obeys the same lock";
    report->SetBlocked(false);
    report->Back();
    EXPECT_FALSE(views.IsViewActive(ViewId::ThreatReportView));

    // Each message closes the report it meets, so every pass opens a new one, after two frames for
    // the former to go.
    for (Message other : {Message(GameViewEvent::HideSpecialViews), Message(GameplayEvent::OnRetry)}) {
        stage.Frames(2);
        Open();
        MessageRelay::Dispatch(other);
        EXPECT_FALSE(views.IsViewActive(ViewId::ThreatReportView));
    }
}

TEST_F(ThreatReport, KeepsTheRunWaitingForABannerThatEndsWithoutADisplay) {
    RunDisplay& run = RunDisplay::Instance();
    // Index 19 is wave 20, the last one, which has a title and a picture of its own. Both are
    // checked before any frame has run.
    Services::GameRoundService().roundIndex = 19;
    Services::EnemySwarmService().EvaluateThreatLevels(19);
    const ThreatReportMessageUI& banner = *hud->incomingMessage;
    EXPECT_EQ(banner.titleLabel->Text(), "Last wave!");
    EXPECT_TRUE(banner.finalWaveImage->GetObject().IsActive());
    // Stands for the run, which goes on only when the banner has ended.
    RoutineHandle waiting = Routines::Start(run.waitForEndOfIncomingMessage());
    // Ten seconds of pause must not use up the banner's time, yet five seconds are enough once it
    // continues.
    run.pauseAnimations();
    stage.Run(10);
    EXPECT_TRUE(waiting.IsRunning()) << "who pauses misses nothing";
    run.continueAnimations();
    stage.Run(5);
    EXPECT_FALSE(waiting.IsRunning());
    EXPECT_TRUE(hud->incomingMarker->GetObject().IsActive());

    // Brings the banner up again, so that stopping can be checked while it is visible. Stopping
    // takes effect at once, without a frame, and the marker that would follow the banner must not
    // appear.
    Services::EnemySwarmService().EvaluateThreatLevels(19);
    EXPECT_TRUE(banner.IsVisible());
    run.stopAnimations();
    EXPECT_FALSE(banner.IsVisible());
    EXPECT_FALSE(hud->incomingMarker->GetObject().IsActive()) << "another run begins without it";
}

TEST_F(ThreatReport, OpensFromABanner) {
    // Index 4 is round 5, where the two foes of wave 7 are announced; hence two pictures are in
    // use. One second is short enough for the banner to be still there to click.
    Services::GameRoundService().roundIndex = 4;
    Services::EnemySwarmService().EvaluateThreatLevels(4);
    stage.Run(1);
    ThreatReportMessageUI& banner = *hud->warningMessage;
    EXPECT_EQ(std::ranges::count_if(banner.foesImages, [](auto& one) { return one->GetObject().IsActive(); }),
              2);
    banner.OnClick();
    stage.Run(0.5f);
    EXPECT_FALSE(banner.IsVisible());
    EXPECT_TRUE(views.IsViewActive(ViewId::ThreatReportView));
}

// The banner takes the pointer only while the player has nothing to place: neither land nor a
// tower.
TEST_F(ThreatReport, ABannerLetsThroughWhoLooksForAPlaceOnTheBoard) {
    const auto& banner = *hud->warningMessage;
    // Brings up a new banner each time by forgetting the earlier announcements, then casts a ray
    // at the banner's position. It also expects the banner to be visible, since otherwise a false
    // result could simply mean that there was none to hit.
    auto catches = [&] {
        Services::GameRoundService().roundIndex = 4;
        RunDisplay::Instance().restartThreatLevelWarnings();
        Services::EnemySwarmService().EvaluateThreatLevels(4);
        stage.Run(0.5f);
        const auto hits = EventSystem::RaycastAll(UICamera::ToScreen(banner.GetTransform().Position()));
        EXPECT_TRUE(banner.IsVisible());
        return std::ranges::any_of(hits, [&](const RaycastHit& hit) {
            return hit.object->transform.IsChildOf(banner.GetTransform());
        });
    };
    // Plays on until the game asks for a zone to be placed, which is the first of the two cases.
    while (!player.Game().IsPlacingZone()) {
        player.SkipWave();
        player.WaitForTurn();
    }
    EXPECT_FALSE(catches()) << "land";
    // Starts over with nothing in hand, as the contrast between the two cases.
    player.Prepare();
    EXPECT_TRUE(catches());
    Services::CurrenciesService().Set(CurrencyType::Supply, 500);
    // ASSERT, because with empty hands the banner would catch the pointer and the last check would
    // fail for another reason.
    ASSERT_TRUE(player.Take(RunPlayer::FirstBlueprint()));
    EXPECT_FALSE(catches()) << "a tower";
}

TEST_F(ThreatReport, OpensFromTheAlarmBesideItsKey) {
    BeginRound(5);
    auto hits = EventSystem::RaycastAll(UICamera::ToScreen(hud->warningMarker->GetTransform().Position()));
    ASSERT_FALSE(hits.empty());
    // The first hit must lie within the report's button, so that a tap on the marker counts as a
    // press of that button.
    EXPECT_EQ(hits[0].object->GetInParents<Button>(), hud->button.Get());
}

// Takes one hint through what shows, delays and removes it. The blocks build on each other:
// several of them need the hint to be visible, or put away, as the block before has left it.
TEST_F(ThreatReport, HintsAtANewFoeUntilTheWaveBegins) {
    HintUI& hint = *hud->Get<FoeInfoHint>()->hintUI;
    auto isSeen = [&] { return hint.GetObject().IsActive(); };
    struct {
        int32_t round;
        bool isHinted;
    } rounds[] = {{1, false}, {3, true}, {4, false}, {7, true}, {20, false}};
    for (auto [round, isHinted] : rounds) {
        // Already takes six seconds, so the hint is expected between the sixth and the eighth
        // second of a round.
        BeginRound(round);
        EXPECT_FALSE(isSeen()) << "not at once";
        stage.Run(2);
        EXPECT_EQ(isSeen(), isHinted) << round;
        MessageRelay::Dispatch(GameplayEvent::WaveBegin);
        stage.Run(0.5f);
        EXPECT_FALSE(isSeen());
    }
    // Either event, coming before the hint has appeared, must cancel it for good and not just hide
    // it.
    for (GameplayEvent end : {GameplayEvent::WaveBegin, GameplayEvent::OnRetry}) {
        BeginRound(7);
        MessageRelay::Dispatch(end);
        stage.Run(3);
        EXPECT_FALSE(isSeen()) << "too late";
    }
    BeginRound(7);
    // The hint is still there 25 seconds into the round and gone by 28. As it came after 6 to 8
    // seconds, it lasts at most 22.
    stage.Run(19);
    EXPECT_TRUE(isSeen());
    stage.Run(3);
    EXPECT_FALSE(isSeen()) << "it has been read";
    views.AddView(ViewId::ZoneExpansionView, ZoneExpansionViewData{});
    BeginRound(7);
    stage.Run(3);
    EXPECT_FALSE(isSeen()) << "a zone is being placed";
    views.RemoveView(ViewId::ZoneExpansionView);
    // Three frames of half a second make 1.5 seconds since the zone view closed, which is too
    // soon. With the 2.2 seconds that follow it is time.
    for (int slow = 0; slow < 3; slow++) Program::Frame(0.5f);
    EXPECT_FALSE(isSeen()) << "he looks at what he has laid";
    stage.Run(2.2f);
    EXPECT_TRUE(isSeen());
    Signal<GameplayMobileEvent::StartBuildingPlacement>::Send(false);
    stage.Run(0.5f);
    EXPECT_FALSE(isSeen()) << "it would hide the board";

    BeginRound(7);
    stage.Run(0.9f);
    // Turning the camera 6.9 seconds into the round puts the hint off: it is still missing at 7.2,
    // and there four seconds later.
    Signal<GameplayMobileEvent::OnRotateCamera>::Send(90.0f);
    stage.Run(0.3f);
    EXPECT_FALSE(isSeen()) << "where the land lies isn't known yet";
    stage.Run(4);
    EXPECT_TRUE(isSeen());
    // Puts the hint away, so the next block begins without one.
    MessageRelay::Dispatch(GameplayEvent::WaveBegin);

    Services::CurrenciesService().Set(CurrencyType::Supply, 500);
    ASSERT_TRUE(player.Take(RunPlayer::FirstBlueprint()));
    BeginRound(7);
    stage.Run(3);
    EXPECT_FALSE(isSeen()) << "a tower is being placed";
    // Empties the player's hands; the hint that was held back then has four seconds to appear.
    player.Game().Take(nullptr);
    stage.Run(4);
    EXPECT_TRUE(isSeen());
    Views::Open(ViewId::PauseMenuView);
    // Longer than the 22 seconds a hint can last, so it survives only if the time behind the menu
    // isn't counted.
    stage.Run(30);
    Views::Close(ViewId::PauseMenuView);
    stage.Run(0.5f);
    EXPECT_TRUE(isSeen()) << "nobody could read it behind the menu";

    auto open = [&](int32_t view) {
        // The building view needs an entity to show, and the HQ serves here; the report opens
        // without data.
        if (view == ViewId::BuildingView)
            views.AddView(view, BuildingViewData{EntityManager::Instance()->GetHQEntity()});
        else
            views.AddView(view);
        stage.Run(0.5f);
    };
    // Each view first has to hide the visible hint, then hold back that of a new round, and let it
    // appear once it is closed. The hint left by the first pass is what the second view hides.
    for (int32_t view : {ViewId::ThreatReportView, ViewId::BuildingView}) {
        open(view);
        EXPECT_FALSE(isSeen()) << "it would look out from under " << view;
        BeginRound(7);
        stage.Run(3);
        EXPECT_FALSE(isSeen()) << "not yet";
        views.RemoveView(view);
        stage.Run(3.5f);
        EXPECT_TRUE(isSeen()) << "after " << view;
    }
}

TEST_F(ThreatReport, NobodySpeaksOfNewFoesWhereNoWarningIsChosen) {
    Skill noWarning(SkillData::ResourceLoad("FM06"));
    noWarning.ApplyEffects();
    // Without the skill, rounds 3 and 7 would bring a hint, and rounds 5 and 7 the marker.
    for (int32_t round : {3, 5, 7}) {
        BeginRound(round);
        stage.Run(3);
        EXPECT_FALSE(hud->Get<FoeInfoHint>()->hintUI->GetObject().IsActive()) << round;
        EXPECT_FALSE(hud->warningMarker->GetObject().IsActive()) << round;
    }
    EXPECT_EQ(revealed, 0);
    noWarning.RevertEffects();
}

TEST_F(ThreatReport, HintsAtANewFoeAlsoWhenThePlayerIsNeverIdleForLong) {
    HintUI& hint = *hud->Get<FoeInfoHint>()->hintUI;
    Services::CurrenciesService().Set(CurrencyType::Supply, 500);
    BeginRound(7);
    // Each pass holds a card for 0.5 seconds and leaves the hands empty for 0.9. The hint has to
    // find its moment within six passes, 8.4 seconds in all, but not within 0.2 seconds of a card
    // being put back.
    for (int card = 0; card < 6 && !hint.GetObject().IsActive(); card++) {
        ASSERT_TRUE(player.Take(RunPlayer::FirstBlueprint()));
        stage.Run(0.5f);
        player.Game().Take(nullptr);
        stage.Run(0.2f);
        EXPECT_FALSE(hint.GetObject().IsActive()) << "the view may only set out";
        stage.Run(0.7f);
    }
    EXPECT_TRUE(hint.GetObject().IsActive());
}

TEST_F(ThreatReport, AHintFollowsTheLanguageAndTheWindow) {
    HintUI& hint = *hud->Get<FoeInfoHint>()->hintUI;
    BeginRound(7);
    stage.Run(3);
    ASSERT_TRUE(hint.GetObject().IsActive());
    Texts::SetLanguage("de");
    // A copy, taken before Initialize writes the label again. If both texts agree, the visible
    // hint had already changed its language by itself.
    const std::string told = hint.descriptionLabel->Text();
    hint.Initialize(hint.foeUI->CharacterId());
    EXPECT_EQ(hint.descriptionLabel->Text(), told);
    // Compares the hint's rectangle on the screen, spanned by two opposite corners, with each
    // place that must stay free. The comparisons are strict, so touching isn't covering: a hint
    // that ends at x = 300 doesn't cover a key that begins at 300.
    auto coversSomething = [&] {
        stage.Frames(3);
        auto corners = hint.rectTransform->WorldCorners();
        const Vector2 low = UICamera::ToScreen(corners[0]), high = UICamera::ToScreen(corners[2]);
        return std::ranges::any_of(OverBoard::Places(), [&](const Rect& key) {
            return key.x < high.x && low.x < key.x + key.width && key.y < high.y &&
                   low.y < key.y + key.height;
        });
    };
    // A wide, a square and a very wide window, each of which moves the keys the hint has to avoid.
    for (const glm::ivec2 size : {glm::ivec2(1280, 720), {900, 900}, {2000, 800}}) {
        Window::Open(WindowKind::Silent, size);
        EXPECT_FALSE(coversSomething()) << size.x;
    }
    stage.Run(3);
    SceneObject& list = hud->GetObject()
                            .GetInParents<BaseView>()
                            ->GetObject()
                            .GetInChildren<BuildingRankingPanel>(true)
                            ->GetObject();
    // Puts the hint right on the list before the list is shown, so it has to move away by itself.
    hint.rectTransform->GetTransform().SetPosition(list.transform.Position());
    list.SetActive(true);
    EXPECT_FALSE(coversSomething()) << "a list that he has opened";
}

}  // namespace
}  // namespace keepfront
