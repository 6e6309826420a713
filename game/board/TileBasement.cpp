/*
 * Builds the scene objects of one tile and keeps track of what stands there. A base layer carries
 * two children, one for the collider and one for entities, so raising the base lifts both.
 * Buildings occupy the tile, platforms only raise it, and a preview hangs here without changing
 * whether the tile is free.
 */
#include "game/board/TileBasement.h"

#include "engine/scene/World.h"
#include "game/board/IPlatform.h"
#include "game/board/ZoneFactory.h"
#include "game/board/inhand/ZonePreviewScreen.h"
#include "game/board/places/CoordinateLabel.h"
#include "game/board/places/GroundPlan.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/board/pointer/TileBasementCollider.h"
#include "game/entities/GameEntity.h"

namespace keepfront {

TileBasement::TileBasement(const NormalizedTilePos& tile, int32_t tileHeight, keepfront::Transform& parent,
                           bool isNestTile)
    : globalizedTilePos(tile.ConvertToGlobalizedTilePos()), isNestTile(isNestTile), tileHeight(tileHeight) {
    name = fmt::format("TileBasement_{}_{}", CoordinateLabel(tile.X), CoordinateLabel(tile.Y));
    basementLayer = SceneObject::Create(name, &parent);
    basementLayer->transform.SetPositionAndRotation(tile.ConvertToWorldPosition().Position, NoTurn);
    colliderLayer = SceneObject::Create("Collider", &basementLayer->transform);
    collider = ZoneFactory::Instance().InstantiateTileCollider(colliderLayer->transform);
    collider->tileBasement = this;
    // Reads the height of the base layer, which must therefore be in place by now.
    StretchCollider();
    entityLayer = SceneObject::Create("Entity", &basementLayer->transform);
}

TileBasement::~TileBasement() { Destroy(basementLayer); }

int32_t TileBasement::GetBasementHelperHeight() const {
    // The lowest platform answers for those on top of it too.
    return basementHelper ? basementHelper->HeightOffset() : 0;
}

void TileBasement::SetEntity(GameEntity& newcomer, bool isParent) {
    // Must come before the newcomer is attached: if it was the preview itself, removing it later
    // would carry it off to the preview screen.
    RemoveEntityPreview();
    if (auto* platform = dynamic_cast<IPlatform*>(&newcomer))
        return SetPlatform(newcomer, *platform, isParent);
    entity = &newcomer;
    isFree = false;
    // A large building is stored in every tile it is set on, but hangs under only one.
    if (!isParent) return;
    newcomer.rootTileBasement = this;
    newcomer.GetTransform().SetParent(&entityLayer->transform, false);
}

void TileBasement::SetPlatform(GameEntity& newcomer, IPlatform& platform, bool isParent) {
    if (basementHelper) {
        basementHelper->AddOtherPlatform(platform);
    } else {
        basementHelper = &platform;
    }
    if (!isParent) return;
    newcomer.rootTileBasement = this;
    newcomer.GetTransform().SetParent(&entityLayer->transform, false);
    Vector3 place = basementLayer->transform.Position();
    // TileHeight already includes the new platform, added above. A tile of height 1 under a
    // platform of 1 is moved to the surface of height 2.
    place.y = GroundPlan::Surface(TileHeight());
    basementLayer->transform.SetPositionAndRotation(place, NoTurn);
    StretchCollider();
    // The platforms hang under the layer that has just moved up with them, so they are put back
    // into place last.
    basementHelper->UpdateWorldPosition(globalizedTilePos);
}

// The cliffs below a tile are the tile's, down to where the fog hides them. What lies lower is sea.
void TileBasement::StretchCollider() {
    constexpr float Foot = -0.15f;
    // With the ground at 1, the scale becomes 1.15.
    colliderLayer->transform.SetLocalScale({1, basementLayer->transform.Position().y - Foot, 1});
}

// Platforms stay, and with them the height of the tile.
void TileBasement::RemoveEntity() {
    RemoveEntityPreview();
    entity = nullptr;
    isFree = true;
}

void TileBasement::AddEntityPreview(GameEntity& preview) {
    entityPreview = &preview;
    preview.rootTileBasement = this;
    preview.GetTransform().SetParent(&entityLayer->transform, false);
    // Comes last, so that the preview is checked at its new place.
    ValidatePreviewPlacement();
}

void TileBasement::ValidatePreviewPlacement() {
    if (entityPreview) entityPreview->PreviewMoved();
}

void TileBasement::RemoveEntityPreview() {
    if (!entityPreview) return;
    entityPreview->PreviewLeft();
    // The preview isn't destroyed but handed back to the screen, from where it can be placed
    // again.
    entityPreview->GetTransform().SetParent(&ZonePreviewScreen::Instance()->GetTransform(), false);
    entityPreview = nullptr;
}

void TileBasement::ClearProps() {
    Destroy(propInstance);
    propInstance = nullptr;
}

}  // namespace keepfront
