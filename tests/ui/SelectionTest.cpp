/*
 * Checks the screen where a run is put together: faction, hero, difficulty, challenges and the
 * start itself. Each test opens it on a board stage, then switches toggles, calls its click
 * handlers or sends touches, and lets frames pass before it looks at the view or at the services
 * behind it. Unlocks and changed hero settings are made before the view is opened. The back signal
 * appears in several tests, as it has to leave whatever is uppermost and no more.
 */
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "game/data/player/HeroData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/UpdateHandler.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/SkillService.h"
#include "tests/game/BoardStage.h"
#include "tools/FingerPlayer.h"
#include "ui/screens/selection/CharacterSelectionView.h"
#include "ui/screens/selection/FactionPanelUI.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/controls/StyledControls.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

struct Selection : testing::Test {
    BoardStage stage;

    // Adds the update handler first and lets two frames pass, so the view is running when a test
    // gets it. Meant to be called once in a test, since each call adds another handler.
    CharacterSelectionView& Open() {
        stage.Add<UpdateHandler>();
        ViewManager::Instance().AddView(ViewId::CharacterSelectionView, BasicWindowDataIn{});
        stage.Frames(2);
        return *ViewManager::Instance().GetView<CharacterSelectionView>(ViewId::CharacterSelectionView);
    }
};

TEST_F(Selection, WhoeverOpensAFactionLeadsIt) {
    CharacterSelectionView& view = Open();
    // Asks the service anew each time, so it reports the present leader and not the one at the
    // start.
    auto leads = [] { return Services::GameRoundService().currentFactionType; };
    EXPECT_EQ(leads(), "Faction1");
    // Goes to the second faction, back, there again and then to the third, so a faction must also
    // open after it has been folded. Index 2 stands for "Faction3".
    for (size_t faction : {1, 0, 1, 2}) {
        if (faction == 2) view.randomHeroToggle->SetIsOn(true);
        view.factionToggle[faction]->SetIsOn(true);
        stage.Run(0.3f);
        EXPECT_EQ(leads(), "Faction" + std::to_string(faction + 1));
        for (size_t i : {0, 1, 2})
            EXPECT_EQ(view.factionPanelUIs[i]->heroCanvasGroup->GetObject().IsActive(), i == faction);
    }
    // It was switched on just before the third faction was opened, so opening a faction must have
    // cleared it.
    EXPECT_FALSE(view.randomHeroToggle->IsOn());
}

