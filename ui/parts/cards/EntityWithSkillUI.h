#pragma once

#include "framework/messaging/MessageRelay.h"
#include "ui/parts/cards/EntityCard.h"

namespace keepfront {

ENUM(EntityType, Faction, Hero)

// The faction or the hero of the run, with its skills.
class EntityWithSkillUI : public EntityCard, public IMessageObserver {
public:
    EntityType entityType = EntityType::Faction;
    FIELDS_OF(EntityCard, entityType)

    void Initialize();
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnEnable() override;
    void OnDisable() override { MessageRelay::UnregisterFromAll(this); }
};

}  // namespace keepfront
