#pragma once

#include "engine/core/Event.h"
#include "engine/core/Fields.h"
#include "game/board/TileBasement.h"
#include "game/board/inhand/PlaceZoneContextData.h"
#include "game/rewards/RewardPresenter.h"

namespace keepfront {

class BlueprintData;
class BuildingEntity;
class ClickableCollider;

class ZoneBasement;
struct BundleKit;

// What a script plays with: it answers in place of the screens, and keys do what buttons do.
class ScriptedHands : public Component {
public:
    std::string heroType = "F1H01";
    int32_t difficultyLevel = 1;
    bool takesRewards = true;  // or leaves them all
    FIELDS(heroType, difficultyLevel, takesRewards)
    Event<const BundleKit&> onOffer;  // the cards from which it takes one,
    std::function<size_t(const BundleKit&)> choose = [](auto&) { return 0; };  // and which of them

    // What the player can do now. Towers are built and sold during the wave, too.
    static bool IsPlacingZone();
    static bool IsPreparing();
    static bool IsBuilding();

    static PlaceZoneContextData Hand();  // the zone to place
    static void Show(ZoneBasement& cell);
    static bool Reroll();  // pays for another one. False when it can't

    // A card of the hand; nothing puts it back.
    static void Take(const BlueprintData* wanted);
    Ref<BuildingEntity> preview;  // the copy of its building, as soon as it is made
    void Show(TileBasement& tile);

    // What is in hand, where it is shown.
    static void Turn();
    static void Place();

    static void Upgrade(BuildingEntity& building);  // the next one that can be paid
    static void Sell(BuildingEntity& building);
    static void SendWave();

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    std::unique_ptr<RewardPresenter> reward;

    void AnswerScreens();
    void TakeReward();
    void Command(const ClickableCollider* pointed);
};

}  // namespace keepfront
