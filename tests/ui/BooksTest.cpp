/*
 * Opens the codex, the high scores and the achievements and compares their labels, toggles and
 * panels with the saved data and the services behind them. The fixture opens and closes views by
 * id and lets two frames pass after each change, since the tests read the widgets right
 * afterwards. Where a test needs saved progress, it writes that before it opens the view. The last
 * tests leave these screens aside and check what a faction shows and which fonts a language
 * brings.
 */
#include "engine/text/Font.h"
#include "game/data/player/AchievementData.h"
#include "game/data/player/HeroData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/UpdateHandler.h"
#include "game/meta/HighscoreService.h"
#include "game/meta/achievements/AchievementsSaveComponent.h"
#include "game/meta/achievements/AchievementsService.h"
#include "game/meta/unlockables/UnlockablesSaveComponent.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "tests/game/BoardStage.h"
#include "ui/parts/cards/BuildingUI.h"
#include "ui/parts/cards/CharacterUI.h"
#include "ui/parts/cards/DoctrineUI.h"
#include "ui/parts/cards/GroupUI.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/parts/tooltips/UniversalTooltipUI.h"
#include "ui/parts/tooltips/WeaponDetailUI.h"
#include "ui/screens/books/AchievementPanel.h"
#include "ui/screens/books/AchievementView.h"
#include "ui/screens/books/CodexDetails.h"
#include "ui/screens/books/CodexView.h"
#include "ui/screens/books/HighscorePanel.h"
#include "ui/screens/books/HighscoreView.h"
#include "ui/screens/selection/HeroPortrait.h"
#include "ui/toolkit/ContentPictures.h"
#include "ui/toolkit/Formatted.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

struct Books : testing::Test {
    BoardStage stage;

    Books() { stage.Add<UpdateHandler>(); }

    template <class T>
    T& Open(int32_t view) {
        // The view is looked up only after two frames, and T has to be the class that belongs to
        // this id.
        ViewManager::Instance().AddView(view);
        stage.Frames(2);
        return *ViewManager::Instance().GetView<T>(view);
    }
    void Close(int32_t view) {
        ViewManager::Instance().RemoveView(view);
        stage.Frames(2);
    }
    template <class T>
    static std::vector<T*> In(const RectTransform& container) {
        return container.GetObject().GetAllInChildren<T>(true);
    }
    ProgressSaveData& Progress() { return Services::ProgressDataService().ProgressSaveData(); }
    // Runs after the test's own body, while the stage still exists. The first error is read only
    // when the check fails, so an empty list is not touched.
    ~Books() override { EXPECT_TRUE(stage.errors.empty()) << stage.errors.front(); }
};

TEST_F(Books, TellInWholePercentsHowFullTheyAre) {
    EXPECT_EQ(PercentDone(0, 500), 0);
    // 0.2 percent shows as 1, yet 99.3 below shows as 99: something begun does not read as
    // nothing, and something unfinished does not read as done. Neither rounding up nor rounding
    // down alone gives both.
    EXPECT_EQ(PercentDone(1, 500), 1);
    EXPECT_EQ(PercentDone(57, 100), 57);
    EXPECT_EQ(PercentDone(149, 150), 99);
    EXPECT_EQ(PercentDone(150, 150), 100);
    // A total of zero counts as nothing done and must not lead to a division by it.
    EXPECT_EQ(PercentDone(0, 0), 0);
}

// -- codex ------------------------------------------------------------------------------------

