/*
 * Opens the game HUD on a prepared run and compares what it shows with the state of the game, from
 * the production forecast and the cards to the headquarters' life, the ranking, the doctrines and
 * the challenges. Tests change that state through services, entities, messages or input, let
 * frames pass, and read labels, colours, scales and hits. The fixture notes where the camera is
 * asked to go, and its destructor fails a test that leaves errors on the stage. The ranking tests
 * extend it with a tower that is already built.
 */
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "framework/audio/AudioEventBase.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/run/RunDisplay.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "ui/hud/BlueprintCardUI.h"
#include "ui/hud/BuildingRanking.h"
#include "ui/hud/CurrencyBar.h"
#include "ui/hud/DoctrineLog.h"
#include "ui/hud/ExpertMode.h"
#include "ui/hud/HudFrame.h"
#include "ui/hud/RunCounters.h"
#include "ui/parts/cards/WeaponUI.h"
#include "ui/parts/tooltips/KeyHint.h"
#include "ui/parts/tooltips/TooltipView.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {
namespace {

struct Hud : testing::Test, IMessageObserver {
    Stage stage;
    RunPlayer player{"GREENS"};
    std::vector<Vector3> centred;  // by the camera

    Hud() {
        // The run is prepared first, so the HUD opens on a game that it can read.
        player.Prepare();
        Open();
        MessageRelay::Register<GameplayMobileEvent>(this);
    }
    // The text after the check is evaluated only when the check fails, so front() is not called on
    // an empty list.
    ~Hud() override { EXPECT_TRUE(stage.errors.empty()) << stage.errors.front(); }

    void Open() {
        ViewManager::Instance().AddView(ViewId::GameHUD);
        stage.Frames(1);
    }
    // Looks the part up anew on each call. The HUD must be open and the path must exist, as both
    // results are used without a check.
    static SceneObject& Part(const char* path) {
        return ViewManager::Instance().GetView(ViewId::GameHUD)->GetTransform().Find(path)->object;
    }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        if (message != GameplayMobileEvent::CenterCameraOnObject) return;
        auto [place, seconds, showsBoard] = Signal<GameplayMobileEvent::CenterCameraOnObject>::Read(data);
        centred.push_back(place);
    }
    template <class T>
    static void Tap(T& on) {
        PointerEventData data;
        on.OnPointerClick(data);
    }
};

TEST_F(Hud, TellsWhatTheNextRoundBrings) {
    for (const char* doctrine : {"D1_39", "D2_07", "D2_09"})
        Services::SkillService().GainDoctrine(SkillData::ResourceLoad(doctrine));
    // Pays 8 reconnaissance when a round begins, but in one wave only: with an offset of -3, wave
    // 4 gives 1, which is the whole valid range. Waves 1 to 3 give -2 to 0 and fall under "Zero".
    SkillData onlyInTheFourthRound;
    ReadText(R"({"effects": [{
                "gameEffectType": "ReconnaissanceGain", "gameEffectTarget": "Player", "gameplayEventTarget": "RoundBegin",
                "scaleEffects": [{"scaleType": "ByWave", "offset": -3, "validScaleRange": [1, 1], "invalidScaleRangeType": "Zero"}],
                "mathEffects": [{"modificationType": "raw", "value": 8}]}]})",
             onlyInTheFourthRound);
    // Applied directly and not gained through the service, as this data has no place among the
    // loaded doctrines.
    Skill skill(onlyInTheFourthRound);
    skill.ApplyEffects();
    stage.Frames(1);
    // Four rounds, so that the effect above is seen both while it must be left out of the forecast
    // and when it counts.
    for (int round = 0; round < 4; round++) {
        std::map<CurrencyType, std::pair<float, std::string>> before;
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech}) {
            // The forecast is kept together with the amount at that moment. After the wave, the
            // difference in the amount is what the forecast should have promised.
            before[type] = {Services::CurrenciesService().Get(CurrencySpace::Live, type),
                            CurrencyBar::GetByType(type)->productionValueText->Text()};
        }
        player.SkipWave();
        for (auto& [type, was] : before) {
            float came = Services::CurrenciesService().Get(CurrencySpace::Live, type) - was.first;
            // Fractions are cut off and not rounded: 12.7 that came must have been shown as [+12].
            EXPECT_EQ(was.second, fmt::format("[+{:.0f}]", std::floor(came))) << NameOf(type) << round;
        }
        player.Prepare();
        stage.Frames(1);
    }
}