TEST_F(Selection, HasRoomForMoreThanTenHeroesOfAFaction) {
    // The list is extended before the view is opened, as the portraits are made from it. The first
    // hero is added twice, which brings this faction to the 12 portraits expected below.
    auto& order = GlobalSettingsData::Instance().heroesSettings.heroesOrder;
    for (int more = 0; more < 2; more++) order.push_back(order.front());
    const FactionPanelUI& panel = *Open().factionPanelUIs[0];
    EXPECT_EQ(panel.GetObject().GetAllInChildren<HeroPortrait>(true).size(), 12u);
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

TEST_F(Selection, AFoldedFactionOpensWhereverItIsPressed) {
    CharacterSelectionView& view = Open();
    Vector2 middle = UICamera::ToScreen(view.factionPanelUIs[1]->GetTransform().Position());
    std::vector<RaycastHit> hits = EventSystem::RaycastAll(middle);
    ASSERT_FALSE(hits.empty());
    // The first hit must lead up to the faction's own toggle. Anything else lying over the folded
    // panel would swallow the press.
    EXPECT_EQ(hits[0].object->GetInParents<StyledToggle>(), view.factionToggle[1].Get());
}

TEST_F(Selection, AFingerThatSweepsOverAFoldedFactionOpensItAndOverTheOpenOneTheNext) {
    CharacterSelectionView& view = Open();
    // Puts a finger on the middle of a panel, lifts it the given way to the side a frame later,
    // and returns the index of the faction then open. The search counts on one toggle being on.
    auto sweep = [&](size_t faction, float way) {
        const Vector2 from = UICamera::ToScreen(view.factionPanelUIs[faction]->GetTransform().Position());
        Input::TellTouch(0, TouchPhase::Began, from);
        stage.Frames(1);
        Input::TellTouch(0, TouchPhase::Ended, from + Vector2(way, 0));
        stage.Run(0.3f);
        size_t open = 0;
        while (!view.factionToggle[open]->IsOn()) open++;
        return open;
    };
    // Each sweep starts from what the one before left open. The first two go over folded panels
    // and open just these. The last two go over the open one and wrap round: to the right from 0
    // leads to 2, to the left from 2 back to 0.
    EXPECT_EQ(sweep(1, -60), 1u);
    EXPECT_EQ(sweep(0, 60), 0u);
    EXPECT_EQ(sweep(0, 60), 2u);
    EXPECT_EQ(sweep(2, -60), 0u);
}

TEST_F(Selection, AClosedFactionTellsHowItOpens) {
    CharacterSelectionView& view = Open();
    for (size_t faction : {0, 1, 2}) {
        const FactionPanelUI& panel = *view.factionPanelUIs[faction];
        // Only the first faction is open to the player here; the other two must show both the
        // locked look and a text.
        EXPECT_EQ(panel.disabledFactionEnabledElements.at(0)->IsActive(), faction > 0);
        EXPECT_EQ(panel.unlockText->Text().empty(), faction == 0);
    }
}

TEST_F(Selection, ALockedHeroNamesAllThatOpensHim) {
    // Sent before the view opens, so one of the two conditions is already met. It still has to be
    // listed, as (1/1).
    GameplayUnlockMessages::ExpeditionWon("F1H01", 1);
    const FactionPanelUI& panel = *Open().factionPanelUIs[0];
    for (auto* portrait : panel.GetObject().GetAllInChildren<HeroPortrait>(true)) {
        // Choosing the locked hero is what brings up his text in the panel.
        if (portrait->HeroData().name == "F1H10") portrait->StyledToggle()->SetIsOn(true);
    }
    EXPECT_EQ(panel.heroUnlockText->Text(),
              "Win an expedition with Commissar Anysia. <b>(1/1)</b>\n"
              "Win an expedition with Marshal Vale. <b>(0/1)</b>");
}

TEST_F(Selection, ChallengesCountAtOnceAndStayOnTheirPage) {
    Services::UnlockablesService().UnlockDifficultyLevel(5);
    CharacterSelectionView& view = Open();
    const SkillService& skills = Services::SkillService();
    auto difficulty = [&](size_t value) { view.difficultyUIs[value]->StyledToggle()->SetIsOn(true); };
    // Three ways off the page: another difficulty, the previous button and the back signal. Each
    // must clear the challenges alike.
    const std::function<void()> ways[] = {[&] { difficulty(2); }, [&] { view.OnClickPreviousButton(); },
                                          [] { CameraControl::Instance().onReturn(); }};
    for (auto& leave : ways) {
        // Chosen again in each pass, because the first way leaves difficulty 2 behind.
        difficulty(5);
        view.OnClickNextButton();
        stage.Frames(2);
        view.OnClickTooltips();
        const SceneObject& help = *view.expertModeView->tooltipUI->rootGO;
        EXPECT_TRUE(help.IsActive());
        for (auto* challenge : view.GetObject().GetAllInChildren<ChallengeUI>(true)) {
            // From the second pass on this also shows that leaving has reset the toggles
            // themselves and not only the service.
            EXPECT_FALSE(challenge->styledToggle->IsOn());
            challenge->styledToggle->SetIsOn(true);
        }
        // Read while the page is still open: the challenges count as soon as they are switched on,
        // without a further step.
        EXPECT_EQ(skills.CurrentHelpLevel, 3);
        EXPECT_FALSE(help.IsActive()) << "it lies over challenges";
        leave();
        EXPECT_FALSE(view.expertGO->IsActive());
        EXPECT_TRUE(skills.OwnedExpertSkillDatas.empty());
        EXPECT_EQ(skills.ExpertScore, 0);
        EXPECT_EQ(skills.CurrentHelpLevel, 0);
    }
}

TEST_F(Selection, WhatAQuestionMarkOpensItCloses_AndThePlayerPressesNothingThroughIt) {
    Services::UnlockablesService().UnlockDifficultyLevel(5);
    CharacterSelectionView& view = Open();
    // Presses as often as told with no wait between, and only then lets time pass, so two presses
    // make a quick double click.
    auto press = [](const SceneObject& target, int times = 1) {
        while (times--) FingerPlayer::PressScreen(FingerPlayer::MiddleOf(target));
        FingerPlayer::Wait(0.7f);
    };
    const SceneObject &explain = *FingerPlayer::Find("Chance/Explain"),
                      &heroes = view.factionTooltips[0]->GetObject(),
                      &own = view.expertModeView->tooltipUI->GetObject(),
                      &help = *view.expertModeView->tooltipUI->rootGO;
    // A double click must open the explanation like a single one, instead of opening and closing
    // it again.
    for (const int clicks : {1, 2}) {
        press(explain, clicks);
        EXPECT_TRUE(heroes.IsActive()) << clicks;
        press(explain);
        EXPECT_FALSE(heroes.IsActive());
    }
    view.OnClickNextButton();
    FingerPlayer::Wait(1);
    for (const SceneObject* first : {&explain, &own}) {
        // Either question mark opens the help, and it closes by the same mark or by a press on the
        // help itself. In the second case it is opened with a double click, so that is tried here
        // as well.
        for (const SceneObject* second : {first, &help}) {
            press(*first, second == first ? 1 : 2);
            EXPECT_TRUE(help.IsActive());
            press(*second);
            EXPECT_FALSE(help.IsActive());
        }
    }
    // The help was pressed where it lies over the challenges. Had a press gone through, one of
    // them would be owned now.
    EXPECT_TRUE(Services::SkillService().OwnedExpertSkillDatas.empty());
}

TEST_F(Selection, EscapeGoesOneStepBack) {
    Services::UnlockablesService().UnlockDifficultyLevel(5);
    CharacterSelectionView& view = Open();
    // Sends the back signal and tells whether the selection is still open. Where it must be, the
    // result is asserted, since the view is used again afterwards.
    auto escape = [&] {
        CameraControl::Instance().onReturn();
        stage.Frames(2);
        return ViewManager::Instance().IsViewActive(ViewId::CharacterSelectionView);
    };
    view.OnClickNextButton();
    stage.Frames(2);
    view.GetObject().GetInChildren<ChallengeUI>(true)->styledToggle->SetIsOn(true);
    // The help is opened after the challenge is switched on, because switching one on closes it.
    view.OnClickTooltips();
    ASSERT_TRUE(escape());
    EXPECT_FALSE(view.expertModeView->tooltipUI->rootGO->IsActive());
    // Closing the help costs nothing: the challenge stays chosen until the page itself is left.
    EXPECT_EQ(Services::SkillService().OwnedExpertSkillDatas.size(), 1u);
    ASSERT_TRUE(escape());
    EXPECT_FALSE(view.expertGO->IsActive());

    // Back on the first page the same handler opens the faction's tooltip, which takes a step of
    // its own before the view closes.
    view.OnClickTooltips();
    stage.Frames(2);
    EXPECT_TRUE(view.factionTooltips[0]->GetObject().IsActive());
    ASSERT_TRUE(escape());
    EXPECT_FALSE(view.factionTooltips[0]->GetObject().IsActive());
    EXPECT_FALSE(escape()) << "to the title";
}

TEST_F(Selection, AsksBeforeASavedRunIsLost) {
    ProgressSaveData& saved = Services::ProgressDataService().ProgressSaveData();
    saved.HeroType = "F1H01";
    int starts = 0;
    CharacterSelectionView& view = Open();
    // Replaces the empty data from Open with a callback that counts the starts.
    view.SetViewData({BasicWindowDataIn{[&](auto&) { starts++; }}});
    // Sets the round of the saved run, presses start and returns the question, or null if none was
    // asked.
    auto start = [&](int32_t round) {
        saved.RoundIndex = round;
        view.OnClickStartButton();
        stage.Run(1);
        return ViewManager::Instance().GetView<BasicWindow>(ViewId::ReplaceRunView);
    };
    // Refusing by the back signal must do the same as No: the question goes and no run starts. The
    // second pass also shows that it is asked again.
    for (auto& refuse :
         {std::function<void(BasicWindow&)>([](auto&) { CameraControl::Instance().onReturn(); }),
          std::function<void(BasicWindow&)>(
              [](auto& question) { question.CloseWindow(BasicWindowCloseType::No); })}) {
        BasicWindow* question = start(7);
        ASSERT_TRUE(question);
        refuse(*question);
        stage.Run(1);
        EXPECT_EQ(starts, 0);
    }
    start(7)->CloseWindow(BasicWindowCloseType::Yes);
    stage.Run(1);
    EXPECT_EQ(starts, 1);
    // With round 0 no question comes and the run starts at once, which makes the second start.
    EXPECT_FALSE(start(0)) << "nothing would be lost";
    EXPECT_EQ(starts, 2);
}

}  // namespace
}  // namespace keepfront
