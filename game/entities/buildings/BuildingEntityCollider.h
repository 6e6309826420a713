#pragma once

#include "engine/physics/Collider.h"
#include "game/board/pointer/ClickableCollider.h"

namespace keepfront {

class BuildingEntity;

// Passes the player's pointer on to a building. While another building is being placed, it stands for the
// tiles that it covers: nobody reaches through it to what lies behind.
class BuildingEntityCollider : public Component {
public:
    Ref<ClickableCollider> clickableCollider;
    Ref<BuildingEntity> buildingEntity;
    FIELDS(clickableCollider, buildingEntity)

protected:
    void OnWake() override;

private:
    bool isActive = true;  // not while a zone is being placed
    bool standsForTiles = false;
    bool isPointedAt = false;  // as it was told last

    ClickableCollider* FindTile(const Vector3& place) const;
    bool CanBeReached() const;
    void RelayTo(Event<>& from, std::function<void(BuildingEntity&)> to);
    void TellPointedAt(bool isPointed);
};

}  // namespace keepfront
