/*
 * Opens the view that ends a run with figures made up by the test, and checks its texts, its keys
 * and the answer it gives when it closes. The fixture prepares a run, Open builds the data and
 * waits until the view exists, and Press clicks a key as the mouse would. Other tests go through
 * the game's own services first, to see how the score of a lost wave and the progress towards
 * unlocking heroes are counted. A test must call Open before it touches the view.
 */
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/settings/RunData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/WaveScoreService.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/rules/Skill.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/parts/tooltips/UniversalTooltipUI.h"
#include "ui/screens/runend/GameOverView.h"
#include "ui/toolkit/Formatted.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

// Members are made in this order and destroyed in reverse, so the stage is there before the player
// and the round service are asked for, and outlasts them.
struct RunEnd : testing::Test {
    Stage stage;
    RunPlayer player{"GREENS"};
    GameRoundService& round = Services::GameRoundService();
    std::vector<WindowCloseType> answers;
    GameOverView* view = nullptr;

    void SetUp() override { player.Prepare(); }

    void Open(bool isWon, int32_t roundIndex) {
        GameOverViewDataIn data{.Win = isWon,
                                .RoundIndex = roundIndex,
                                .HeroType = round.currentHeroType,
                                .FactionType = round.currentFactionType,
                                .RunData = &round.RunData()};
        // Chosen to show how figures are shortened: 99999.9 is cut to 99999 and not rounded up to
        // 100000, and 123456 becomes 123K.
        data.ResourceData = {.supply = 99999.9f, .supplyProduction = 12, .reconnaissance = 123456};
        // Collects answers in a list, so a test can tell no answer, one answer and a repeated one
        // apart.
        data.OnGameOverViewClose = [this](auto& answer) { answers.push_back(answer.CloseType); };
        ViewManager::Instance().AddView(ViewId::GameOverView, std::move(data));
        stage.Frames(3);
        view = World::Find<GameOverView>();
        ASSERT_TRUE(view);
    }
    void Press(StyledButton& button) {
        // Down and up come in separate frames, and the place is worked out anew for each, in case
        // the key has moved in between.
        for (int down : {1, 0}) {
            Input::TellMouse(UICamera::ToScreen(button.GetTransform().Position()));
            Input::TellMouseButton(0, down);
            stage.Frames(1);
        }
    }
};

TEST_F(RunEnd, ALostRunCanBeTriedAgain_AfterAMoment) {
    Open(false, 4);
    EXPECT_EQ(view->titleLabel->Text(), Texts::Find("UI.GameOver_Lose_Title"));
    EXPECT_EQ(view->supplyLabel->Text(), "99999");
    EXPECT_EQ(view->supplyProductionLabel->Text(), "[+12]");
    EXPECT_EQ(view->reconnaissanceLabel->Text(), "123K");
    EXPECT_FALSE(view->continueButton->GetObject().IsActive());
    // Pressed three frames after opening, when the key must not answer yet; the same press counts
    // after 3.2 seconds more. This keeps a click meant for the fight from starting a new run.
    Press(*view->retryButton);
    EXPECT_TRUE(answers.empty());
    stage.Run(3.2f);
    Press(*view->retryButton);
    stage.Frames(2);
    EXPECT_EQ(answers, std::vector{WindowCloseType::Retry});
    EXPECT_FALSE(ViewManager::Instance().IsViewActive(ViewId::GameOverView));
}

TEST_F(RunEnd, AWonRunGoesOnEndlessly_OnceThatIsUnlocked) {
    Open(true, round.RunData().regularWaveCount);
    EXPECT_EQ(view->titleLabel->Text(), Texts::Find("UI.GameOver_Win_Title"));
    EXPECT_TRUE(view->continueButton->GetObject().IsActive());
    // The key is shown though it can't be used, so that the player can find out from its tooltip
    // what is missing.
    EXPECT_FALSE(view->continueButton->IsInteractable());
    EXPECT_FALSE(view->retryButton->GetObject().IsActive());

    ViewManager::Instance().AddView(ViewId::TooltipView);
    stage.Run(4);
    Input::TellMouse(UICamera::ToScreen(view->continueButton->GetTransform().Position()));
    stage.Run(1);
    auto& tooltip = *ViewManager::Instance().GetView<TooltipView>(ViewId::TooltipView)->tooltipUI;
    EXPECT_TRUE(tooltip.rootTransform->GetObject().IsActive()) << "a mouse that rests there learns why";
    EXPECT_EQ(tooltip.descriptionText->Text(), Texts::Find("UI.EndlessLocked"));
}

