/*
 * Compares a building's model with the state of the game: the gates of the headquarters with the
 * roads on the board, and the gun mounts of a tower with its upgrades. Both tests prepare a run,
 * gather parts of the model by the end of their names and look at which are active. The second
 * also holds the mounts against the weapon's exit anchors.
 */
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/data/player/BlueprintData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/CurrenciesService.h"
#include "tests/Stage.h"
#include "tools/RunPlayer.h"

namespace keepfront {
namespace {

// Inactive parts are returned as well, so callers test IsActive themselves. The pointers lead into
// the building's own object tree.
std::vector<SceneObject*> Parts(BuildingEntity& building, std::string_view name) {
    std::vector<SceneObject*> found;
    building.GetObject().Walk([&](SceneObject& part) {
        if (part.name.ends_with(name)) found.push_back(&part);
    });
    return found;
}

TEST(BuildingLook, OpensAGateOnEachRoadOfTheHeadquarters) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    HQEntity& headquarters = *EntityManager::Instance()->GetHQEntity();
    int open = 0;
    for (SceneObject* gate : Parts(headquarters, " gate")) {
        // Two units from the centre along the gate's forward direction give the tile it faces.
        Vector3 before = headquarters.GetTransform().Position() + gate->transform.Forward() * 2.0f;
        bool isRoad = ZoneManager::Instance()->IsPathHere(GlobalizedTilePos::ConvertFromWorldPos(before));
        EXPECT_EQ(gate->IsActive(), isRoad) << gate->name;
        open += isRoad;
    }
    EXPECT_TRUE(open > 0 && open < 4) << "the test needs a headquarters with a closed side";
}

TEST(BuildingLook, GivesATowerTheGunsOfItsUpgrades) {
    Stage stage;
    RunPlayer player("GREENS");
    player.Prepare();
    for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
        Services::CurrenciesService().Set(type, 1000);
    const BlueprintData& card = *BlueprintData::ResourceLoad("BPCB02");
    BuildingEntity& tower = *player.Build(card, player.BestPlaces(card.GetBuildingData()).front());
    const Weapon& weapon = *tower.weaponSlots.front()->weapon;
    auto guns = [&] {
        std::vector<Vector3> places;
        for (SceneObject* mount : Parts(tower, "mount")) {
            if (mount->IsActive()) places.push_back(mount->transform.LocalPosition());
        }
        return places;
    };
    const std::vector<Vector3> one = guns();
    ASSERT_EQ(one.size(), 1u);

    tower.BuyUpgrade(0, 0);
    const BuildingUpgradeItemData& next = *tower.upgrades[1].upgradeA;
    // Inspecting after level 0 is bought shows a second mount, while the weapon keeps its one exit
    // anchor.
    tower.OnBuildingUpgradeInspected(true, next, 1, 0);
    EXPECT_EQ(guns().size(), 2u);
    EXPECT_EQ(weapon.exitAnchors.size(), 1u) << "a look at an upgrade arms nobody";
    tower.OnBuildingUpgradeInspected(false, next, 1, 0);
    EXPECT_EQ(guns(), one);

    tower.BuyUpgrade(1, 0);
    tower.BuyUpgrade(2, 0);
    ASSERT_EQ(guns().size(), 4u);
    EXPECT_EQ(weapon.exitAnchors.size(), 4u);
    // The four mounts must lie equally far from where the single gun stood, so they surround that
    // spot.
    for (const Vector3& gun : guns())
        EXPECT_NEAR(glm::distance(gun, one.front()), glm::distance(guns().front(), one.front()), 1e-4f);
}

}  // namespace
}  // namespace keepfront