TEST_F(Hud, SuitsTheScreenAlsoWhenItChanges) {
    // Opens a window of that size, lets the HUD adapt, and returns scale and height of each scaler
    // in turn. Two results can be compared only if the same scalers are found in the same order.
    auto sizes = [&](glm::ivec2 screen) {
        Window::Open(WindowKind::Silent, screen);
        stage.Frames(2);
        std::vector<float> all;
        for (HUDScaler* one : World::FindAll<HUDScaler>()) {
            all.push_back(one->GetTransform().LocalScale().x);
            all.push_back(one->GetRectTransform().AnchoredPosition().y);
        }
        return all;
    };
    using testing::FloatNear, testing::Pointwise;
    const std::vector<float> usual = sizes({1280, 720}), wide = sizes({2560, 1080});
    EXPECT_NE(wide, usual);
    // Back at the first size the values must be the first ones again. Scaling that built on the
    // last result would drift away here.
    EXPECT_THAT(sizes({1280, 720}), Pointwise(FloatNear(0.01f), usual));
    sizes({2560, 1080});
    // The HUD is now opened when the screen is already wide. It must look like the one that was
    // open during the change.
    ViewManager::Instance().RemoveView(ViewId::GameHUD);
    stage.Run(1);
    Open();
    EXPECT_THAT(sizes({2560, 1080}), Pointwise(FloatNear(0.01f), wide)) << "as for who begins with it";
}

TEST_F(Hud, ACurrencyThatLacksFlashesAndKeepsItsColour) {
    const Picture& icon = *CurrencyBar::GetByType(CurrencyType::Tech)->iconImage;
    // Kept from before the first flash, to compare with when all flashes are over.
    const Color colour = icon.GetColor();
    // The second flash starts two frames into the first. If it took the colour of that moment for
    // the icon's own, the icon would not return to the right one.
    for (int tap = 0; tap < 2; tap++) {
        CurrencyBar::OnTryBuyingWithLowResource()(CurrencyType::Tech);
        stage.Frames(2);
        EXPECT_NE(icon.GetColor(), colour);
    }
    stage.Run(1);
    EXPECT_EQ(icon.GetColor(), colour);
    EXPECT_EQ(icon.Fade(), Color());
}

TEST_F(Hud, ACardThatWasPlayedOutMayStillBeUnderThePointer) {
    auto& shown = *World::Find<BlueprintCardUI>();
    // No frame is run between this and the pointer events, so they reach a card whose blueprint is
    // already gone. The frame after them is what removes it.
    Services::BlueprintsService().Clear();
    PointerEventData data;
    shown.OnPointerEnter(data);
    shown.OnPointerDown(data);
    shown.OnPointerExit(data);
    stage.Frames(1);
    EXPECT_FALSE(World::Find<BlueprintCardUI>());
}