// Nobody may add up what doesn't count.
TEST_F(RunEnd, TheScoreOfALostWaveIsTold_AndNotAdded) {
    WaveScoreService& score = Services::WaveScoreService();
    score.CurrentWaveScore = 100;
    // Makes 100 the saved total before the kills are registered. The later check for 100 then
    // proves that the lost wave's points, which must be above 0, were left out.
    score.SaveTotalScore();
    score.InitializePresaveScore();
    // Rounds count from 0, so index 4 is the fifth wave, and the tooltip must contain a 5.
    round.roundIndex = 4;
    for (int i = 0; i < 10; i++) score.RegisterEnemyKilled({EntityLabel::FoeTier6});
    round.hq->Dead(nullptr, false);
    Open(false, round.roundIndex);
    const WaveRecapUI& recap = *view->waveRecapUI;
    EXPECT_GT(score.CurrentWaveScore, 0);
    EXPECT_EQ(recap.currentWaveScoreText->Text(), FormattedNumber(score.CurrentWaveScore));
    EXPECT_THAT(recap.waveScoreTooltip->waveFactorValueTitleText->Text(), testing::HasSubstr("5"))
        << "it fell in the fifth";
    EXPECT_EQ(recap.totalScoreText->Text(), "100");
}

TEST_F(RunEnd, ItsListsSayWhichWavesTheyCount) {
    Open(false, 4);
    auto told = [&](DetailSection list) {
        view->waveRecapUI->ShowSection(static_cast<int32_t>(list));
        return view->waveRecapUI->detailsInfoLabel->Text();
    };
    EXPECT_THAT(told(DetailSection::Buildings), testing::HasSubstr("the last wave"));
    EXPECT_THAT(told(DetailSection::Breakthroughs), testing::HasSubstr("all waves"));
}

// "Build 40 buildings in one expedition", "Restore 400 health to the HQ."
TEST_F(RunEnd, CountsWhatThePlayerHasDoneInThisRun) {
    // Reads the first condition of the hero's unlock, anew at each call, so it follows what the
    // game has counted since.
    auto progress = [](const char* hero) {
        auto& unlocks = SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().LockedEntities;
        return static_cast<float>(unlocks.At(hero).UnlockableConditionsSD.begin()->second->Progression);
    };
    EXPECT_EQ(progress("F1H08"), 0) << "the headquarters was there";
    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    ASSERT_TRUE(player.Build(blueprint, player.BestPlaces(blueprint.GetBuildingData()).front()));
    EXPECT_EQ(progress("F1H08"), 1);

    HQEntity& hq = *EntityManager::Instance()->GetHQEntity();
    // Applied before any damage is done, so there is nothing to restore and the progress must stay
    // 0.
    Skill refit(SkillData::ResourceLoad("D3_07"));
    refit.ApplyEffects();
    EXPECT_EQ(progress("F1H03"), 0);
    // With 100 health gone, the same skill must add exactly 100: what counts is the health that
    // really came back.
    hq.hp -= 100;
    Skill another(SkillData::ResourceLoad("D3_07"));
    another.ApplyEffects();
    EXPECT_EQ(progress("F1H03"), 100);

    player.Lose();
    EXPECT_EQ(progress("F1H08"), 0) << "tried again";
}

// Whoever falls there has won before, and yet the lamp is out.
TEST_F(RunEnd, EndlessWavesAreCounted) {
    round.isEndlessMode = true;
    // Three rounds past the regular count, which the title tells as +3 and not as the full number
    // of the round.
    Open(false, round.RunData().regularWaveCount + 3);
    EXPECT_EQ(view->titleLabel->Text(), Texts::Find("UI.Endless") + " +3");
    EXPECT_TRUE(view->retryButton->GetObject().IsActive());
}

}  // namespace
}  // namespace keepfront
