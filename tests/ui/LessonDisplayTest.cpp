/*
 * Drives the lesson aids on a running stage (arrows, the cover over the rest of the screen,
 * bubbles and messages) and checks what can be seen and pressed. The fixture owns the stage and
 * starts the service that the arrow tests query, and its points hang under the main canvas. Time
 * passes through stage.Frames or Player::Wait, so a check with neither before it expects the
 * effect at once. The error list of the stage is part of the result too: a lookup that fails must
 * add to it.
 */
#include "engine/ui/Controls.h"
#include "engine/ui/EventSystem.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/services/ServiceHub.h"
#include "game/data/player/FtueBubbleData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/run/RoundPhases.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/lessons/FtueHighlighter.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

struct LessonDisplay : testing::Test {
    Stage stage;
    PointOfInterestService* points = nullptr;

    LessonDisplay() {
        // CreateService hands back a routine, so the lookup waits until two frames have let it
        // run.
        Routines::Start(ServiceHub::CreateService<PointOfInterestService>({}));
        stage.Frames(2);
        points = ServiceHub::FindService<PointOfInterestService>();
    }

    static Transform& Screen() { return ViewManager::Instance().MainUICanvas().GetTransform(); }

    PointOfInterest& AddPoint(const std::string& id, Vector2 at) {
        // The expected places of the arrow are reckoned from this height of 100: an edge lies 50
        // above or below the position given.
        SceneObject* made = Template::FromText(R"({"size": [200, 100], "Plate": {}, "StyledButton": {}})", id)
                                ->Instantiate(&Screen());
        made->Get<RectTransform>()->SetAnchoredPosition(at);
        return *made->Add<PointOfInterest>([&](PointOfInterest& one) { one.id = id; });
    }
    static bool CanBeHit(const PointOfInterest& point) {
        // Just the first hit counts, so a point with something in front of it is out of reach even
        // if it comes later in the list. An empty list is ruled out before hits[0] is read.
        auto hits = EventSystem::RaycastAll(UICamera::ToScreen(point.GetTransform().Position()));
        return !hits.empty() && hits[0].object->transform.IsChildOf(point.GetTransform());
    }
};

TEST_F(LessonDisplay, FindsPointsByTheirIdsAndLendsEachAnArrow) {
    PointOfInterest &first = AddPoint("Same", {0, 0}), &second = AddPoint("Same", {300, 0});
    EXPECT_EQ(points->GetFirstPointOfInterestByID("Same"), &first);
    // A set keeps one entry per distinct arrow, so six entries mean that no two of the six points
    // share one.
    std::set<PointOfInterestArrow*> lent;
    for (int i = 0; i < 6; i++) {
        PointOfInterest& point = AddPoint("P" + std::to_string(i), {0, 0});
        point.ActivateArrow();
        lent.insert(point.POIArrow());
    }
    EXPECT_EQ(lent.size(), 6) << "more than the pool holds";
    EXPECT_EQ(points->PointedAt().size(), 6);
    points->RetrieveAllPointOfInterests();
    EXPECT_TRUE(points->PointedAt().empty());

    Destroy(&first.GetObject());
    stage.Frames(1);
    EXPECT_EQ(points->GetFirstPointOfInterestByID("Same"), &second);
    // Checked before the unknown id is asked for, so that the one error counted afterwards belongs
    // to that lookup, which must also yield null.
    EXPECT_TRUE(stage.errors.empty());
    EXPECT_FALSE(points->GetFirstPointOfInterestByID("Nobody"));
    EXPECT_EQ(stage.errors.size(), 1);
}