// Also one that is too dear, and no longer than somebody asks.
TEST_F(Hud, ACardThatIsPointedAtTellsWhatItIs) {
    auto& card = *World::Find<BlueprintCardUI>();
    ViewManager::Instance().AddView(ViewId::TooltipView);
    Services::CurrenciesService().Set(CurrencyType::Supply, 1000);
    stage.Run(1);
    auto isTold = [&] { return TooltipView::IsActive(*card.tooltipTrigger); };
    auto corners = card.GetRectTransform().WorldCorners();
    // The middle between two opposite corners is the centre of the card.
    const Vector2 pixel = UICamera::ToScreen((corners[0] + corners[2]) / 2.0f), away(640, 500);
    Input::TellMouse(pixel);
    // The tooltip waits for a resting pointer: it isn't there after 0.3 seconds, but it is after
    // 0.7 in all. Leaving closes it within two frames.
    stage.Run(0.3f);
    EXPECT_FALSE(isTold()) << "he only passes by";
    stage.Run(0.4f);
    EXPECT_TRUE(isTold());
    EXPECT_FALSE(card.tooltipTrigger->TooltipData.title.empty());
    EXPECT_FALSE(card.tooltipTrigger->TooltipData.description.empty());
    Input::TellMouse(away);
    stage.Frames(2);
    EXPECT_FALSE(isTold());

    auto& hint = *card.Get<KeyHint>();
    // Selection by keys goes through the same hint, and the test gives it the same 0.7 seconds.
    // Deselecting closes the tooltip without a frame.
    hint.OnSelect();
    stage.Run(0.7f);
    EXPECT_TRUE(isTold()) << "the arrow keys have led there";
    hint.OnDeselect();
    EXPECT_FALSE(isTold());

    PointerEventData finger{.pointerId = 0};
    // Set as for a press that could still become a click. A long rest must clear it on release, or
    // the card would be taken by a finger that only wanted to read.
    finger.eligibleForClick = true;
    hint.OnPointerDown(finger);
    stage.Run(0.7f);
    EXPECT_TRUE(isTold()) << "a finger rests on it";
    hint.OnPointerUp(finger);
    EXPECT_FALSE(isTold());
    EXPECT_FALSE(finger.eligibleForClick) << "it was read, and isn't taken";
}

// Also while the mouse rests on it.
TEST_F(Hud, ASqueezedHandStillShowsEveryPrice) {
    // The mouse is put on a card before the hand grows, so the cards must be squeezed while one of
    // them is pointed at.
    Input::TellMouse(UICamera::ToScreen(World::Find<BlueprintCardUI>()->GetTransform().Position()));
    stage.Run(1);
    auto& all = Database::All<BlueprintData>();
    for (size_t i = 0; i < 16; i++) Services::BlueprintsService().AddBlueprint(*all[i]);
    stage.Run(1);
    // The first hit is the topmost thing at that pixel. It has to be the card or something inside
    // it, so a neighbour that overlaps there makes this false.
    auto isAt = [](const Vector2& pixel, const BlueprintCardUI& card) {
        auto hits = EventSystem::RaycastAll(pixel);
        return !hits.empty() && hits[0].object->transform.IsChildOf(card.GetTransform());
    };
    std::vector<std::pair<float, float>> prices;  // from left to right
    for (auto* card : World::FindAll<BlueprintCardUI>()) {
        constexpr float Readable = 34;
        // Font size alone says little, as squeezed cards are scaled down: a size of 40 at a scale
        // of 0.8 is 32 and would be too small.
        EXPECT_GT(card->costValue->FontSize() * card->costValue->GetTransform().WorldScale().x, Readable);
        auto corners = card->BlueprintAnimation().price->WorldCorners();
        prices.emplace_back(corners[0].x, corners[2].x);
        // Both lower corners of the price must hit their own card; if they do, no neighbour covers
        // its foot.
        for (const Vector3& foot : {corners[0], corners[3]})
            EXPECT_TRUE(isAt(UICamera::ToScreen(foot), *card)) << card->GetObject().name;
    }
    // Guards the checks around it: with a small hand nothing would be squeezed, and they would
    // pass without showing anything.
    ASSERT_GE(prices.size(), 14u);
    std::ranges::sort(prices);
    // Sorted by their left edges, the prices don't overlap if each right edge ends before the next
    // left one begins.
    for (size_t i = 1; i < prices.size(); i++) EXPECT_LE(prices[i - 1].second, prices[i].first) << i;

    const auto& wanted = *World::FindAll<BlueprintCardUI>()[8];
    auto price = wanted.BlueprintAnimation().price->WorldCorners();
    // The goal is fixed before the mouse sets out. The hand moves while it travels, and the wanted
    // card must still be at that pixel when it arrives.
    const Vector2 from = Input::MousePosition(), to = UICamera::ToScreen((price[0] + price[3]) / 2.0f);
    for (int step = 1; step <= 5; step++) {
        Input::TellMouse(glm::mix(from, to, static_cast<float>(step) / 5));
        stage.Frames(1);
    }
    EXPECT_TRUE(isAt(to, wanted)) << "it stays where he has seen it";

    // One more card comes in just before the presses, so the hand is rearranged while the pointer
    // stays where it is.
    Services::BlueprintsService().AddBlueprint(*all[16]);
    for (bool down : {true, false, true, false}) {  // takes it, and puts it back
        Input::TellMouseButton(0, down);
        stage.Run(0.4f);
    }
    // The pointer hasn't left the card, so after being put back it must have the size of a hovered
    // one and not that of a resting one.
    EXPECT_EQ(wanted.BlueprintAnimation().TargetScale(), wanted.BlueprintAnimation().HoveredScale);
}

