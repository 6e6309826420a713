/*
 * Drives the building panel as a player would and checks what it shows against the state of the
 * building, the currencies and the round. The fixture prepares a run with money; tests then build
 * something, open the panel on it and call the click handlers of its controls. A first press on an
 * upgrade selects it and the confirm button buys it, so many checks depend on what was pressed
 * before. Opening the panel again refreshes it and drops the selection. The last two tests need no
 * stage and check plain functions for texts and track states.
 */
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/Plate.h"
#include "game/Services.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/entities/EntityFactory.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/flow/run/RunDisplay.h"
#include "game/rules/CurrenciesService.h"
#include "game/saved/ProgressSaveComponent.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"
#include "tools/ScriptedHands.h"
#include "ui/hud/CurrencyBar.h"
#include "ui/hud/panel/BuildingView.h"

namespace keepfront {
namespace {

using enum UpgradeItemState;

// Members are constructed in the order they are declared, so the stage exists before the player
// and the view manager are used, and it is destroyed after them.
struct BuildingPanel : testing::Test {
    Stage stage;
    RunPlayer player{"GREENS"};
    ViewManager& views = ViewManager::Instance();

    BuildingPanel() {
        player.Prepare();
        Have(1000);
    }

    // Overwrites the three balances instead of adding to them, so a test can make the player rich
    // or broke at any moment. Other currencies, such as Grenadier, stay as they are.
    static void Have(float amount) {
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
            Services::CurrenciesService().Set(type, amount);
    }

    // Tries the places in the order BestPlaces gives them until one accepts the building. Throwing
    // when none does ends the test with the blueprint's name instead of a null reference.
    BuildingEntity& Build(const std::string& blueprint) {
        const auto& card = Database::Get<BlueprintData>(blueprint);
        for (const auto& place : player.BestPlaces(card.GetBuildingData())) {
            if (BuildingEntity* made = player.Build(card, place)) return *made;
        }
        throw std::runtime_error("no place for " + blueprint);
    }

    // Opens the panel, or hands the building to the one that is already open. A second call for
    // the same building therefore acts like a tap on it and drops the selected upgrade. The
    // reference stays good for later calls, as the view is updated and not replaced.
    BuildingView& Open(BuildingEntity& building) {
        if (views.IsViewActive(ViewId::BuildingView)) {
            views.UpdateData(ViewId::BuildingView, BuildingViewData{&building});
        } else {
            views.AddView(ViewId::BuildingView, BuildingViewData{&building});
        }
        stage.Frames(3);
        return *views.GetView<BuildingView>(ViewId::BuildingView);
    }

    // Index 0 means itemA and anything else itemB, which is why a bool can serve as the index.
    static UpgradeItemUI& Item(BuildingView& panel, int32_t level, int32_t index) {
        BuildingViewUpgradeLevel& row = panel.upgradePathSection->upgradeLevels[level];
        return index == 0 ? *row.itemA : *row.itemB;
    }
    // Calls the handler directly, without pointer or hit test, so its effect can be checked before
    // another frame runs.
    static void Press(BuildingView& panel, int32_t level, int32_t index) {
        Item(panel, level, index).button->onClick();
    }
    // The confirm button of the tooltip. Tests read its active state as the sign that the selected
    // upgrade can be bought now.
    static StyledButton& Lamp(BuildingView& panel) {
        return *panel.upgradePathSection->upgradeTooltip->confirmButton;
    }
};

TEST_F(BuildingPanel, ExplainsAnUpgradeThenBuysIt) {
    BuildingEntity& tower = Build("BPCB01");
    BuildingView& panel = Open(tower);
    EXPECT_EQ(panel.buildingNameLabel->Text(), tower.data->buildingNameLocString.Text());
    EXPECT_TRUE(panel.buildingDescriptionGO->IsActive());
    const BuildingUpgradeItemData& option = *tower.Option(0, 1);
    Press(panel, 0, 1);
    EXPECT_FALSE(option.IsPurchased());
    EXPECT_FALSE(panel.buildingDescriptionGO->IsActive());
    EXPECT_EQ(panel.upgradePathSection->upgradeTooltip->name->Text(), option.titleLocString.Text());
    // Two presses with no time between them buy the upgrade, as the end of this test shows. Half a
    // second makes the next press a separate one.
    stage.Run(0.5f);
    Press(panel, 0, 1);
    EXPECT_TRUE(panel.buildingDescriptionGO->IsActive()) << "a second press lets go of it";
    // The press before this one dropped the selection, so the upgrade is selected again to give
    // the tap something to let go of.
    Press(panel, 0, 1);
    Open(tower);
    EXPECT_TRUE(panel.buildingDescriptionGO->IsActive()) << "and so does a tap on the building";

    Press(panel, 0, 1);
    Have(100);
    Lamp(panel).onClick();
    EXPECT_TRUE(option.IsPurchased());
    EXPECT_FALSE(Lamp(panel).GetObject().IsActive());
    EXPECT_EQ(Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply),
              100 - option.Cost());
    EXPECT_EQ(tower.Option(0, 0)->upgradeState, Unlocked) << "both may be bought";

