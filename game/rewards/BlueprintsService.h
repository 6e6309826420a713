#pragma once

#include "framework/services/IService.h"
#include "game/rewards/BlueprintCard.h"

#include <memory>
#include <vector>

namespace keepfront {

class BuildingEntity;

// The cards in the player's hand, and the draw of those on reward cards. BlueprintHand plays them.
class BlueprintsService final : public IService, public IGameEffectHandlable {
public:
    using Cards = OrderedMap<const BlueprintData*, std::unique_ptr<BlueprintCard>>;

    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;

    // -- the hand ------------------------------------------------------------------------

    // In the order in which they came. A second card of a kind lies on the first.
    const Cards& Blueprints() const { return blueprints; }
    Event<BlueprintCard&> OnBlueprintAdded, OnBlueprintRemoved;  // a kind came, or is going
    bool IsVisible() const { return isVisible; }
    void SetVisibility(bool visible) { isVisible = visible; }

    void InitializeStartingBlueprints();  // those of the hero's faction
    void LoadSavedBluePrints(const OrderedMap<std::string, float>& saved);
    void AddBlueprint(const BlueprintData& data);
    void AddBlueprint(const std::string& id) { AddBlueprint(Database::Get<BlueprintData>(id)); }
    // False when it was the last of its kind, which is gone then.
    bool UseBlueprint(BlueprintCard& card);
    void Clear();

    int32_t GetOwnedBlueprintCount(const std::vector<std::string>& ids) const;
    // How often an effect applies that counts cards.
    int32_t GetGameEffectScaleByBlueprintOwned(const GameEffect& effect) const;

    // -- all blueprints ------------------------------------------------------------------

    // For a reward card, perhaps of some alone. Nothing when there is none to offer.
    static const BlueprintData* GetRandomBlueprintData(
        const std::function<bool(const BlueprintData&)>& isMeant = [](auto&) { return true; });
    // Whether more of that rarity would turn up, if somebody favoured them.
    static bool CanFavour(int32_t rarityIndex);
    // Those from which this tower is built.
    static std::vector<const BlueprintData*> GetBlueprintDataByTowerType(const std::string& towerType);

    GameEffectTypes GetSupportedGameEffectTypes() const override { return {GameEffectType::GainBlueprint}; }
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override;
    int32_t GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) override;

private:
    Cards blueprints;
    bool isVisible = true;
    std::unique_ptr<GameEffectHandler> gameEffectHandler;
};

}  // namespace keepfront