TEST_F(Hud, InAFullHandTheCardThatIsPointedAtStaysUnderThePointer) {
    auto& all = Database::All<BlueprintData>();
    for (size_t i = 0; i < 10; i++) Services::BlueprintsService().AddBlueprint(*all[i]);
    stage.Run(1);
    // Gives the card on top at this pixel, or null when something else or nothing is hit there.
    auto cardAt = [](const Vector2& pixel) -> const BlueprintCardUI* {
        auto hits = EventSystem::RaycastAll(pixel);
        for (auto* card : World::FindAll<BlueprintCardUI>()) {
            if (!hits.empty() && hits[0].object->transform.IsChildOf(card->GetTransform())) return card;
        }
        return nullptr;
    };
    const Vector2 away(640, 360);
    for (auto* card : World::FindAll<BlueprintCardUI>()) {
        Input::TellMouse(away);
        stage.Run(1);
        auto corners = card->GetRectTransform().WorldCorners();
        // Two points at half height, at a tenth and three tenths of the width, because a card may
        // slip away from under its edge sooner than from under its middle.
        for (float share : {0.1f, 0.3f}) {
            Vector2 pixel = UICamera::ToScreen(glm::mix(corners[0], corners[2], Vector3(share, 0.5f, 0)));
            // A point that a neighbour covers while the hand rests says nothing about this card,
            // so it is left out.
            if (cardAt(pixel) != card) continue;
            Input::TellMouse(pixel);
            stage.Run(1);
            EXPECT_EQ(cardAt(pixel), card) << card->GetObject().name << " at " << share;
            Input::TellMouse(away);
            stage.Run(1);
        }
    }
    // From one to the next, too: the hand has made way for the last one.
    for (int way = 0; way < 2; way++) {
        auto cards = World::FindAll<BlueprintCardUI>();
        if (way == 1) std::ranges::reverse(cards);
        for (auto* card : cards) {
            // Read while the hand is still spread for the card before, since that is the picture
            // the player aims by.
            auto corners = card->GetRectTransform().WorldCorners();
            Vector2 pixel = UICamera::ToScreen(glm::mix(corners[0], corners[2], Vector3(0.3f, 0.5f, 0)));
            if (cardAt(pixel) != card) continue;
            Input::TellMouse(pixel);
            stage.Run(1);
            EXPECT_EQ(cardAt(pixel), card) << card->GetObject().name;
        }
    }
}

TEST_F(Hud, AWeaponTellsTheDamageThatArrives) {
    Services::CurrenciesService().Set(CurrencyType::Supply, 1000);
    const BlueprintData& blueprint = RunPlayer::FirstBlueprint();
    auto places = player.BestPlaces(BuildingData::ResourceLoadRegular(blueprint.towersType));
    BuildingEntity* tower = player.Build(blueprint, places.front());
    // Nothing below makes sense without a tower, so a failed build ends the test here.
    ASSERT_TRUE(tower);
    stage.Frames(2);
    auto* shown = Template::Load("panel/Weapon")->Instantiate(&Part("Right").transform)->Get<WeaponUI>();
    // The card gets the tower and its slot along with the weapon's name, so its numbers can be
    // those of the weapon as it is mounted there.
    shown->Initialize(tower->weaponSlots[0]->weapon->weaponData->name, 1, true,
                      {.entity = tower, .slots = {tower->weaponSlots[0]}, .damageDone = {}});
    std::vector<float> damage = shown->tooltipTrigger->getTooltipData().dps;
    ASSERT_EQ(damage.size(), 3u);
    EXPECT_GT(damage[0], 0);
    // The second of the three values is the one for aircraft: 10 against the others would mean 5
    // here.
    EXPECT_FLOAT_EQ(damage[1], damage[0] / 2) << "it isn't made for aircraft";
    EXPECT_FLOAT_EQ(damage[2], damage[0]);
}

