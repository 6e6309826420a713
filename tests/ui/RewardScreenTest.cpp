/*
 * Plays the player at the end of a wave and at a special reward: it opens the view, presses its
 * way through, and checks what is shown and which card comes out. The fixture sets the round
 * before it opens the wave end view, and the callback it passes along stores the card and then
 * removes the view. So a test reads the outcome from the stored cards and from whether the view is
 * still there. Presses and keys need waits between them, and several tests are about just how long
 * these are. Crate items, timeline and recap are also made straight from their templates, without
 * the view around them.
 */
#include "engine/core/Colors.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "game/Services.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/Skill.h"
#include "presentation/camera/BackKey.h"
#include "tests/KnownThreats.h"
#include "tests/Stage.h"
#include "tools/FingerPlayer.h"
#include "tools/RunPlayer.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/parts/tooltips/UniversalTooltipTrigger.h"
#include "ui/screens/waveend/SpecialRewardView.h"
#include "ui/screens/waveend/WaveEndView.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

using Player = FingerPlayer;

// Members are built in the order they stand here, so the stage and the run player exist before the
// services are fetched, and they go last when the test ends. The framework makes a new fixture for
// each test, so no card is carried over.
struct RewardScreen : testing::Test {
    Stage stage;
    RunPlayer player{"GREENS"};
    GameRoundService& round = Services::GameRoundService();
    CurrenciesService& money = Services::CurrenciesService();
    ViewManager& views = ViewManager::Instance();
    // The cards the views handed over, in order. Its size tells a choice that came once from one
    // that came twice or not at all.
    std::vector<BundleCard> taken;

    void SetUp() override {
        KeepKnownThreats();
        player.Prepare();
    }

    // Closed by whoever opened it, as soon as he has the card.
    auto Take(int32_t view) {
        // The view id is captured by value, as Take has returned long before a card is chosen. The
        // card is copied before the view is removed, so nothing has to be read from it afterwards.
        // The callback holds the fixture's address and must not outlive the test.
        return [this, view](const BundleCard& card) {
            taken.push_back(card);
            views.RemoveView(view);
        };
    }
    // The round service gets the index before the view is added, and the view data carries the
    // same number, so both agree from the start. The reference that comes back is good only until
    // the view is removed, which taking a card does.
    WaveEndView& OpenWaveEnd(int32_t roundIndex) {
        round.roundIndex = roundIndex;
        views.AddView(ViewId::WaveEndView,
                      WaveEndViewData{.WaveId = roundIndex, .OnCardSelected = Take(ViewId::WaveEndView)});
        return *views.GetView<WaveEndView>(ViewId::WaveEndView);
    }
    // Needs an open wave end view that still shows its recap. When it returns, the crates can be
    // inspected and pressed.
    static void GoOnToTheCrates() {
        Player::WaitFor("WaveEndView/Content/Continue", 3);
        Player::Wait(0.3f);
        Player::Press("WaveEndView/Content/Continue");
        Player::Wait(1);
    }
};

