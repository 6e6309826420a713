/*
 * Raises the events of buildings and weapons by hand and checks what their displays make visible:
 * child objects, collected draw items, the pointer's picture or the rotation of a part. Each test
 * builds its own stage and adds the display with its references already set in the Add callback.
 * Where a display needs time, frames run between the event and the check.
 */
#include "engine/input/Input.h"
#include "framework/messaging/MessageRelay.h"
#include "game/board/pointer/MouseCursorManager.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/entities/buildings/TowerEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "presentation/buildings/BuildingPreview.h"
#include "presentation/buildings/NeutralBuildingDisplay.h"
#include "presentation/buildings/PartAnimation.h"
#include "presentation/buildings/UpgradeDisplay.h"
#include "presentation/weapons/WeaponConditionalVFX.h"
#include "tests/game/BoardStage.h"

namespace keepfront {
namespace {

TEST(UpgradeDisplay, ShowsAPieceForEachUpgradeAndAheadOfTheNext) {
    Stage stage;
    TowerEntity& tower = *stage.Add<TowerEntity>();
    tower.GetObject().Add<UpgradeDisplay>([&](UpgradeDisplay& one) { one.buildingEntity = &tower; });
    // One frame runs before each count, so the number is what the last event left after an update.
    auto pieces = [&] {
        stage.Frames(1);
        return tower.GetTransform().Children().size();
    };
    BuildingUpgradeItemData next;
    // An item that can't be paid for is still previewed: inspecting it takes the count from 1 to
    // 2, and ending the inspection takes it back to 1.
    next.upgradeState = UpgradeItemState::NotEnoughCurrency;
    tower.OnUpgradeApply(0, 1);
    EXPECT_EQ(pieces(), 1u);
    tower.OnBuildingUpgradeInspected(true, next, 1, 0);
    EXPECT_EQ(pieces(), 2u);
    tower.OnBuildingUpgradeInspected(false, next, 1, 0);
    EXPECT_EQ(pieces(), 1u);
    tower.OnBuildingUpgradeInspected(true, next, 1, 0);
    // The state changes between the two calls, so closing has to remove the piece even though the
    // item would no longer be previewed.
    next.upgradeState = UpgradeItemState::Disabled;
    tower.OnBuildingUpgradeInspected(false, next, 1, 0);
    EXPECT_EQ(pieces(), 1u) << "it was shut meanwhile";
    next.upgradeState = UpgradeItemState::Unlocked;

    // The purchase falls inside the inspection. Closing must tell a bought piece from a previewed
    // one, so levels 0 and 1 both stay and the count is 2.
    tower.OnBuildingUpgradeInspected(true, next, 1, 0);
    tower.OnUpgradeApply(1, 0);
    next.SetPurchased(true);
    tower.OnBuildingUpgradeInspected(false, next, 1, 0);
    EXPECT_EQ(pieces(), 2u) << "what was bought stays";
    BuildingUpgradeItemData closed;
    tower.OnBuildingUpgradeInspected(true, closed, 2, 0);
    EXPECT_EQ(pieces(), 2u);
}

TEST(WeaponConditionalVFX, AccompaniesShotsAfterItsUpgrade) {
    Stage stage;
    // The single layer gives one draw item when the effect plays, and the counts of 0 and 1 below
    // rest on that.
    auto sparks = Template::FromText(
        R"({"components": [{"type": "VisualEffectController", "layers": [{}]}]})", "sparks");
    TowerEntity& tower = *stage.Add<TowerEntity>();
    SceneObject& slot = *SceneObject::Create("Slot", &tower.GetTransform());
    Weapon& weapon = *slot.Add<Weapon>();
    slot.Add<WeaponConditionalVFX>([&](WeaponConditionalVFX& one) {
        one.weapon = &weapon;
        one.upgradeItemIndex = 1;
        one.hitEffect = sparks.get();
    });
    // Fires a new bullet, lets it hit at once and counts everything that would be drawn.
    auto seen = [&] {
        BulletEntity& bullet = *stage.Add<BulletEntity>();
        weapon.OnFire(bullet, slot.transform);
        bullet.OnHitEvent(bullet);
        DrawList list;
        Drawable::Collect(list);
        return list.items.size();
    };
    EXPECT_EQ(seen(), 0u);
    // Level and index both have to match: (2, 0) has the wrong index and (1, 1) the wrong level,
    // and only (2, 1) switches the effect on.
    tower.OnUpgradeApply(2, 0);
    tower.OnUpgradeApply(1, 1);
    EXPECT_EQ(seen(), 0u);
    tower.OnUpgradeApply(2, 1);
    EXPECT_EQ(seen(), 1u);
}

TEST(BuildingPreview, PointsOutWhereNothingCanStand) {
    BoardStage stage;
    MouseCursorManager& cursor = *MouseCursorManager::Instance();
    cursor.cursorArrow = "arrow";
    cursor.cursorBlock = "no";
    TowerEntity& tower = *stage.Add<TowerEntity>();
    tower.GetObject().Add<BuildingPreview>([&](BuildingPreview& one) { one.buildingEntity = &tower; });
    for (bool isValid : {false, true, false}) {
        tower.OnUpdateVisualsState(true, isValid);
        EXPECT_EQ(Input::PointerPicture(), isValid ? "arrow" : "no");
    }
    // The loop ended on an invalid place, so the pointer shows "no" at this point and the
    // destruction itself must put the arrow back.
    DestroyNow(&tower.GetObject());
    EXPECT_EQ(Input::PointerPicture(), "arrow") << "the player has given up";
}

TEST(NeutralBuildingDisplay, LightsUpOnceHoweverOftenItIsTold) {
    BoardStage stage;
    auto motes = Template::FromText(
        R"({"components": [{"type": "VisualEffectController", "layers": [{"life": [0.7, 0.7]}]}]})", "motes");
    NeutralTowerEntity& mill = *stage.Add<NeutralTowerEntity>();
    SceneObject::Create("window", &mill.GetTransform())->Add<MeshRenderer>();
    mill.GetObject().Add<NeutralBuildingDisplay>([&](NeutralBuildingDisplay& one) {
        one.buildingEntity = &mill;
        one.activeEffect = motes.get();
    });
    auto seen = [] {
        DrawList list;
        Drawable::Collect(list);
        return list.items.size();
    };
    // What is drawn before activation is the baseline, so the later checks see only what the
    // effect adds.
    const size_t dark = seen();
    // A display that started its effect on every call would soon exceed the baseline by more than
    // one.
    for (int tile = 0; tile < 30; tile++) {
        mill.OnSetNeutralBuildingActive(true);
        stage.Frames(1);
        EXPECT_LE(seen(), dark + 1);
    }
    EXPECT_EQ(seen(), dark + 1);
    mill.OnSetNeutralBuildingActive(false);
    // One second outlasts the motes' life of 0.7, so the last of them has gone by the count.
    stage.Run(1);
    EXPECT_EQ(seen(), dark);
}

TEST(PartAnimation, OpensHatchesForTheWave) {
    Stage stage;
    TowerEntity& tower = *stage.Add<TowerEntity>();
    Transform& hatch = SceneObject::Create("hatch", &tower.GetTransform())->transform;
    tower.GetObject().Add<PartAnimation>([&](PartAnimation& one) {
        one.buildingEntity = &tower;
        // Turning by -90 about x points the hatch's forward axis straight up, so its y goes from 0
        // to 1.
        one.parts = {{.name = "hatch", .rotation = {-90, 0, 0}}};
    });
    tower.OnInitiliazed();
    for (bool isOpen : {true, false}) {
        MessageRelay::Dispatch(isOpen ? GameplayEvent::WaveBegin : GameplayEvent::WaveEnd);
        stage.Run(0.4f);
        EXPECT_NEAR(hatch.Forward().y, isOpen ? 1 : 0, 1e-3f);
    }
}

}  // namespace
}  // namespace keepfront