TEST_F(Hud, ARunBeginsWithoutTheGrenadiersOfTheLast) {
    const Picture& gauge = *Part("Crew/Grenadiers/Root/Full").Get<Picture>();
    HQEntity& hq = *EntityManager::Instance()->GetHQEntity();
    // The first begin brings the counter into its starting state, whose colour is the measure for
    // the checks that follow.
    Signal<GameplayEvent::GameBegin>::Send(false);
    const Label& count = *World::Find<GrenadierUI>()->text;
    const Color waiting = count.GetColor();
    // One second more than the delay between two waves, which fills the gauge and changes the
    // colour of the count.
    hq.OnUpdateAllyWaveTime(hq.delayBetweenGrenadierWave + 1);
    EXPECT_EQ(gauge.FillAmount(), 1);
    EXPECT_NE(count.GetColor(), waiting);
    Signal<GameplayEvent::GameBegin>::Send(false);
    EXPECT_EQ(gauge.FillAmount(), 0);
    EXPECT_EQ(count.GetColor(), waiting);
}

TEST_F(Hud, ShowsHowTheHeadquartersFares) {
    HQEntity& hq = *EntityManager::Instance()->GetHQEntity();
    const Label& label = *Part("Life/Text").Get<Label>();
    // The bars are filled by moving their right anchor, so 0.6 means that 60% is left.
    auto amount = [](const char* bar) { return Part(bar).Get<Plate>()->GetRectTransform().AnchorMax().x; };
    auto isJumping = [&] { return label.GetTransform().LocalScale() != Vector3(1); };
    int alarms = 0;
    AudioEventBase::Watch().OnEventPlayed += [&](const std::string& sound, bool) {
        if (sound == "HQInDanger") alarms++;
    };
    // Works out the damage from the life that is there now: with 60 of 100 left, a share of 0.55
    // makes a hit of 5. The share must lie below the present one, or the damage would be negative.
    auto hurtTo = [&](float share) {
        hq.ApplyDamage(hq.hp - share * hq.MaxHp(), nullptr, 1, false);
        stage.Frames(2);
    };
    float full = hq.MaxHp();
    EXPECT_EQ(label.Text(), fmt::format("{0:.0f}/{0:.0f}", full));

    hurtTo(0.8f);
    EXPECT_FALSE(isJumping()) << "a saved run comes back with its wounds";
    // The life is restored directly, so the next hit starts from a full bar again.
    hq.hp = full;
    stage.Frames(2);
    // Only the flag is set and no wave is started, so nothing else hurts the headquarters. With
    // it, a hit makes the label jump.
    Services::GameRoundService().isWaveInProgress = true;
    hurtTo(0.6f);
    EXPECT_EQ(label.Text(), fmt::format("{:.0f}/{:.0f}", 0.6f * full, full));
    EXPECT_TRUE(isJumping());
    EXPECT_NEAR(amount("Life/Bar/Fill"), 0.6f, 0.001f);
    // The fill drops with the hit while the late bar still stands at the old value. It follows
    // within the two seconds below, and a new hit starts that anew from 0.6.
    EXPECT_EQ(amount("Life/Bar/Late"), 1);
    stage.Run(2);
    EXPECT_FALSE(isJumping());
    EXPECT_NEAR(amount("Life/Bar/Late"), 0.6f, 0.001f);
    EXPECT_EQ(alarms, 0);
    hurtTo(0.55f);
    EXPECT_NEAR(amount("Life/Bar/Late"), 0.6f, 0.001f) << "each hit leaves its trace";
    stage.Run(2);

    for (float share : {0.4f, 0.3f, 0.2f}) hurtTo(share);
    // Three hits, but two alarms: not each hit in danger sounds one, and the hits above 40% gave
    // none.
    EXPECT_EQ(alarms, 2);
    hq.hp = full;  // it is repaired
    stage.Frames(1);
    EXPECT_EQ(label.Text(), fmt::format("{0:.0f}/{0:.0f}", full));
}

// -- the ranking ----------------------------------------------------------------------------------