TEST_F(RewardScreen, AfterTheRecapThePlayerTakesOneCrate) {
    money.Set(CurrencyType::Supply, 100);
    WaveEndView& view = OpenWaveEnd(4);
    EXPECT_EQ(view.CurrentState(), WaveEndState::Start);
    // Only the displayed amount changes, and only after the view has opened. The bar must show 70,
    // not the 100 that was set before, so it has to follow the display value while it is open.
    money.GetCurrency(CurrencyType::Supply).Set(CurrencySpace::Display, 70);
    EXPECT_EQ(view.resourcesBars[0]->currentValueText->Text(), "70") << "the rest of a purchase";
    GoOnToTheCrates();
    EXPECT_EQ(view.CurrentState(), WaveEndState::Reinforcement);
    const auto& crates = view.reinforcement->bundleContainer->cardsUI;
    // Asserted, as crates 0 and 1 are indexed below.
    ASSERT_EQ(crates.size(), 3u);
    EXPECT_FALSE(Player::Find("Reinforcement/TakeAll"));
    EXPECT_FALSE(Player::Find("Reinforcement/Next"));
    // Counted now, because the crates are gone with the view by the time the card is compared.
    size_t items = crates[1]->cardItemsUI.size();

    // Two submits with no wait between them. The first one wins: one card arrives, with as many
    // items as crate 1 held, and the submit on crate 0 adds none.
    crates[1]->button->OnSubmit();
    crates[0]->button->OnSubmit();
    Player::Wait(1.5f);
    ASSERT_EQ(taken.size(), 1u);
    EXPECT_EQ(taken[0].items.size(), items);
    // Being inactive and being gone are checked apart: the view must no longer count as active
    // here, while its object gets 2 more before it has to be destroyed.
    EXPECT_FALSE(views.IsViewActive(ViewId::WaveEndView));
    Player::Wait(2);
    EXPECT_FALSE(World::Find<WaveEndView>()) << "nothing of it is left";
    // The message is evaluated only when the check fails, so front() is never called on an empty
    // list.
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

// The middle one comes where he has gone on. His hand trembles.
TEST_F(RewardScreen, WhoOnlyPressesOnTakesNoCrate) {
    OpenWaveEnd(4);
    Player::WaitFor("WaveEndView/Content/Continue", 3);
    Player::Wait(0.3f);
    // The point is kept from before the first press, since the later ones must land there whatever
    // lies under it by then.
    const Vector2 place = Player::MiddleOf(*Player::Find("WaveEndView/Content/Continue"));
    for (int press = 0; press < 8; press++) {
        // Even presses hit the point itself, odd ones 12 beside it. Eight presses with 0.2 after
        // each make a hurried series of 1.6, and none of them may take a crate.
        Player::PressScreen(place + Vector2(press % 2 * 12, 0));
        Player::Wait(0.2f);
    }
    EXPECT_TRUE(Player::Find("WaveEndView/Peek")) << "he still chooses";
    // After this pause the same point is pressed once more, and now it does take a crate. So the
    // hurried presses were held back by their timing, not by their place.
    Player::Wait(1);
    Player::PressScreen(place);
    Player::Wait(1.5f);
    EXPECT_EQ(taken.size(), 1u);
}

// Some waves have brought news there. Who goes to another crate has seen them.
TEST_F(RewardScreen, WhoPressesContinueTwiceStillChooses) {
    // Each pass opens a new view, presses Continue and then the same place again after 1, which
    // must not choose. The crate is then picked by hand or by arrow and Return, so both ways have
    // to work after the ignored press.
    for (const bool isByHand : {true, false}) {
        OpenWaveEnd(4);
        Player::WaitFor("WaveEndView/Content/Continue", 3);
        Player::Wait(0.3f);
        const Vector2 place = Player::MiddleOf(*Player::Find("WaveEndView/Content/Continue"));
        Player::PressScreen(place);
        Player::Wait(1);
        Player::PressScreen(place);
        ASSERT_TRUE(Player::Find("WaveEndView/Peek"));
        if (isByHand) {
            Player::Press("Card_1/Box");
        } else {
            for (Key key : {Key::Right, Key::Return}) Player::Type(static_cast<int>(key));
        }
        // Checked without a wait: the peek button has to go at once when a crate is chosen, not
        // when the view closes.
        EXPECT_FALSE(Player::Find("WaveEndView/Peek"));
        // Lets the old view go before the next pass opens another one under the same id.
        Player::Wait(2);
    }
}

// The third wave brings the first threat, and two rounds before the next one the reinforcement is larger.
TEST_F(RewardScreen, ABeatenThreatBringsEverything_AndALargePackFitsWhereItCanBeRead) {
    WaveEndView& view = OpenWaveEnd(3);
    GoOnToTheCrates();
    ReinforcementUI& section = *view.reinforcement;
    size_t items = 0;
    // Here the crates are no choice: none can be pressed by itself. Their items are added up, to
    // be compared with the one card that TakeAll hands over.
    for (const Ref<BundleCardUI>& crate : section.bundleContainer->cardsUI) {
        EXPECT_FALSE(crate->button->Interactable());
        items += crate->cardItemsUI.size();
    }
    Player::Press("Reinforcement/TakeAll");
    Player::Wait(4);
    ASSERT_EQ(taken.size(), 1u);
    EXPECT_EQ(taken[0].items.size(), items);

    // Finds the first round from 4 on that has a threat two waves later. If wave 9 were the next
    // threat, the search would stop at 7.
    int32_t boosted = 4;
    while (!RunningGame::Get().isWaveAThreat(boosted + 2)) boosted++;
    // Four crates instead of the three of an ordinary round, and they still fit without paging, so
    // there is no Next button.
    EXPECT_EQ(OpenWaveEnd(boosted).reinforcement->bundleContainer->cardsUI.size(), 4u);
    GoOnToTheCrates();
    EXPECT_FALSE(Player::Find("Reinforcement/Next"));
    Player::Press("Card_4/Box");
    Player::Wait(4);

    // Two skills made from the same data are both applied before the view opens. Together they
    // enlarge the pack so far that it needs pages.
    Skill more(SkillData::ResourceLoad("F1H06S01")), yetMore(SkillData::ResourceLoad("F1H06S01"));
    more.ApplyEffects();
    yetMore.ApplyEffects();
    OpenWaveEnd(boosted);
    GoOnToTheCrates();
    EXPECT_FALSE(Player::CanPress("Reinforcement/Previous"));
    // Pages on to the end. The bound of 5 keeps a button that never gives out from looping for
    // good; the checks below then fail instead.
    for (int press = 0; press < 5 && Player::CanPress("Reinforcement/Next"); press++) {
        Player::Press("Reinforcement/Next");
        Player::Wait(0.6f);
    }
    EXPECT_FALSE(Player::CanPress("Reinforcement/Next"));
    EXPECT_TRUE(Player::CanPress("Reinforcement/Previous"));
    // Failed EXPECTs above don't leave the test, so the effects are taken back in any case. An
    // ASSERT between applying and here would skip this.
    more.RevertEffects();
    yetMore.RevertEffects();
}

// Two rounds before he comes, the crates that can answer him tell who he is; with No Warning they keep it.
TEST_F(RewardScreen, TheLastFoeIsKnownBeforeTheCrateIsChosen) {
    const ThreatLevel& last = *Services::EnemySwarmService().ThreatLevels().back();
    const std::string& name = last.predeterminedSwarms.at(0)->characterId->characterNameLocString.Text();
    // Opens the view the given number of waves before the last regular one, notes whether the
    // foe's name is shown, and closes it again. With 20 regular waves and 3 ahead that is round
    // 17. The answer is worked out before the view is removed, since the label belongs to it.
    auto isNamed = [&](int32_t wavesAhead) {
        const WaveEndView& view = OpenWaveEnd(round.RunData().regularWaveCount - wavesAhead);
        const Label& words = *view.reinforcement->reinforcementDescription;
        // A hidden label counts as silent, whatever text it still holds.
        const bool isIt = words.GetObject().IsSelfActive() && words.Text().find(name) != std::string::npos;
        views.RemoveView(ViewId::WaveEndView);
        Player::Wait(3);
        return isIt;
    };
    // Four ahead comes first, so that the check for no announcement runs before the opening that
    // makes one. The name on the screen and the entry among the announced foes must appear
    // together.
    for (int32_t wavesAhead : {4, 3}) {
        EXPECT_EQ(isNamed(wavesAhead), wavesAhead == 3);
        EXPECT_EQ(RunningGame::Get().announcedFoes().Contains(&*last.predeterminedSwarms.at(0)->characterId),
                  wavesAhead == 3)
            << "one of them answers him";
    }
    GlobalSettingsData::Instance().SetRunData(6);  // where challenges are chosen
    EXPECT_TRUE(isNamed(1));
    // The distance stays at 1, where the name has just been shown, so its absence can only come
    // from the skill.
    Skill noWarning(SkillData::ResourceLoad("FM06"));
    noWarning.ApplyEffects();
    EXPECT_FALSE(isNamed(1));
    noWarning.RevertEffects();
}

TEST_F(RewardScreen, EscapeLeavesTheListsAndTheBoard_AndThenPauses) {
    const WaveEndView& view = OpenWaveEnd(4);
    Player::WaitFor("WaveEndView/Content/Continue", 3);
    Player::Wait(0.3f);
    Player::Press("Recap/Buildings");
    Player::Wait(0.3f);
    EXPECT_TRUE(Player::Find("Recap/Details"));
    // The first way back closes just the list of buildings; the recap stays, and Continue can
    // still be pressed.
    BackKey::Press();
    EXPECT_FALSE(Player::Find("Recap/Details"));

    GoOnToTheCrates();
    Player::Press("WaveEndView/Peek");
    Player::Wait(0.4f);
    // While he looks at the board, the key ends the look and must not open the pause menu as well.
    BackKey::Press();
    Player::Wait(0.4f);
    EXPECT_FALSE(views.IsViewActive(ViewId::PauseMenuView));

    views.AddView(ViewId::TooltipView);
    const auto& items = view.reinforcement->bundleContainer->cardsUI[0]->cardItemsUI;
    // Not every item has something to explain, so the first one with an active trigger is taken.
    // The assertion guards the iterator, which is dereferenced right after.
    auto item =
        std::ranges::find_if(items, [](auto& one) { return one->tooltipTrigger->GetObject().IsActive(); });
    ASSERT_NE(item, items.end());
    Player::Press((*item)->tooltipTrigger->GetObject());
    EXPECT_TRUE(TooltipView::IsActive(*(*item)->tooltipTrigger));
    // Three presses in a row, each doing one thing: the first closes the tooltip, the second opens
    // the pause menu, the third closes it.
    BackKey::Press();
    EXPECT_FALSE(TooltipView::IsActive(*(*item)->tooltipTrigger));
    EXPECT_FALSE(views.IsViewActive(ViewId::PauseMenuView));
    BackKey::Press();
    EXPECT_TRUE(views.IsViewActive(ViewId::PauseMenuView));
    BackKey::Press();
    EXPECT_FALSE(views.IsViewActive(ViewId::PauseMenuView));
}

// What is open stays until the next tap, and lies over a crate.
TEST_F(RewardScreen, WhoTapsAnExplanationTakesNoCrate) {
    const WaveEndView& view = OpenWaveEnd(4);
    GoOnToTheCrates();
    views.AddView(ViewId::TooltipView);
    // A touch that begins and ends at the same place with no time between, sent straight to the
    // input. PressScreen stands for the mouse in this test.
    auto tap = [](const Vector2& place, float wait) {
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Input::TellTouch(0, phase, place);
        Player::Wait(wait);
    };
    const BundleCardUI* crate = view.reinforcement->bundleContainer->cardsUI[0];
    const auto corners = crate->GetRectTransform().WorldCorners();
    // A point a third of the way from corner 1 to corner 2, then moved by 20 on the screen. With x
    // values of 0 and 300 it lies at 100. It has to be on the crate and under the opened
    // explanation at once.
    const Vector2 top = UICamera::ToScreen((corners[1] * 2.0f + corners[2]) / 3.0f) - Vector2(0, 20);
    for (const bool isOpenedByMouse : {true, false}) {
        const Vector2 hero = Player::MiddleOf(view.heroUI->GetObject());
        isOpenedByMouse ? Player::PressScreen(hero) : tap(hero, 0);
        Player::Wait(1.5f);
        // Without this the taps below would prove nothing, as they would not meet the explanation
        // at all.
        ASSERT_TRUE(TooltipView::Covers(top));
        // The first tap only closes the explanation. The second follows 0.4 later and lands on the
        // bare crate, but must not take it yet.
        tap(top, 0.4f);
        EXPECT_FALSE(TooltipView::Covers(top));
        tap(top, 0.2f);
        EXPECT_TRUE(Player::Find("WaveEndView/Peek")) << "a slow double tap is for the box, too";
    }
    // This tap comes 0.6 after the one that closed the explanation and 0.2 after the ignored one,
    // and it counts. An ignored tap must therefore not start the delay anew.
    tap(top, 1.5f);
    EXPECT_EQ(taken.size(), 1u);
}

TEST_F(RewardScreen, ADoctrineExplainsItsKeywordsAtItsMedal) {
    // Makes a single crate item for a doctrine and returns the keywords its tooltip would explain.
    // The tooltip data is asked for only when the trigger is active; otherwise the list is empty.
    const auto told = [&](const char* doctrine) {
        auto* item = Template::Load("waveend/CrateItem")
                         ->Instantiate(&views.MainUICanvas().GetTransform())
                         ->Get<BundleCardItemUI>();
        item->Initialize({.skillData = &SkillData::ResourceLoad(doctrine)}, false);
        const bool explains = item->tooltipTrigger->GetObject().IsActive();
        return explains ? item->tooltipTrigger->getTooltipData().properties : std::vector<std::string>();
    };
    // The whole list is compared, so a second keyword would fail just as a missing one.
    EXPECT_EQ(told("D1_23"), std::vector{PropertyTexts::GetPropertyText("Detection")});
    EXPECT_EQ(told("D1_01"), std::vector<std::string>()) << "more damage needs no words";
}

TEST_F(RewardScreen, ASpecialRewardLetsThePlayerLookAtTheBoardBeforeHeTakesIt) {
    const SkillData& source = SkillData::ResourceLoad("D3_10");
    views.AddView(ViewId::SpecialRewardView,
                  SpecialRewardViewData{
                      .RewardData = SpecialRewardData(SpecialRewardStaticData::Get("Doctrines"), &source),
                      .OnCardSelected = Take(ViewId::SpecialRewardView)});
    auto* view = views.GetView<SpecialRewardView>(ViewId::SpecialRewardView);
    EXPECT_EQ(view->titleField->Text(), source.skillTitleLocString.Text());
    EXPECT_EQ(view->codeField->Text(), source.Code());
    Player::Wait(1);
    ASSERT_EQ(view->bundleContainer->cardsUI.size(), 3u);

    // Starts as true, so that false below can only come from a signal. The listener is added after
    // the view has opened and hears just what changes from then on.
    bool isFrozen = true;
    CameraControl::Instance().onRequestInputFreeze.Add([&](bool freeze) { isFrozen = freeze; });
    Player::Type(static_cast<int>(Key::Space));
    Player::Wait(0.4f);
    EXPECT_FALSE(isFrozen);
    // Press throws when it can't reach its target, which shows that the cards are really away and
    // not merely covered.
    EXPECT_THROW(Player::Press("Card_2/Box"), std::exception) << "it isn't there as long as he looks";
    BackKey::Press();
    Player::Wait(0.4f);
    EXPECT_TRUE(isFrozen);

    // The same press that threw before works again after the return.
    Player::Press("Card_2/Box");
    Player::Wait(0.2f);
    EXPECT_EQ(taken.size(), 1u);
}

TEST_F(RewardScreen, TheTimelineShowsTheWavesRoundThePresentOne) {
    // Returns how many marks there are and how many waves lie before the first. The second number
    // is the waves already won less the marks coloured as won. For round 19 of 30, 18 are won and
    // 9 marks are coloured, so 9 waves are left out and the marks run from 10 to 29.
    auto marks = [&](int32_t roundIndex, int32_t waves) {
        auto* made = Template::Load("waveend/Timeline")->Instantiate(&views.MainUICanvas().GetTransform());
        auto* timeline = made->Get<WaveTimelineUIController>();
        timeline->InitializeWaveMarks(roundIndex, waves);
        int32_t won = 0;
        for (const Ref<WaveMark>& mark : timeline->waveMarks)
            won += mark->stroke->GetColor() == *NamedColor("bone");
        return std::pair(static_cast<int32_t>(timeline->waveMarks.size()), roundIndex - 1 - won);
    };
    // waves, those before the first mark
    EXPECT_EQ(marks(7, 20), std::pair(20, 0));
    EXPECT_EQ(marks(19, 30), std::pair(20, 9)) << "there is always something to come";
    // From here on the last mark is wave 30, so round 25 gives the same window as round 20 and
    // only more of it is won.
    EXPECT_EQ(marks(20, 30), std::pair(20, 10));
    EXPECT_EQ(marks(25, 30), std::pair(20, 10));
    EXPECT_EQ(marks(24, 35), std::pair(20, 14));
    round.isEndlessMode = true;
    // In endless mode 39 waves are won and 38 left out, so one won mark stands before the present
    // wave: the six marks run from 39 to 44.
    EXPECT_EQ(marks(40, 20), std::pair(6, 38));
}

TEST_F(RewardScreen, TheTimelineTellsTheThreatsOfThisRun) {
    // Lists the picture of each mark from the given wave to the last, with an empty text for a
    // hidden one. Waves count from 1 and marks from 0, hence the minus one; this fits because
    // round 5 is early enough for the first mark to be wave 1.
    auto signs = [&](int32_t first) {
        auto* made = Template::Load("waveend/Timeline")->Instantiate(&views.MainUICanvas().GetTransform());
        auto* timeline = made->Get<WaveTimelineUIController>();
        timeline->InitializeWaveMarks(5, round.RunData().regularWaveCount);
        std::vector<std::string> pictures;
        for (size_t wave = first; wave <= timeline->waveMarks.size(); wave++) {
            Picture& sign = *timeline->waveMarks[wave - 1]->threatImage;
            pictures.push_back(sign.GetObject().IsSelfActive() ? sign.GetSprite()->name : "");
        }
        return pictures;
    };
    // Four entries from wave 17 on also mean that there are exactly 20 marks.
    EXPECT_THAT(signs(17), testing::ElementsAre("eye", "eye", "threat", "threat"));
}

TEST_F(RewardScreen, TheTimelinePromisesACrateOnlyWhereALargeOneFollows) {
    constexpr int32_t waves = 20;
    auto* made = Template::Load("waveend/Timeline")->Instantiate(&views.MainUICanvas().GetTransform());
    auto* timeline = made->Get<WaveTimelineUIController>();
    timeline->InitializeWaveMarks(1, waves);
    for (int32_t wave = 1; wave <= waves; wave++) {
        // If wave 12 is a threat, the gift belongs to mark 10. The last wave promises none, even
        // if a threat would come two waves later, since the run ends there.
        bool isLarge = wave < waves && RunningGame::Get().isWaveAThreat(wave + 2);
        EXPECT_EQ(timeline->waveMarks[wave - 1]->giftWave->GetObject().IsActive(), isLarge) << wave;
    }

    round.isEndlessMode = true;
    // The same search past the regular end: in endless mode the promise has to go on from wave 20.
    int32_t large = waves;
    while (!RunningGame::Get().isWaveAThreat(large + 2)) large++;
    // The marks of the first call are dropped, so that the index below counts the new ones.
    timeline->waveMarks.clear();
    timeline->InitializeWaveMarks(large, waves);
    // Index 1 is the present wave, as one won wave stands before it in endless mode.
    EXPECT_TRUE(timeline->waveMarks[1]->giftWave->GetObject().IsActive());
}

TEST_F(RewardScreen, TheRecapRanksBuildingsByTheirDamageAndShowsEachDoctrine) {
    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    money.Add(CurrencySpace::Live, CurrencyType::Supply, 1000);
    WaveEndSummaryViewData data;
    // Two towers of one kind with 300 each. The places are asked for anew in each pass, when the
    // tower before already stands.
    for (int i = 0; i < 2; i++) {
        auto places = player.BestPlaces(BuildingData::ResourceLoadRegular(blueprint.towersType));
        BuildingEntity* tower = player.Build(blueprint, places.front());
        ASSERT_TRUE(tower);
        tower->GetLiveStats().DamageDone.valueThisWave = 300;
        data.Buildings.emplace_back(*tower);
    }
    HQEntity* hq = EntityManager::Instance()->GetHQEntity();
    hq->GetLiveStats().DamageDone.valueThisWave = 400;
    // The headquarters go to the front of the list, so a recap that kept the given order would put
    // them first.
    data.Buildings.emplace(data.Buildings.begin(), *hq);
    for (const char* id : {"D1_01", "TBCB01D1", "TBCB01D2", "TBCB01D3"})
        data.Doctrines.push_back(std::make_shared<Skill>(SkillData::ResourceLoad(id)));

    auto* made = Template::Load("waveend/Recap")->Instantiate(&views.MainUICanvas().GetTransform());
    auto* recap = made->Get<WaveRecapUI>();
    recap->InitializeWaveRecap(data);
    const auto& podium = recap->statistics->buildingPodium;
    // Damage is added up by kind: twice 300 makes 600 and beats the 400 of the headquarters, which
    // would win against a single tower.
    EXPECT_EQ(podium[0]->damageLabel->Text(), "600");
    EXPECT_EQ(podium[0]->countLabel->Text(), "2");
    EXPECT_EQ(podium[1]->damageLabel->Text(), "400");
    // There are only two kinds, so the third place is hidden. The total below counts the three
    // buildings, not the kinds.
    EXPECT_FALSE(podium[2]->GetTransform().Parent()->object.IsSelfActive());
    EXPECT_EQ(recap->buildingsTotalText->Text(), "3");
    EXPECT_TRUE(recap->doctrinesButton->Interactable());
    EXPECT_EQ(recap->statistics->doctrineContainer->GetTransform().ChildCount(), data.Doctrines.size());
    // No neutrals were put into the data, so their button can't be pressed, unlike that of the
    // doctrines.
    EXPECT_FALSE(recap->neutralsButton->Interactable());
}

// A pack with nothing in it must not hold up the run.
TEST_F(RewardScreen, AnEmptyPackEndsTheChoice) {
    // Static, so that it outlasts the test body for whatever still refers to it.
    static const BundleData nothing;
    SpecialRewardStaticData pack(nothing);
    views.AddView(ViewId::SpecialRewardView,
                  SpecialRewardViewData{.RewardData = SpecialRewardData(pack, nullptr),
                                        .OnCardSelected = Take(ViewId::SpecialRewardView)});
    // Nothing is pressed here. The view has to hand over an empty card on its own, and the
    // callback then closes it.
    Player::Wait(1);
    ASSERT_EQ(taken.size(), 1u);
    EXPECT_TRUE(taken[0].items.empty());
    EXPECT_FALSE(World::Find<SpecialRewardView>());
}

}  // namespace
}  // namespace keepfront
