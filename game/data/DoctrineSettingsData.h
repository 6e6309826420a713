#pragma once

#include "engine/core/Event.h"
#include "game/data/BlueprintSettingsData.h"
#include "game/data/ContentRef.h"
#include "game/data/GameEffectValue.h"
#include "game/rules/GameEffectHandler.h"

namespace keepfront {

class SkillData;

// How doctrines are drawn. Game effects may favour those of towers, and force a choice.
class DoctrineSettingsData : public RaritySettings, public IGameEffectHandlable {
public:
    float tbWeightMultiplier = 3;  // of doctrines that belong to a tower: their ids begin with TB
    std::vector<ContentRef<SkillData>> expertSkills;  // the challenges of the hardest run
    std::vector<ContentRef<SkillData>> forcedOrder;   // offered first, in this order
    FIELDS(maximumRarityWeight, tbWeightMultiplier, rarities, expertSkills, forcedOrder)

    Event<> onForcedOrderChange;

    // With the effects in force. From the first call on they reach the multiplier by themselves,
    float TbWeightMultiplier();
    // until this takes it back to its start.
    void ClearLocalValues() { live.reset(); }

    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override;

private:
    struct Live {
        GameEffectValue multiplier;
        GameEffectHandler handler;
    };
    std::unique_ptr<Live> live;

    void ForceDoctrines(std::vector<ContentRef<SkillData>> doctrines);
};

}  // namespace keepfront