struct Ranking : Hud {
    // Members are set after the base constructor has run, so the HUD is already open when the
    // panel is looked up.
    SceneObject& panel = Part("Right/Ranking");
    ZoneManager& board = *ZoneManager::Instance();
    BuildingEntity& hq = *EntityManager::Instance()->GetHQEntity();
    // Stays null if the build fails, which is why the tests ask for it before they use it.
    BuildingEntity* tower = nullptr;

    Ranking() {
        panel.SetActive(true);
        Services::CurrenciesService().Set(CurrencyType::Supply, 1000);
        const BlueprintData& blueprint = player.FirstBlueprint();
        tower = player.Build(blueprint, player.BestPlaces(*blueprint.towersType).front());
        stage.Frames(1);
    }
    std::vector<std::string> Read() {
        std::vector<std::string> lines;
        // Rows that are hidden are included, and the order is that of the hierarchy, which is how
        // the tests see the ranking's order.
        for (auto* row : panel.GetAllInChildren<BuildingRankingUI>(true)) {
            lines.push_back(row->rankingLabel->Text() + (row->Building() == tower ? " tower " : " other ") +
                            row->dmgLabel->Text());
        }
        return lines;
    }
    BuildingRankingUI& Row(BuildingEntity& building) {
        auto rows = panel.GetAllInChildren<BuildingRankingUI>(true);
        // Compares by the building each row belongs to. The building must have a row, since the
        // result is used without looking whether one was found.
        return **std::ranges::find(rows, &building, &BuildingRankingUI::Building);
    }
};

TEST_F(Ranking, PutsTheBestOnTop) {
    ASSERT_TRUE(tower);
    EXPECT_EQ(Read().size(), 2u);
    // One below a hundred thousand is written out in full, while 123456 is shortened to 123K.
    hq.LiveStatsAdd(LiveStatType::DamageDone, 99999, hq);
    tower->LiveStatsAdd(LiveStatType::DamageDone, 123456, *tower);
    // The damage is added without a wave, and the end of one is announced to have the rows sorted.
    MessageRelay::Dispatch(GameplayEvent::WaveEnd);
    EXPECT_THAT(Read(), testing::ElementsAre("1 tower 123K", "2 other 99999"));

    panel.SetActive(false);
    // Sold while the panel is hidden, so the ranking must drop the row and number the rest anew
    // when it is shown again.
    tower->Sell();
    panel.SetActive(true);
    EXPECT_THAT(Read(), testing::ElementsAre("1 other 99999"));
}

TEST_F(Ranking, GoesHandInHandWithTheBoard) {
    ASSERT_TRUE(tower);
    int closings = 0;
    // Counts what the ranking reports to the board as a click on nothing. Changes that come from
    // the board itself must not be reported back, or the two would answer each other.
    board.onClickEmptiness.Add([&] { closings++; });
    board.onBuildingLeftClickCallback(*tower);
    EXPECT_TRUE(Row(*tower).toggle->IsOn());
    board.onBuildingLeftClickCallback(hq);
    EXPECT_FALSE(Row(*tower).toggle->IsOn());
    board.onCloseBuildingView();
    EXPECT_FALSE(Row(hq).toggle->IsOn());
    EXPECT_EQ(closings, 0);

    Tap(Row(*tower));
    Row(*tower).toggle->SetIsOn(true);
    // The toggle was switched on as well as tapped, and the camera is still asked only once.
    EXPECT_THAT(centred, testing::ElementsAre(tower->GetTransform().Position()));
    MessageRelay::Dispatch(GameplayEvent::WaveBegin);
    EXPECT_FALSE(Row(*tower).toggle->IsOn());
    // The beginning wave switches the row off, and this time the board is told, as the change
    // didn't come from there.
    EXPECT_EQ(closings, 1);
}

// -- doctrines ------------------------------------------------------------------------------------

