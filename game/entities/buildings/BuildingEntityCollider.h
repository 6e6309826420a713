#pragma once

#include "engine/physics/Collider.h"
#include "game/board/pointer/ClickableCollider.h"

namespace keepfront {

class BuildingEntity;

// Passes the player's pointer on to a building. It is out of the way while another building is being placed.
class BuildingEntityCollider : public Component {
public:
    Ref<ClickableCollider> clickableCollider;
    Ref<BuildingEntity> buildingEntity;
    FIELDS(clickableCollider, buildingEntity)

protected:
    void OnWake() override;
    void OnEnable() override;

private:
    bool isActive = true;  // not while a zone is being placed
    bool isOutOfTheWay = false;

    Routine StepAside();

    void RelayTo(Event<>& from, std::function<void(BuildingEntity&)> to);
};

}  // namespace keepfront
