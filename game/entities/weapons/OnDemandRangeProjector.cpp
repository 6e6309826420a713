/*
 * Shows the reach of a weapon through a decal whose material draws either a list of tiles or a
 * circle. Initialize hangs the projector on the weapon's slot and picks the shape: exits, a
 * straight line or a circle. As the material keeps its values between uses, SetTiles switches the
 * circle off and ShowCircle sets the tile count to 0.
 */
#include "game/entities/weapons/OnDemandRangeProjector.h"

#include "game/entities/weapons/StraightLineWeapon.h"
#include "game/entities/weapons/WeaponSlot.h"

namespace keepfront {

COMPONENT(OnDemandRangeProjector)

// Shaders take no more than 64 tiles.
static void SetTiles(Material& material, const std::vector<GlobalizedTilePos>& tiles) {
    // The array keeps its full length and _TileCount tells how much of it is valid: 5 tiles leave
    // 59 zero entries, and of 70 tiles the first 64 are shown.
    std::vector<Vector4> places(64, Vector4(0));
    for (size_t i = 0; i < std::min(tiles.size(), places.size()); i++)
        places[i] = {tiles[i].ConvertToVector2(), 0, 0};
    material.SetVectors("_Tiles", places);
    material.SetInt("_TileCount", static_cast<int32_t>(std::min(tiles.size(), places.size())));
    material.SetVector("_Circle", {0, 0, -1, 0});  // without a tile nothing is shown
    material.SetFloat("_LowGround", 0);
}

void OnDemandRangeProjector::Initialize(WeaponSlot& weaponSlot) {
    Transform& transform = GetTransform();
    transform.SetParent(&weaponSlot.GetTransform(), false);
    transform.SetLocalRotation(Euler(90, 0, 0));

    const Weapon& weapon = *weaponSlot.weapon;
    Material& material = _decalProjector->OwnMaterial();
    material.SetColor("_Color", weapon.isDetection ? _detectionRangeColor : _regularRangeColor);
    float reach = weapon.GetRange().Max();
    if (weapon.TargetsExitPoints()) {
        std::vector<GlobalizedTilePos> exits;
        for (const PathExit& exit : weapon.GetExits(true)) exits.push_back(exit.ExitPoint);
        SetTiles(material, exits);
        // A reach of 3 zones becomes 5 * 3 + 2 = 17 tiles.
        reach = 5 * reach + 2;  // it counts zones, and their farthest tile
    } else if (auto* line = dynamic_cast<const StraightLineWeapon*>(&weapon)) {
        SetTiles(material, line->WholeLine());
    } else {
        reach = ShowCircle(material, weaponSlot);
    }
    // The square extends 1.25 tiles past the reach on each side, so the outermost tiles are not
    // cut off: a reach of 4 gives 10.5.
    _decalProjector->size = {2 * reach + 2.5f, 2 * reach + 2.5f, 10};
    // Shown only now, when no values of an earlier weapon are left to be seen.
    GetObject().SetActive(true);
}

// Foes are reached where their tile is. Answers how far that is.
float OnDemandRangeProjector::ShowCircle(Material& material, const WeaponSlot& weaponSlot) {
    const Weapon& weapon = *weaponSlot.weapon;
    RangeFloat range = weapon.GetRange(), onLowGround = weapon.GetRangeWithoutElevationBonus();
    Vector2 middle =
        GlobalizedTilePos::ConvertFromWorldPos(weapon.GetTransform().Position()).ConvertToVector2();
    // A minimum of 1 or less leaves no hole in the circle; a minimum of 2 leaves one with radius
    // 2.
    material.SetVector("_Circle", {middle, range.Max(), range.Min() > 1 ? range.Min() : 0});
    material.SetFloat("_LowGround", onLowGround.Max());
    material.SetFloat("_Arc", static_cast<float>(weaponSlot.AngleRange));
    material.SetInt("_TileCount", 0);
    return range.Max();
}

}  // namespace keepfront