TEST_F(Hud, KeepsALogOfDoctrines) {
    SceneObject& log = Part("DoctrineLog");
    auto read = [&] {
        std::vector<std::string> ids;
        for (auto* card : log.GetAllInChildren<DoctrineUI>(true)) ids.push_back(card->SkillData()->name);
        return ids;
    };
    SkillService& skills = Services::SkillService();
    // Gained out of order on purpose. Those of buildings are expected first, sorted by building,
    // and the others after them as they were gained, D1_39 before D1_01.
    for (const char* id : {"TBCB02D1", "D1_39", "TBCB01D1", "TBCB01D2", "D1_01"})
        skills.GainDoctrine(SkillData::ResourceLoad(id));
    EXPECT_THAT(read(), testing::ElementsAre("TBCB01D1", "TBCB01D2", "TBCB02D1", "D1_39", "D1_01"));
    SkillData better;
    better.name = "TBCB02D1+";
    better.buildingDoctrineDatas = SkillData::ResourceLoad("TBCB02D1").buildingDoctrineDatas;
    // The same building data one level higher makes this an improvement of TBCB02D1. It takes over
    // that place in the log, which keeps five entries.
    better.buildingDoctrineDatas[0].level = 1;
    skills.AddOwnedDoctrine(std::make_shared<Skill>(better), true);
    EXPECT_THAT(read(), testing::ElementsAre("TBCB01D1", "TBCB01D2", "TBCB02D1+", "D1_39", "D1_01"));

    auto* key = Part("Crew/Doctrines").Get<StyledButton>();
    for (bool isOpen : {true, false, true}) {
        key->OnSubmit();
        EXPECT_EQ(log.IsActive(), isOpen);
        stage.Frames(1);
    }
    MessageRelay::Dispatch(GameplayMobileEvent::InteractedWithSomething);
    EXPECT_FALSE(log.IsActive());

    RunDisplay::Instance().resetDoctrinesContainer();
    // The entries are gone only after a frame, while the log itself stays.
    stage.Frames(1);
    EXPECT_TRUE(read().empty());
    // The doctrines are held by the service and not by the log, so emptying the log has not
    // removed them.
    skills.CleanUp(false);
}

// -- challenges -----------------------------------------------------------------------------------

TEST_F(Hud, ExplainsTheChallengesOfTheRun) {
    // Held across the closing and reopening below, so the test counts on the HUD coming back with
    // the same object.
    SceneObject& key = Part("Crew/Challenges");
    EXPECT_FALSE(key.IsActive());
    ViewManager& views = ViewManager::Instance();
    views.RemoveView(ViewId::GameHUD);
    SkillService& skills = Services::SkillService();
    // The challenges are set while the HUD is closed, because its key is expected to appear when
    // it opens.
    skills.OwnedExpertSkillDatas = {&SkillData::ResourceLoad("FM01"), &SkillData::ResourceLoad("FM09")};
    skills.ExpertScore = 4;
    Open();
    ASSERT_TRUE(key.IsActive());
    key.Get<StyledButton>()->OnSubmit();
    auto* view = views.GetView<ExpertModeView>(ViewId::ExpertModeView);
    ASSERT_TRUE(view) << "what closes the other panels has closed it, too";
    EXPECT_EQ(view->expertScoreLabel->Text(), "4");
    EXPECT_FALSE(view->tooltipVisual->IsActive());

    auto signs = view->root->GetObject().GetAllInChildren<ChallengeCompactUI>(true);
    ASSERT_EQ(signs.size(), 2u);
    // The second sign goes first, so the tap on the first one also shows that the border moves on.
    // The costs of 3 and 1 together make the score of 4 set above.
    for (size_t tapped : {1, 0}) {
        Tap(*signs[tapped]->tooltipTrigger);
        EXPECT_TRUE(view->tooltipVisual->IsActive());
        EXPECT_EQ(view->cost->Text(), tapped ? "3" : "1");
        EXPECT_TRUE(signs[tapped]->BorderShown());
        EXPECT_FALSE(signs[1 - tapped]->BorderShown());
    }
    MessageRelay::Dispatch(GameplayMobileEvent::InteractedWithSomething);
    EXPECT_FALSE(views.IsViewActive(ViewId::ExpertModeView));
    // The first press opens the view again and the second closes it, so the key works both ways
    // after the view was closed by a message.
    for (int press = 0; press < 2; press++) {
        stage.Frames(1);
        key.Get<StyledButton>()->OnSubmit();
    }
    EXPECT_FALSE(views.IsViewActive(ViewId::ExpertModeView));
}

}  // namespace
}  // namespace keepfront