    // Level 1 differs from level 0: buying one of its items disables the other. The warning
    // belongs to that choice, so it shows while the choice is open or already lost, and not on the
    // item that was bought.
    const SceneObject& warning = *panel.upgradePathSection->oneOfRowGO;
    Press(panel, 1, 0);
    EXPECT_TRUE(warning.IsActive());
    Lamp(panel).onClick();
    EXPECT_EQ(tower.Option(1, 1)->upgradeState, Disabled) << "one shuts the other out";
    Press(panel, 1, 1);
    EXPECT_FALSE(Lamp(panel).GetObject().IsActive());
    EXPECT_TRUE(warning.IsActive()) << "and the player reads why";
    Press(panel, 1, 0);
    EXPECT_FALSE(warning.IsActive()) << "he has it";
    for (float money : {0, 100}) {
        Have(money);
        // The index changes with the money: 0 selects item 0 and 100 selects item 1. Pressing the
        // same item twice would let go of it or buy it instead of selecting it.
        Press(panel, 2, money > 0);
        EXPECT_EQ(warning.IsActive(), money > 0) << "who can't pay would take it for the reason";
    }
    Press(panel, 0, 0);
    EXPECT_FALSE(warning.IsActive());
    // No time has passed since the press before, so the two make a double click. The 100 left by
    // the loop pays for it.
    Press(panel, 0, 0);
    EXPECT_TRUE(tower.Option(0, 0)->IsPurchased()) << "a double click buys it at once";
    const auto& record = ProgressSaveComponent::Run().Buildings.At(tower.savedDataId).PurchasedUpgrades;
    ASSERT_EQ(record.size(), 3u);
    // Purchases are recorded in the order they were made: level 0, level 1, then level 0 again.
    // The third record therefore holds level 0, which its position alone would not tell.
    EXPECT_EQ(record[2].Level, 0) << "the level is saved with it";
    // The streamed message is evaluated only when the check fails, so front() is not called on an
    // empty list.
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

TEST_F(BuildingPanel, TellsWhenLaterUpgradesOpen) {
    BuildingEntity& tower = Build("BPCB03");
    const Label& lock = *Open(tower).upgradePathSection->lockedText;
    // The tower just built is the 1 in 1/3. The label is held by reference, so it reads the new
    // text after each further call of Open.
    EXPECT_EQ(lock.Text(), "To open later upgrades: Build 3 of these. All expeditions count (1/3).");
    Services::GameRoundService().isEndlessMode = true;
    Open(tower);
    EXPECT_EQ(lock.Text(), "To open later upgrades: Build 3 of these. Endless waves don’t count (1/3).");
    Services::GameRoundService().isEndlessMode = false;
    // Two more placements bring the count from 1 to 3. That condition then gives way to the next
    // one, the wave. The message takes the building's id CB03, without the BP of the blueprint.
    for (int i = 0; i < 2; i++) GameplayUnlockMessages::BuildingPlaced("CB03");
    Open(tower);
    EXPECT_EQ(lock.Text(), "Later upgrades open after wave 1.");
}

TEST_F(BuildingPanel, TakesNothingBackOnceItsWaveHasBegun) {
    BuildingEntity& tower = Build("BPCB01");
    BuildingView& panel = Open(tower);
    EXPECT_TRUE(panel.cancelButton->GetObject().IsActive());
    player.Game().SendWave();
    // The buttons are checked once the round service reports the wave, not right after the order
    // to send it. From then on the tower can be sold but no longer cancelled.
    player.WaitUntil([] { return Services::GameRoundService().isWaveInProgress; });
    ASSERT_TRUE(views.IsViewActive(ViewId::BuildingView)) << "it stays open";
    EXPECT_FALSE(panel.cancelButton->GetObject().IsActive());
    EXPECT_TRUE(panel.sellButton->GetObject().IsActive());
}

TEST_F(BuildingPanel, RefusesWhatIsTooDear) {
    BuildingEntity& tower = Build("BPCB01");
    BuildingView& panel = Open(tower);
    Press(panel, 0, 0);
    ASSERT_TRUE(Lamp(panel).GetObject().IsActive());
    // The balance drops while the confirm button is still active, so the click itself has to check
    // the price again.
    Have(0);
    Lamp(panel).onClick();
    EXPECT_FALSE(tower.Option(0, 0)->IsPurchased()) << "the money has gone since the lamp was lit";
    EXPECT_FALSE(Lamp(panel).GetObject().IsActive());

    std::vector<CurrencyType> missed;
    // Collects the currencies that the bar is told are lacking. The first click on the overlay
    // adds Supply; the second comes after the income and must add nothing, so the size stays 1.
    CurrencyBar::OnTryBuyingWithLowResource().Add([&](CurrencyType type) { missed.push_back(type); });
    PointerEventData tap;
    // A made-up picture name, so the blocked cursor can be told from any other by comparing
    // strings.
    MouseCursorManager::Instance()->cursorBlock = "no";
    Item(panel, 0, 0).Get<RequestCursorChange>()->OnPointerEnter(tap);
    EXPECT_EQ(Input::PointerPicture(), "no");
    Item(panel, 0, 0).resourcesTooLow->OnPointerClick(tap);
    EXPECT_EQ(missed, std::vector{CurrencyType::Supply});
    // No press and no frame lies between the income and the checks: the change of balance alone
    // has to activate the button and release the cursor.
    Services::CurrenciesService().Add(CurrencySpace::Live, CurrencyType::Supply, 1000);
    EXPECT_TRUE(Lamp(panel).GetObject().IsActive()) << "income is noticed";
    EXPECT_NE(Input::PointerPicture(), "no");
    Item(panel, 0, 0).resourcesTooLow->OnPointerClick(tap);
    EXPECT_EQ(missed.size(), 1u);

    Have(0);
    // The pointer has not left the item, so refreshing the rows while broke must bring the blocked
    // cursor back. That sets up the case below, where the panel closes under a pointer that is
    // still refused.
    panel.upgradePathSection->UpdateUpgradeLevels();
    EXPECT_EQ(Input::PointerPicture(), "no");
    panel.CloseView();
    stage.Frames(3);
    EXPECT_NE(Input::PointerPicture(), "no") << "nothing is refused any more";
}

TEST_F(BuildingPanel, SellsNothingForABarricadeThatIsBroken) {
    BuildingEntity* barricade = nullptr;
    // A barricade is tried on the tiles of the first path, and the first that accepts it is used.
    // The null check keeps later tiles from getting one too.
    for (const TilePathDot& dot : PathsManager::Instance()->Paths.front()->Tiles) {
        if (!barricade) barricade = player.Build(Database::Get<BlueprintData>("BPF302"), dot.Pos);
    }
    ASSERT_TRUE(barricade);
    BuildingView& panel = Open(*barricade);
    Press(panel, 0, 0);
    ASSERT_TRUE(Lamp(panel).GetObject().IsActive());
    // The damage is meant to exceed whatever health it has. The object outlives its death, so the
    // panel can still point to it and the same reference is used after Reborn.
    barricade->ApplyDamage(1e6f, nullptr, 1, false);
    ASSERT_TRUE(barricade->IsDead);
    Lamp(panel).onClick();
    EXPECT_FALSE(barricade->Option(0, 0)->IsPurchased());
    EXPECT_EQ(panel.upgradePathSection->lockedText->Text(), "This is broken. Improve it after the wave.");

    barricade->Reborn();
    // The upgrade is still selected from before the damage. Opening again drops that, so the next
    // press selects it afresh.
    Open(*barricade);
    Press(panel, 0, 0);
    Lamp(panel).onClick();
    EXPECT_TRUE(barricade->Option(0, 0)->IsPurchased());
}

TEST_F(BuildingPanel, ShowsWhatEachKindOfBuildingHas) {
    HQEntity& hq = *EntityManager::Instance()->GetHQEntity();
    BuildingEntity &tower = Build("BPCB01"), &workbench = Build("BPSB04");
    // Set before the panel opens on the headquarters, whose allies are then expected to include
    // the grenadier.
    Services::CurrenciesService().Set(CurrencyType::Grenadier, 3);
    BuildingView& panel = Open(hq);
    EXPECT_TRUE(AlliesSection::AlliesOf(hq).Contains("F1T_ProtectorM2_Grenadier"));
    EXPECT_TRUE(panel.alliesSection->GetObject().IsActive());
    EXPECT_FALSE(panel.weaponsSection->IsEmpty());
    EXPECT_FALSE(panel.sellButton->GetObject().IsActive());
    EXPECT_FALSE(panel.cancelButton->GetObject().IsActive());

    // This toggle hides the panel's content. Opening another building must show it again in the
    // same view object.
    panel.peekUIToggle->SetIsOn(true);
    EXPECT_EQ(&Open(workbench), &panel) << "the panel stays";
    EXPECT_TRUE(panel.content->IsActive()) << "and can be read";
    EXPECT_FALSE(panel.crew->IsActive());
    EXPECT_FALSE(panel.statsGO->IsActive());
    EXPECT_TRUE(panel.basePowerSection->GetObject().IsActive());
    EXPECT_TRUE(panel.cancelButton->GetObject().IsActive()) << "it was built in this round";
    EXPECT_FALSE(panel.sellButton->GetObject().IsActive());

    // Until FullySet has run, the workbench can be cancelled but not sold.
    workbench.FullySet();
    Open(workbench);
    EXPECT_TRUE(panel.sellButton->GetObject().IsActive());
    // The button does not sell at once: it closes the panel and opens a question that carries the
    // building. The workbench is still standing when that question is checked.
    panel.sellButton->onClick();
    stage.Frames(3);
    EXPECT_FALSE(views.IsViewActive(ViewId::BuildingView));
    auto* question = Views::Data<SellConfirmViewData>(ViewId::SellConfirmView);
    ASSERT_TRUE(question);
    EXPECT_EQ(question->BuildingEntity, &workbench);

    Open(tower);
    // Sold directly and not through the panel, which has to notice the loss and close by itself.
    tower.Sell();
    stage.Frames(3);
    EXPECT_FALSE(views.IsViewActive(ViewId::BuildingView)) << "what it shows is gone";
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

// An upgrade that brings a weapon shows it, and takes it back when the player looks elsewhere.
TEST_F(BuildingPanel, ShowsTheWeaponThatAnUpgradeWouldBring) {
    BuildingEntity& tower = Build("BPCB01");
    WeaponSlot& slot = *tower.weaponSlots.front();
    // The weapon is switched off so that the tower starts unarmed. The effect made below enables
    // slot 0 alone and replaces the option's own effects, so the outcome doesn't depend on what
    // the card's data says.
    slot.weapon->enable = false;
    auto change = std::make_shared<GameEffectData>();
    change->gameEffectType = GameEffectType::EnableWeapon;
    change->weaponEffects = {{.allWeaponSlots = false, .weaponSlotId = 0, .enable = true}};
    tower.Option(0, 0)->effects = {change};

    BuildingView& panel = Open(tower);
    EXPECT_TRUE(panel.weaponsSection->IsEmpty());
    EXPECT_TRUE(panel.weaponsSection->noWeaponLabel->IsActive());
    Press(panel, 0, 0);
    EXPECT_TRUE(slot.isPreview);
    EXPECT_FALSE(panel.weaponsSection->IsEmpty());
    EXPECT_TRUE(slot.displayRange) << "one sees how far it would reach";
    // Selecting the other option must end the preview, since its effects bring no weapon.
    Press(panel, 0, 1);
    EXPECT_FALSE(slot.isPreview);
    EXPECT_TRUE(panel.weaponsSection->IsEmpty());
    Press(panel, 0, 0);
    Lamp(panel).onClick();
    // The section looks the same as during the preview, but for another reason: the preview has
    // ended and the weapon itself is now enabled.
    EXPECT_FALSE(slot.isPreview);
    EXPECT_TRUE(slot.weapon->enable);
    EXPECT_FALSE(panel.weaponsSection->IsEmpty());
}

TEST_F(BuildingPanel, TellsWhetherANeutralBuildingIsAtWork) {
    const auto& card = Database::Get<BlueprintData>("BPCB01");
    const GlobalizedTilePos place = player.BestPlaces(card.GetBuildingData()).front();
    BuildingEntity* catapult = nullptr;
    // The factory hands the building over through the callback, which has to run before the
    // pointer is used below. The building is then placed and registered by hand, so it doesn't
    // pass through the player's Build and has no builder.
    EntityFactory::Instance().InstantiateNeutralTower("NB08", nullptr,
                                                      [&](BuildingEntity& made) { catapult = &made; });
    catapult->PlaceIt(*ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(place), true, false);
    EntityManager::Instance()->AddEntity(*catapult);

    BuildingView& panel = Open(*catapult);
    const Label& state = *panel.neutralBuildingDescriptionActive;
    EXPECT_EQ(state.Text(), panel.inactiveDescriptionLocString.Text());
    EXPECT_TRUE(panel.weaponsSection->IsEmpty()) << "its weapon sleeps, too";
    EXPECT_FALSE(panel.upgradePathSection->GetObject().IsActive());
    EXPECT_FALSE(panel.sellButton->GetObject().IsActive());
    EXPECT_FALSE(panel.cancelButton->GetObject().IsActive()) << "nobody has built it";

    BuildingEntity* neighbour = nullptr;
    // One building of the player next to the catapult wakes it. The first of the four sides that
    // accepts the card is enough, and the rest are skipped.
    for (PathDirection side :
         {PathDirection::south, PathDirection::north, PathDirection::west, PathDirection::east}) {
        if (!neighbour) neighbour = player.Build(card, place.Next(side));
    }
    ASSERT_TRUE(neighbour);
    stage.Frames(3);
    Open(*catapult);
    EXPECT_EQ(state.Text(), panel.activeDescriptionLocString.Text());
    EXPECT_FALSE(panel.weaponsSection->IsEmpty());
}

TEST_F(BuildingPanel, StandsBesideItsBuildingAndMovesTheViewNoMoreThanThat) {
    const Camera& camera = *Camera::Main();
    BuildingEntity& tower = Build("BPCB01");
    Open(tower);
    stage.Run(1);
    const float seen = camera.WorldToScreen(tower.GetTransform().Position()).x;
    // Allows 0.11 to 0.39 of the screen's width. On a screen 1000 pixels wide the tower must stand
    // between 110 and 390, left of the middle.
    EXPECT_NEAR(seen / static_cast<float>(camera.PixelSize().x), 0.25f, 0.14f);

    BuildingEntity* neighbour = nullptr;
    const auto& card = Database::Get<BlueprintData>("BPCB01");
    for (PathDirection side :
         {PathDirection::south, PathDirection::north, PathDirection::west, PathDirection::east}) {
        if (!neighbour) neighbour = player.Build(card, tower.GetRootGlobalizedTilePos().Next(side));
    }
    ASSERT_TRUE(neighbour);
    // The neighbour stands one tile away, so it is already well placed on the screen. The camera
    // must therefore keep exactly the same position, even after a second in which it could have
    // glided.
    const Vector3 eye = camera.GetTransform().Position();
    Open(*neighbour);
    stage.Run(1);
    EXPECT_EQ(camera.GetTransform().Position(), eye);
}

// The run goes on when the panel closes.
TEST_F(BuildingPanel, LeadsOnWhenTheWaveIsOver) {
    BuildingView& panel = Open(Build("BPCB01"));
    auto look = [&] { return panel.closeButton->Get<Plate>()->Look(); };
    EXPECT_EQ(look(), "key");
    panel.peekUIToggle->SetIsOn(true);
    EXPECT_FALSE(panel.content->IsActive());
    // Setting the flag by hand stands for the end of the wave. The hidden content has to return
    // and the close button has to change its look from key to lamp.
    RunDisplay::Instance().IN_ROUND = true;
    stage.Frames(2);
    EXPECT_TRUE(panel.content->IsActive()) << "nobody waits for what he can't see";
    EXPECT_EQ(look(), "lamp");
    // Selecting an upgrade lights the confirm button, so the close button must give up its own
    // lamp.
    Press(panel, 0, 0);
    stage.Frames(2);
    EXPECT_EQ(look(), "key") << "one lamp at a time";
}

TEST(UpgradeTexts, BecomeALineForEachSentence) {
    // Sentences end at a full stop followed by space or at the end of the text, and that stop is
    // dropped. The point in 0.5 has a digit after it and splits nothing. Text made of blanks alone
    // gives an empty string, without a lone bullet.
    for (auto [text, list] : {std::pair("It sees. \n It shoots.  ", "• It sees\n• It shoots"),
                              {"No end", "• No end"},
                              {"It reaches 0.5 tiles farther.", "• It reaches 0.5 tiles farther"},
                              {" \n ", ""}})
        EXPECT_EQ(UpgradeItemUITooltip::BulletList(text), list);
}

TEST(UpgradeTracks, LeadOnFromWhatWasBought) {
    BuildingUpgradeItemData bought, open;
    bought.upgradeState = Purchased;
    open.upgradeState = Unlocked;
    // The item that the track comes from matters first: one that is merely unlocked gives Disabled
    // even with both flags set. After a bought item, the second argument being false gives
    // Unlocked; when it is true, the third decides between Purchased and NotEnoughCurrency.
    EXPECT_EQ(UpgradePath::GetOutPathState(nullptr, false, false), Unlocked);
    EXPECT_EQ(UpgradePath::GetOutPathState(&open, true, true), Disabled);
    EXPECT_EQ(UpgradePath::GetOutPathState(&bought, false, false), Unlocked);
    EXPECT_EQ(UpgradePath::GetOutPathState(&bought, true, true), Purchased);
    EXPECT_EQ(UpgradePath::GetOutPathState(&bought, true, false), NotEnoughCurrency);
}

}  // namespace
}  // namespace keepfront
