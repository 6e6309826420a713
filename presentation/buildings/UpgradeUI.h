#pragma once

#include "engine/render/Drawable.h"
#include "framework/messaging/MessageRelay.h"
#include "game/entities/buildings/BuildingEntity.h"

namespace keepfront {

// A sign over a building, while the player wants to see where he can improve something: how many levels are
// bought, and whether he can pay the next one, or all that are left.
class UpgradeUI final : public Drawable, public IMessageObserver {
public:
    Ref<BuildingEntity> buildingEntity;
    Ref<Material> material;
    FIELDS(buildingEntity, material)

    // The column counts the levels, the row tells what can be paid.
    const Vector2& Cell() const { return cell; }
    bool IsShown() const { return isShown; }

    void AddTo(DrawList& list) const override;
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    double timeCached = 0;    // of the last look at the player's money
    bool isMoneyOld = false;  // and it has changed since then
    Vector2 cell{0};
    bool isShown = false;

    bool IsUpgradable() const { return buildingEntity->data && !buildingEntity->data->upgrades.empty(); }
    void Show(bool isActive);
    void NotifyUpgradeState();
    void UpgradeState();
};

}  // namespace keepfront
