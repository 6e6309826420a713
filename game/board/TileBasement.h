#pragma once

#include "engine/scene/SceneObject.h"
#include "game/board/places/GlobalizedTilePos.h"

namespace keepfront {

class GameEntity;
class IPlatform;
class TileBasementCollider;

// A tile of a placed zone, and what stands on it.
class TileBasement final : public Object {
public:
    TileBasement(const NormalizedTilePos& tile, int32_t tileHeight, Transform& parent, bool isNestTile);
    ~TileBasement() override;

    const GlobalizedTilePos globalizedTilePos;
    const bool isNestTile;
    Ref<GameEntity> entity;         // the building that stands here
    Ref<GameEntity> entityPreview;  // the one that the player is about to place
    Ref<TileBasementCollider> collider;

    bool isCovered = false;  // by what stands beside it
    bool IsFree() const { return isFree && !isNestTile && !isCovered; }

    // In steps, with the platforms that stand here.
    int32_t TileHeight() const { return tileHeight + GetBasementHelperHeight(); }
    int32_t GetBasementHelperHeight() const;

    // Its object stands on the ground, in the middle of the tile.
    keepfront::Transform& Transform() const { return basementLayer->transform; }

    // A platform raises the tile, which stays free. With `isParent` this is the tile that carries the entity:
    // a large one also stands on others.
    void SetEntity(GameEntity& newcomer, bool isParent);
    void RemoveEntity();

    void AddEntityPreview(GameEntity& preview);
    void RemoveEntityPreview();
    void ValidatePreviewPlacement();

    // What grows here, until something is built.
    void SetProps(SceneObject* props) { propInstance = props; }
    bool HasProps() const { return propInstance; }
    void ShowProps(bool shown) {
        if (propInstance) propInstance->SetActive(shown);
    }
    void ClearProps();

private:
    const int32_t tileHeight;
    bool isFree = true;
    Ref<IPlatform> basementHelper;  // the lowest platform
    Ref<SceneObject> propInstance;
    Ref<SceneObject> basementLayer, colliderLayer, entityLayer;

    void SetPlatform(GameEntity& newcomer, IPlatform& platform, bool isParent);
    void StretchCollider();
};

}  // namespace keepfront