TEST_F(Books, CodexFollowsThePlayer) {
    auto& codex = Open<CodexView>(ViewId::CodexView);
    EXPECT_EQ(codex.globalProgressLabel->Text(),
              fmt::format("{}%", PercentDone(Services::UnlockablesService().GetKnownCodexCount(),
                                             Services::UnlockablesService().GetTotalCodexCount())));
    size_t doctrines = 0, counted = 0;
    for (GroupUI* group : {codex.doctrinesTier1GroupUI.Get(), codex.doctrinesTier2GroupUI.Get(),
                           codex.doctrinesTier3GroupUI.Get(), codex.doctrinesBuildingsGroupUI.Get(),
                           codex.doctrinesExpertGroupUI.Get()})
        doctrines += In<DoctrineUI>(*group->Container()).size();
    // The limits of the types, added up, give away a doctrine that is missing from the groups or
    // stands in two of them.
    for (auto& type : EnumItems<DoctrineType>())
        counted += Services::UnlockablesService().GetMaxDoctrinesForType(type.value);
    EXPECT_EQ(counted, doctrines) << "each once";
    auto heroes = In<HeroPortrait>(*codex.heroesGroupUI->Container());
    auto locked = std::ranges::find_if(heroes, [](auto* one) { return one->lockGO->IsSelfActive(); });
    ASSERT_NE(locked, heroes.end());
    std::string id = (*locked)->HeroData().name;
    codex.scrollView->SetNormalizedPosition({0, 0.5f});
    Close(ViewId::CodexView);

    // Written straight into the save while the codex is closed, so the change has to be picked up
    // when it opens again. Each condition is set to its own target, which unlocks the hero.
    auto& saved = SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().LockedEntities[id];
    saved.AlreadyDisplayed = true;
    for (auto& [key, condition] : saved.UnlockableConditionsSD)
        condition->Progression = condition->TargetValue;
    Progress().SeenFoes = {"F01"};
    Open<CodexView>(ViewId::CodexView);
    // The pointers are compared, so the codex has to keep its portraits over closing and opening,
    // in number and in order. `codex` and `locked` rely on this as well.
    EXPECT_EQ(In<HeroPortrait>(*codex.heroesGroupUI->Container()), heroes) << "nobody is shown twice";
    EXPECT_FALSE((*locked)->lockGO->IsSelfActive());
    EXPECT_TRUE(codex.foesGroupUI->titleLabel->Text().starts_with("Foes <size=70%><color=#ACB5BB>[1/"));
}

TEST_F(Books, CodexExplainsTheOneThatIsChosen) {
    auto& codex = Open<CodexView>(ViewId::CodexView);
    auto heroes = In<HeroPortrait>(*codex.heroesGroupUI->Container());
    auto foes = In<CharacterUI>(*codex.foesGroupUI->Container());
    EXPECT_TRUE(heroes[0]->StyledToggle()->IsOn());
    EXPECT_EQ(codex.details->nameLabel->Text(), heroes[0]->HeroData().heroNameLocString.Text());

    // Folds the heroes before a foe is chosen, since the toggles have to exclude each other across
    // groups, folded or not.
    codex.heroesGroupUI->OnClickFoldout();
    codex.foesGroupUI->OnClickFoldout();
    foes[1]->StyledToggle()->OnSubmit();
    EXPECT_EQ(codex.details->nameLabel->Text(), foes[1]->tooltipTrigger->getTooltipData().title);
    EXPECT_FALSE(heroes[0]->StyledToggle()->IsOn()) << "also when its group is folded";

    auto hidden = std::make_shared<int>();  // the codex hides them once more as it closes after the test
    TooltipView::OnHideTooltip() += [hidden] { ++*hidden; };
    // Scrolling is what has to hide the tooltips; the two frames let the move take effect.
    codex.scrollView->SetNormalizedPosition({0, 0.5f});
    stage.Frames(2);
    EXPECT_GT(*hidden, 0) << "a tooltip would hang beside its row";
}

