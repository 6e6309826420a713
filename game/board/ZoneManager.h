#pragma once

#include "framework/util/MonoSingleton.h"
#include "game/board/inhand/PlaceZoneContextData.h"
#include "game/board/inhand/ZonePlacement.h"
#include "game/rules/IGameEffectHandlable.h"

namespace keepfront {

class GameEffectHandler;

// The board of the run in progress, and the dealer of its zones. Board has the questions about what lies
// where, ZonePlacement those about where a zone can lie.
class ZoneManager : public MonoSingleton<ZoneManager>, public ZonePlacement, public IGameEffectHandlable {
public:
    ZoneManager();
    ~ZoneManager() override;

    // The first zone of a run, in the middle of the board.
    void SetHQZone(Zone& zone);

    // Deals the zone that the player has to place in this round. One that was dealt before the run was saved
    // comes again.
    PlaceZoneContextData InstantiateNewPlaceZoneContextData(bool excludePreviousZone);
    PlaceZoneContextData InstantiateNewPlaceNestZoneContextData(bool excludePreviousZone);
    Zone* InstantiateNewZone(OrderedSet<ZoneShape>& excludeShapes);

    // The tutorial chooses which shapes are not dealt.
    std::function<void(OrderedSet<ZoneShape>&)> changeExcludedShapes = [](auto&) {};

    // Whether the zone just placed holds a neutral building. The odds grow until it does.
    bool IsNeutralBuildingToPlace();

    // How many rounds ahead the player hears of a new threat.
    int32_t roundsBeforeThreatWarning = 0;

    void Reset();     // for a new run
    void LoadData();  // for a run that goes on
    void Clear();     // takes everything off the board

    // Game effects change the odds of neutral buildings, and how early the player hears of threats.
    GameEffectTypes GetSupportedGameEffectTypes() const override;
    bool IsTargettedByGameEffect(const GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectApply(GameEffect& effect, GameEntity* involvedEntity) override;
    void OnGameEffectRevert(GameEffect& effect, int32_t entityId) override;
    int32_t GetGameEffectScaleValue(const GameEffect& effect, const RunAhead& run) override;

protected:
    void OnDestroy() override { zoneMatrix.Clear(); }

private:
    Ref<Zone> previousZone;  // the one dealt last
    Ref<Zone> zonePreview;
    float currentNeutralOdds = 0, neutralIncrementOdds = 0;  // in percent
    std::unique_ptr<GameEffectHandler> effectHandler;

    void OnInitialize() override;
    Zone* LastDealtZone();

    // Deals again, shape after shape, until one fits.
    void Redeal(const std::function<bool(ZoneShape)>& fits, OrderedSet<ZoneShape>& excludeShapes,
                const std::function<Zone*()>& deal);
    void SaveZoneToPlace();
    PlaceZoneContextData WithCopy();
};

}  // namespace keepfront