TEST_F(LessonDisplay, AnArrowFollowsItsPointAndComesFromWhereThereIsRoom) {
    PointOfInterest& point = AddPoint("Key", {0, 0});
    point.ActivateArrow();
    auto* arrow = point.POIArrow()->Get<RectTransform>();
    // Half the height above the centre: 0 + 50. After the move to y = 640 the lower edge is
    // expected instead, 640 - 50 = 590.
    EXPECT_EQ(arrow->AnchoredPosition(), Vector2(0, 50)) << "on its upper edge";
    point.Get<RectTransform>()->SetAnchoredPosition({400, 640});
    stage.Frames(1);
    EXPECT_EQ(arrow->AnchoredPosition(), Vector2(400, 590))
        << "under the top of the screen it comes from below";
    // Switching the object off takes it out of PointedAt without a frame between, and switching it
    // on brings it back without a second ActivateArrow.
    point.GetObject().SetActive(false);
    EXPECT_TRUE(points->PointedAt().empty());
    point.GetObject().SetActive(true);
    EXPECT_EQ(points->PointedAt().size(), 1);
}

TEST_F(LessonDisplay, TheNightLeavesOnlyWhatIsHighlighted) {
    PointOfInterest &spoken = AddPoint("Spoken", {0, 0}), &other = AddPoint("Other", {600, 0});
    FtueHighlighter& night = *FtueHighlighter::Instance();
    night.SetFtueHighlightState(true);
    EXPECT_TRUE(CanBeHit(spoken) && CanBeHit(other)) << "nothing is spoken of";
    spoken.Highlight(true);
    stage.Frames(2);
    EXPECT_TRUE(CanBeHit(spoken));
    EXPECT_FALSE(CanBeHit(other));

    auto* frame = spoken.GetObject().GetInChildren<FtueHighlightSpot>()->Get<Plate>();
    // Two pauses are undone by a single resume, so pausing has to work as a state and not as a
    // count.
    for (int times = 0; times < 2; times++) MessageRelay::Dispatch(GameplayMobileEvent::OnPause);
    EXPECT_FALSE(frame->IsEnabled());
    MessageRelay::Dispatch(GameplayMobileEvent::OnResume);
    EXPECT_TRUE(frame->IsEnabled());
    // No frame runs before the next check: the cover must let go at once.
    spoken.Highlight(false);
    EXPECT_TRUE(CanBeHit(other));
}

TEST_F(LessonDisplay, ABubbleGoesByTheSecondPressWhileItsTextIsNotWhole) {
    RunningGame::Get().hero = [] { return "FtueH01"; };
    auto open = [&](const char* bubble) {
        ViewManager::Instance().AddView(ViewId::FtueWave1StepHQView, FtueBubbleData::ResourceLoad(bubble));
        Player::Wait(0.3f);
    };
    open("FtueWave1WelcomeBubble");
    auto* message = Player::Find("Right/Message")->Get<Label>();
    EXPECT_THAT(message->Text(), testing::HasSubstr("the HQ, recruit."));
    Player::Press("Right/Close");
    // As long as the second press gets to close the bubble, so one that had begun to close would
    // be gone by now.
    Player::Wait(0.5f);
    EXPECT_TRUE(Player::Find("Right/Message"));
    Player::Press("Right/Close");
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Find("FtueWave1StepHQView"));

    open("FtueWave1BlueprintTutorialBubble1_3");
    EXPECT_TRUE(Player::Find("Hand/Message"));
    EXPECT_FALSE(Player::Find("Hand/Close")) << "the player acts under it";
    // front() needs an entry. The message is evaluated only when the check fails, and then there
    // is one.
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

TEST_F(LessonDisplay, AMessageForOthersGoesByAPressAnywhere) {
    // The callback writes to this local by reference, so it has to outlive the view; the test ends
    // after the view has gone.
    bool isRead = false;
    ViewManager::Instance().AddView(
        ViewId::OnBoardingView,
        OnBoardingViewData{OnBoardingMessagetype::ThreatReport, [&] { isRead = true; }});
    Player::Wait(0.1f);
    Player::Press("OnBoardingView/Blocker");
    Player::Wait(0.5f);
    EXPECT_FALSE(isRead) << "by a press that was meant for what lay there before";
    Player::Press("OnBoardingView/Blocker");
    Player::Wait(0.5f);
    EXPECT_TRUE(isRead);
    EXPECT_FALSE(Player::Find("OnBoardingView"));
}

}  // namespace
}  // namespace keepfront