TEST_F(Books, CodexExplainsWeaponsBesideTheirNames) {
    auto& tooltips = Open<TooltipView>(ViewId::TooltipView);
    auto& codex = Open<CodexView>(ViewId::CodexView);
    In<BuildingUI>(*codex.buildingsGroupUI->Container())[0]->StyledToggle()->SetIsOn(true);
    stage.Frames(2);
    auto& weapon = *codex.details->GetObject().GetInChildren<WeaponDetailUI>();
    PointerEventData tap;
    weapon.tooltipTrigger->OnPointerClick(tap);
    stage.Run(1);
    Vector3 lowerRight = tooltips.tooltipUI->backgroundTransform->WorldCorners()[3];
    // The tooltip's lower right corner has to lie less than one unit from corner 1 of the weapon's
    // rectangle, so that both meet there.
    EXPECT_LT(glm::distance(lowerRight, weapon.GetRectTransform().WorldCorners()[1]), 1);
}

// -- high scores ------------------------------------------------------------------------------

TEST_F(Books, HighscoresShowHowRunsEnded) {
    SaveSystem::GetComponent<UnlockablesSaveComponent>()->SaveData().maxDifficultyUnlocked = 2;
    HighscoreService& scores = Services::HighscoreService();
    // The three runs are entered from the highest score to the lowest, the order in which the
    // panels are checked.
    scores.RegisterHighscore(3, {.HeroId = "F2H01", .WaveId = 25, .Score = 1234567});
    scores.RegisterHighscore(3,
                             {.HeroId = "F1H01", .WaveId = 40, .Score = 1000, .Dead = true, .Endless = true});
    scores.RegisterHighscore(
        3, {.HeroId = "nobody", .WaveId = 7, .Score = 9, .Dead = true, .FrontierModCount = 12});

    auto& view = Open<HighscoreView>(ViewId::HighscoreView);
    for (size_t i = 0; i < view.toggles.size(); i++) EXPECT_EQ(view.toggles[i]->Interactable(), i < 2) << i;
    EXPECT_TRUE(view.toggles[1]->IsOn()) << "the hardest difficulty with a score comes first";
    auto panels = In<HighscorePanel>(*view.content);
    ASSERT_EQ(panels.size(), 3u);
    EXPECT_EQ(panels[0]->highscoreTxt->Text(), "1,234,567");
    EXPECT_EQ(panels[0]->waveTxt->Text(), "25");
    // The first run shows its WaveId, 25, as it is, but this one ended in defeat and shows one
    // more: 40 becomes 41.
    EXPECT_EQ(panels[1]->waveTxt->Text(), "41") << "in which the headquarters fell";
    // Background, sign, expert mark. The endless run counts as won although it ended in defeat,
    // and bears a sign; only the third has a FrontierModCount, 12, and so the expert mark.
    const std::tuple<const char*, bool, bool> looks[] = {
        {"won", false, false}, {"won", true, false}, {"lost", true, true}};
    for (size_t i = 0; i < 3; i++) {
        auto [look, hasSign, isExpert] = looks[i];
        EXPECT_EQ(panels[i]->winLoseBGImg->Look(), look) << i;
        EXPECT_EQ(panels[i]->deathOrEndlessImage->GetObject().IsSelfActive(), hasSign) << i;
        EXPECT_EQ(panels[i]->frontierModeObject->IsSelfActive(), isExpert) << i;
    }
    view.toggles[0]->SetIsOn(true);
    EXPECT_TRUE(In<HighscorePanel>(*view.content).empty());
    EXPECT_FALSE(view.expertModeObject->IsSelfActive());
    // This toggle is locked to the player, as only 0 and 1 are open, but code can still switch it
    // on.
    view.toggles[4]->SetIsOn(true);
    EXPECT_TRUE(view.expertModeObject->IsSelfActive());
}

// -- achievements -----------------------------------------------------------------------------

TEST_F(Books, AchievementsPutTheCompletedOnesFirst) {
    // Set before the stage is reopened, so the view has to find the completion among what outlasts
    // that.
    SaveSystem::GetComponent<AchievementsSaveComponent>()->SetComplete("FullHouse");
    stage.Reopen();
    auto& view = Open<AchievementView>(ViewId::AchievementsView);
    size_t listed = 0;
    for (const CategoryAssignments& category : view.categoryAssignments)
        listed += In<AchievementPanel>(*category.content).size();
    EXPECT_EQ(listed, Services::AchievementsService().GetActiveAchievements().size()) << "each has its place";
    auto heroes = In<AchievementPanel>(*view.categoryAssignments[0].content);
    EXPECT_EQ(heroes[0]->title->Text(), "Full House");
    EXPECT_TRUE(heroes[0]->checkMark->IsSelfActive());
    EXPECT_EQ(heroes[1]->title->Text(), "The Lamp Still Burns") << "the others keep their order";
    // Depends on how many achievements the data holds, so it can move when some are added or taken
    // away.
    EXPECT_EQ(view.pourcentageComplete->Text(), "2%");
}

// He left the end of his run before it told him.
TEST_F(Books, AchievementsCountAHeroAsSoonAsTheCodexHasHim) {
    const UnlockablesService& codex = Services::UnlockablesService();
    auto count = [] {
        return Services::AchievementsService().GetAchievementProgress("FullHouse")[0].current;
    };
    stage.Frames(2);
    const float before = count();
    GameplayUnlockMessages::WaveEnded("F1H01", 7);
    // Drops the unlocks still waiting to be shown; the hero has to count even though no screen has
    // announced him.
    Services::UnlockablesService().CleanUnshownedUnlockedFeatures();
    stage.Frames(2);
    EXPECT_GT(count(), before);
    EXPECT_EQ(count(), codex.GetCountHeroUnlocked(""));
}

TEST_F(Books, AchievementsHaveAPictureEach) {
    for (const AchievementData* one : Database::All<AchievementData>())
        EXPECT_TRUE(ContentPictures::Of(*one)) << one->name;
}

// -- what belongs to a faction or a language --------------------------------------------------

TEST_F(Books, ShowOnlyWhatBelongsToTheFaction) {
    // The second faction has no entry in the template, and what is listed for Faction1 is shown in
    // its stead.
    for (auto [faction, shown] : {std::pair("Faction2", "Forge"), {"FtueFaction", "Line"}}) {
        Services::GameRoundService().currentFactionType = faction;
        SceneObject* made = Template::FromText(R"({
            "PerFactionDisplay": {"perFactionGos": [{"factionType": "Faction1", "gos": ["Line"]},
                                                    {"factionType": "Faction2", "gos": ["Forge"]}]},
            "children": [{"name": "Line"}, {"name": "Forge"}]
        })",
                                               "Signs")
                                ->Instantiate();
        stage.Frames(1);
        for (const char* name : {"Line", "Forge"})
            EXPECT_EQ(made->transform.Find(name)->object.IsActive(), name == std::string_view(shown))
                << faction;
    }
}

TEST_F(Books, ALanguageBringsItsSigns) {
    ViewManager::Instance();
    Font& font = *Assets::Load<Font>("Inter-Medium");
    // A different fallback to start with, so the check below fails unless setting the language
    // replaces the list.
    font.fallbacks = {"Inter-Bold"};
    Texts::SetLanguage("ko");
    EXPECT_EQ(font.fallbacks, std::vector{Texts::Find("UI.Font_Path_Regular")});
    // The Korean letters put the whole text on the fallback's scale, digits and percent sign
    // included; the same "20%" without them keeps scale 1.
    for (const PlacedLetter& letter : font.Shape("20%늘어요").letters)
        EXPECT_EQ(letter.scale, font.fallbackScale) << "numbers are as light as what stands beside them";
    for (const PlacedLetter& letter : font.Shape("20% HQ").letters) EXPECT_EQ(letter.scale, 1);

    Texts::SetLanguage("ru");
    Font& title = *Assets::Load<Font>("BebasNeue-Bold");
    // The language is Russian here, yet Korean and Chinese letters have to come out at the
    // fallback's scale too.
    for (const PlacedLetter& letter : title.Shape("한국어简体中文").letters)
        EXPECT_EQ(letter.scale, title.fallbackScale) << "whoever looks for his language reads its name";
}

}  // namespace
}  // namespace keepfront
