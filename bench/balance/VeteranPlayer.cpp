/*
 * Plays a run with foresight: it lays land that opens few ways in and spends its money on whatever
 * brings most for the price. For land, every cell and turn is shown in the game itself and rated
 * there, so the preview is part of the calculation. For money, Spend sells an idle tower, wakes
 * neutral ones and then calls BuyBest until nothing more is bought. BuyBest puts cards and
 * upgrades on one scale, in which supply spent on an average standing tower is worth 1, and rates
 * everything anew for each purchase. All of this reads and changes the running game through its
 * services and managers.
 */
#include "bench/balance/VeteranPlayer.h"

#include "bench/balance/Judgement.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/fighters/BulletData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/settings/RunData.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/NeutralTowerEntity.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/placing/PlaceTheNewZoneContext.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rules/CurrenciesService.h"
#include "tools/ScriptedHands.h"

#include <set>

namespace keepfront {

static EntityManager& Entities() { return *EntityManager::Instance(); }

// -- land --------------------------------------------------------------------------------------

static NormalizedZonePos CellOf(const GlobalizedTilePos& tile) {
    return *tile.ConvertToNormalizedTilePos().ZonePos;
}

// Ends of ways that face the same unexplored cell can be joined there.
static float Meetings(const Zone& zone, const ZoneBasement& cell) {
    // Collects the open cells that ways would lead to once the zone lies here, with repetitions,
    // since it is the repetitions that count.
    std::vector<NormalizedZonePos> faced;
    for (const PathExit& exit : PathsManager::Instance()->GetExits(true)) {
        // One more step in the direction of the last one, from the previous point through the
        // exit, lands on the tile beyond it.
        NormalizedZonePos next = CellOf(exit.ExitPoint + (exit.ExitPoint - exit.PreviousPoint));
        // Exits that face the cell itself are left out, as the new zone will fill it.
        if (!(next == cell.zonePos)) faced.push_back(next);
    }
    auto add = [&](bool isPath, PathDirection side) {
        NormalizedZonePos next = cell.zonePos.Next(side);
        // A side of the new zone leads into the open only if it has a path and no zone lies there
        // yet.
        if (isPath && !ZoneManager::Instance()->GetZoneByNormalizedPos(next)) faced.push_back(next);
    };
    add(zone.IsPathToNorth(), PathDirection::north);
    add(zone.IsPathToEast(), PathDirection::east);
    add(zone.IsPathToSouth(), PathDirection::south);
    add(zone.IsPathToWest(), PathDirection::west);
    // `unique` only finds equal neighbours, so equal cells have to be brought together first.
    std::ranges::sort(faced, {}, [](auto& next) { return std::pair(next.X, next.Y); });
    // `unique` returns the leftover tail, so its size is the number of repetitions: A A B C C C
    // gives 3, one for A and two for C.
    return static_cast<float>(std::ranges::unique(faced).size());
}

// Few ways in, close to the headquarters.
static float WorthOfLand(const Zone& zone, const ZoneBasement& cell) {
    // Takes neither zone nor cell, so it speaks of the placement now shown: show the cell and turn
    // the zone before asking.
    auto entries = static_cast<float>(PlaceTheNewZoneContext::Instance()->NewEntryPoints());
    float distance = std::hypot(static_cast<float>(cell.zonePos.X), static_cast<float>(cell.zonePos.Y));
    // Two meetings and one new entry at cell (3, 4) give 4 - 4 - 5 = -5. Negative worths are
    // common, and only the comparison matters.
    return 2 * Meetings(zone, cell) - 4 * entries - distance;
}

// A null cell means that no valid placement was found.
struct VeteranPlayer::Site {
    float worth = 0;
    ZoneBasement* cell = nullptr;
    float angle = 0;
};

// Tries each cell in four rotations and leaves the last one shown, not the best, which is why the
// result carries the cell and angle to return to.
VeteranPlayer::Site VeteranPlayer::BestSite() {
    Site best;
    for (ZoneBasement* cell : RunPlayer::Cells()) {
        player.Game().Show(*cell);
        const Zone& zone = *player.Game().Hand().ZoneToPlace;
        // The turn stands in the loop header so that it also happens after `continue`.
        for (int turns = 0; turns < 4; turns++, player.Game().Turn()) {
            bool isDangerous;
            if (!cell->isPreviewPlacementValid(isDangerous)) continue;
            float worth = WorthOfLand(zone, *cell);
            // The first valid site is taken whatever its worth, since that may be below the
            // initial 0. Among equals the earlier one stays.
            if (!best.cell || worth > best.worth) best = {worth, cell, zone.Angle()};
        }
    }
    return best;
}

// Land that lets more of them in is changed for other land.
void VeteranPlayer::LayZone() {
    constexpr int mostRerolls = 3;
    // At most three rerolls, so up to four pieces of land are looked at, each with a full search
    // of its own.
    for (int rerolls = 0;; rerolls++) {
        Site site = BestSite();
        // With no valid site there is nothing to compare, and the simpler player decides.
        if (!site.cell) return SimplePlayer::LayZone();
        // The search ended on another cell and angle, so the best site has to be set up again. The
        // angles are compared exactly, which relies on turning to come back to the very same
        // value.
        player.Game().Show(*site.cell);
        while (player.Game().Hand().ZoneToPlace->Angle() != site.angle) player.Game().Turn();
        bool isGood = PlaceTheNewZoneContext::Instance()->NewEntryPoints() <= 0;
        // The order matters: Reroll changes the game, so it is asked last, and only when the land
        // is not good and tries are left. If it fails, the land at hand is placed.
        if (isGood || rerolls == mostRerolls || !player.Game().Reroll()) return player.Game().Place();
    }
}

// -- buildings -----------------------------------------------------------------------------------

static std::vector<const BlueprintCard*> Affordable() {
    std::vector<const BlueprintCard*> cards;
    for (auto& [_, card] : Services::BlueprintsService().Blueprints()) {
        if (card->IsAffordable()) cards.push_back(card.get());
    }
    return cards;
}

// Looks at the first slot only. No slot, or a bullet without area damage, counts as unarmed and
// gives null.
static const WeaponData* WeaponOf(const BuildingData& building) {
    if (building.weaponSlots.empty()) return nullptr;
    const WeaponData& weapon = *building.weaponSlots[0].weaponData;
    return weapon.bulletData->areaOfEffectData.damage > 0 ? &weapon : nullptr;
}

static std::vector<Place> PlacesBeside(BuildingEntity& building) {
    std::vector<Place> places;
    GlobalizedTilePos at = building.GetRootGlobalizedTilePos();
    for (auto& side : {GlobalizedTilePos(1, 0), GlobalizedTilePos(-1, 0), GlobalizedTilePos(0, 1),
                       GlobalizedTilePos(0, -1)}) {
        TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(at + side);
        // Only tiles that exist, are free and lie higher than 0 can be used; the list may be
        // empty.
        if (tile && tile->IsFree() && tile->TileHeight() > 0) places.push_back({at + side});
    }
    return places;
}

// The cheapest does.
bool VeteranPlayer::WakeNeighbours() {
    // Builds at most one tower per call and tells whether it did, so Spend repeats it until no
    // neutral tower can be woken.
    std::vector<const BlueprintCard*> cards = Affordable();
    std::erase_if(cards, [](auto* card) { return !WeaponOf(card->data.GetBuildingData()); });
    if (cards.empty()) return false;
    // Iterators point to pointers, hence the two stars. The check for an empty list above has to
    // come first.
    const BlueprintCard& cheapest = **std::ranges::min_element(cards, {}, &BlueprintCard::Cost);
    for (BuildingEntity* building : Entities().GetListOfAllBuildings()) {
        auto* neutral = dynamic_cast<NeutralTowerEntity*>(building);
        if (neutral && !neutral->isActive && BuildOn(cheapest.data, PlacesBeside(*neutral))) return true;
    }
    return false;
}

// Where its range is in tiles, and it fires at whoever comes near.
static const WeaponData* OrdinaryWeaponOf(const BlueprintData& blueprint) {
    // Null means either no weapon or an unusual one; AddCards treats both alike and rates them as
    // helpers.
    const WeaponData* weapon = WeaponOf(blueprint.GetBuildingData());
    return weapon && !weapon->isBeam && !weapon->crossesGaps && !weapon->multiplyByExitPoint ? weapon
                                                                                             : nullptr;
}

struct RatedPlace {
    float firepower = 0;
    Place place;
};

static std::vector<RatedPlace> RatedPlaces(const Firepower& firepower, const WeaponData& weapon) {
    std::vector<RatedPlace> places;
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            if (!tile.IsFree() || tile.TileHeight() < 1) return;
            places.push_back(
                {firepower.Of(weapon, tile.globalizedTilePos, tile.TileHeight()), {tile.globalizedTilePos}});
        });
    }
    // Best first, which AddCards relies on when it takes the front. The stable sort keeps equal
    // places in the order of the zones, so the same board gives the same choice.
    std::ranges::stable_sort(places, std::greater(), &RatedPlace::firepower);
    return places;
}

// Says nothing of weapons: a helper with a price is a tower here, too. The price above 0 lets
// callers divide by it.
static bool IsTower(const BuildingEntity& building) {
    return building.Kind() == BuildingType::Regular && building.IsSellable() && building.GetSellPrice() > 0;
}

// What a supply brings on the average of all towers that stand.
static float Bargain(const Firepower& firepower) {
    float price = 0, power = 0;
    for (BuildingEntity* tower : Entities().Buildings()) {
        if (!IsTower(*tower)) continue;
        float one = firepower.Of(*tower);
        // Towers without firepower are left out with their price as well, or every helper would
        // make the armed ones look like a worse bargain.
        if (one == 0) continue;
        power += one;
        price += tower->GetSellPrice();
    }
    // The ratio of the sums, not the mean of ratios: powers of 300 and 100 at 100 supply each give
    // 2. Without armed towers it is 0, which callers have to handle.
    return price > 0 ? power / price : 0;
}

static float RoundsLeft() {
    const GameRoundService& run = Services::GameRoundService();
    // Stays at 0 once the regular waves are over, so income is then worth nothing.
    return static_cast<float>(std::max(run.RunData().regularWaveCount - run.roundIndex, 0));
}

// What somebody buys for his money; a worth of 1 is that of the towers that stand already.
struct VeteranPlayer::Choice {
    float worth = 0;
    CurrencyType currency = CurrencyType::Supply;
    // If false, it is something to save for, not something to buy now.
    bool isPayable = true;
    // Set for a card, together with `places`; null for an upgrade, which `building`, `level` and
    // `item` describe. BuyBest tells them apart by this pointer.
    const BlueprintData* blueprint = nullptr;
    std::vector<Place> places;
    BuildingEntity* building = nullptr;
    int32_t level = 0, item = 0;
};

// Soon he has the money.
static bool CanBeAwaited(float cost) {
    // With 100 supply, anything up to 150 is worth waiting for.
    constexpr float most = 1.5f;
    return cost <= most * Services::CurrenciesService().Get(CurrencySpace::Live, CurrencyType::Supply);
}

// What helps its neighbours is worth more the more of them there are.
static float WorthOfHelper(const BuildingData& building, float cost) {
    constexpr float wall = 0.2f, perTower = 0.1f, later = 0.6f;  // what comes later is worth less
    if (building.collideWithFoes) return wall;
    float income = 0;
    for (const RecurringTransactionData& one : building.recurringTransactions) income += one.data.quantity;
    // Income is counted once for each round left: 10 a round for 20 rounds at a cost of 100 is 0.6
    // * 200 / 100 = 1.2.
    if (income > 0) return later * income * RoundsLeft() / cost;
    auto towers = std::ranges::count_if(Entities().Buildings(), [](auto* one) { return IsTower(*one); });
    // Grows by 0.1 per standing tower and stops at 1 from the tenth on.
    return std::min(perTower * static_cast<float>(towers), 1.0f);
}

// Whoever walks slowly is longer under fire from all others, too.
static bool Pins(const BuildingData& building) {
    return std::ranges::any_of(building.defaultUpgrade.effects, [](auto& effect) {
        return effect->gameEffectType == GameEffectType::PinnedTrigger;
    });
}

void VeteranPlayer::AddCards(const Firepower& firepower, std::vector<Choice>& choices) {
    float bargain = Bargain(firepower);
    for (auto& [_, card] : Services::BlueprintsService().Blueprints()) {
        float cost = std::max(static_cast<float>(card->Cost()), 1.0f);
        // Cards that are a little too dear stay in the list, so that BuyBest can save for them.
        if (!card->IsAffordable() && !CanBeAwaited(cost)) continue;
        const WeaponData* weapon = OrdinaryWeaponOf(card->data);
        if (!weapon) {
            auto places = PlacesFor(card->data);
            if (places.empty()) continue;
            choices.push_back({.worth = WorthOfHelper(card->data.GetBuildingData(), cost),
                               .isPayable = card->IsAffordable(),
                               .blueprint = &card->data,
                               .places = std::move(places)});
            continue;
        }
        auto rated = RatedPlaces(firepower, *weapon);
        if (rated.empty()) continue;
        Choice& choice = choices.emplace_back();
        // Rated by the best place alone: 300 firepower for 100 supply is 3, and with a bargain of
        // 2 that makes 1.5. Before the first armed tower stands, the bargain is 0 and 1 takes its
        // place.
        choice.worth = rated.front().firepower / cost / (bargain > 0 ? bargain : 1);
        // A tower that pins is worth at least as much as an average one, however little it does
        // itself.
        if (Pins(card->data.GetBuildingData())) choice.worth = std::max(choice.worth, 1.0f);
        choice.isPayable = card->IsAffordable();
        choice.blueprint = &card->data;
        for (auto& place : rated) choice.places.push_back(place.place);
    }
}

// How much better than others a building is, before it is made better still.
static float Quality(const BuildingEntity& building, const Firepower& firepower, float bargain) {
    // An upgrade counts as much as the building that carries it: twice the average firepower for
    // its price gives 2, a wall 0.3, and the headquarters or a helper 1.
    constexpr float wall = 0.3f;
    float power = IsTower(building) ? firepower.Of(building) : 0;
    if (power > 0) return power / building.GetSellPrice() / std::max(bargain, 0.001f);
    bool isWall = building.Kind() != BuildingType::HQ && building.CollideWithFoes();
    return isWall ? wall : 1;
}

// What a tower would do more, could it see, or reach aircraft, or break armour.
static float WorthOfSwitches(const GameEffectList& effects, const BuildingEntity& building,
                             const Firepower& firepower) {
    if (!IsTower(building) || building.weaponSlots.empty()) return 0;
    const Weapon& weapon = *building.weaponSlots[0]->weapon;
    if (!weapon.dummyBullet) return 0;
    // Two copies of the same shot: only `then` receives the new abilities, and an ability that is
    // there already adds nothing.
    Firepower::Shot now(weapon), then = now;
    for (auto& effect : effects) {
        then.sees |= effect->gameEffectType == GameEffectType::Detection;
        then.isAntiAircraft |= effect->gameEffectType == GameEffectType::AntiAir;
        then.breaksArmor |= effect->gameEffectType == GameEffectType::ArmorBreak;
    }
    // In supply, by the price of the tower: if the fit rises from 0.6 to 0.9, a tower of 120 gains
    // 120 * 0.5 = 60.
    return building.GetSellPrice() * (firepower.Suits(then) / firepower.Suits(now) - 1);
}

static float WorthOfUpgrade(const BuildingUpgradeItemData& option, BuildingEntity& building,
                            const Firepower& firepower) {
    constexpr float armour = 70;
    float worth =
        Judgement::Worth(option.effects, &building) + WorthOfSwitches(option.effects, building, firepower);
    bool isArmour = std::ranges::any_of(
        option.effects, [](auto& effect) { return effect->gameEffectType == GameEffectType::Armor; });
    // Armour for the headquarters gets a fixed extra, once, however many such effects the option
    // has.
    return isArmour && building.Kind() == BuildingType::HQ ? worth + armour : worth;
}

static float BestOfLevel(BuildingEntity& building, int32_t level, const Firepower& firepower) {
    // Starts at 0, so a level that does not exist, or offers nothing useful, adds nothing.
    float best = 0;
    for (int32_t item : {0, 1}) {
        if (auto* option = building.Option(level, item))
            best = std::max(best, WorthOfUpgrade(*option, building, firepower));
    }
    return best;
}

void VeteranPlayer::AddUpgrades(const Firepower& firepower, std::vector<Choice>& choices) const {
    constexpr float later = 0.5f, ofTower = 0.6f;  // a new one also reaches what no other does
    float bargain = Bargain(firepower);
    for (BuildingEntity* building : Entities().GetListOfAllBuildings()) {
        // Refreshes the upgrades before their states are read below.
        building->UpdateUpgradeData();
        float quality = Quality(*building, firepower, bargain);
        for (int32_t level = 0; level < static_cast<int32_t>(building->upgrades.size()); level++) {
            for (int32_t item : {0, 1}) {
                const BuildingUpgradeItemData* option = building->Option(level, item);
                if (!option) continue;
                bool isSupply = option->costCurrencyType == CurrencyType::Supply;
                bool isPayable = option->upgradeState == UpgradeItemState::Unlocked;
                // Only a lack of money can be waited for, not another reason for being locked. For
                // supply the price has to be within reach; other currencies are awaited at any
                // price.
                bool isAwaited = option->upgradeState == UpgradeItemState::NotEnoughCurrency &&
                                 (!isSupply || CanBeAwaited(option->Cost()));
                if (!isPayable && !isAwaited) continue;
                float gain = WorthOfUpgrade(*option, *building, firepower);
                // The first purchase on a level also opens the next one, so half of the best found
                // there is added: 40 now and 60 next make 70.
                if (!building->upgrades[level].IsUpgradePurchased())
                    gain += later * BestOfLevel(*building, level + 1, firepower);  // which it opens
                // Continuing with a gain of 70, a quality of 1.5 and a cost of 100: 1.05, and with
                // the factor for supply 0.63. The factor of 1000 lifts other currencies above
                // supply but leaves their order among themselves as it is.
                float worth = quality * gain / std::max(option->Cost(), 1.0f);
                // Reconnaissance and tech buy nothing else.
                choices.push_back({.worth = isSupply ? ofTower * worth : 1000 * worth,
                                   .currency = option->costCurrencyType,
                                   .isPayable = isPayable,
                                   .building = building,
                                   .level = level,
                                   .item = item});
            }
        }
    }
}

// He saves for what is best.
bool VeteranPlayer::BuyBest() {
    // Made anew on each call, because the last purchase changed what stands on the board.
    Firepower firepower;
    std::vector<Choice> choices;
    AddCards(firepower, choices);
    AddUpgrades(firepower, choices);
    std::ranges::stable_sort(choices, std::greater(), &Choice::worth);
    std::set<CurrencyType> saved;
    for (Choice& choice : choices) {
        // From here on nothing of lesser worth is bought in this currency, while others stay open:
        // if the best supply choice is too dear, a cheaper card waits, but a tech upgrade can
        // still be bought.
        if (!choice.isPayable) saved.insert(choice.currency);
        if (saved.contains(choice.currency)) continue;
        if (choice.blueprint) {
            // If no place works out, the next best choice gets its turn.
            if (!BuildOn(*choice.blueprint, choice.places)) continue;
            Think(Thinking::tower);
            return true;
        }
        choice.building->BuyUpgrade(choice.level, choice.item);
        Think(Thinking::upgrade);
        // Returns after one purchase, since the worths of the rest no longer hold.
        return true;
    }
    return false;
}

// One that did next to nothing for its price makes room for another, as long as there is one in the hand.
void VeteranPlayer::SellIdleTower() {
    constexpr int32_t calm = 6;
    constexpr float idle = 0.15f;
    // Early waves say too little about a tower, so nothing is sold before round index 6.
    if (Services::GameRoundService().roundIndex < calm) return;
    float work = 0, price = 0;
    for (BuildingEntity* tower : Entities().Buildings()) {
        if (!IsTower(*tower)) continue;
        work += tower->GetDamageDoneThisWave();
        price += tower->GetSellPrice();
    }
    // Selling makes sense only if an armed card waits in the hand that cannot be paid yet.
    bool isRoomWanted = std::ranges::any_of(Services::BlueprintsService().Blueprints(), [](auto& entry) {
        return WeaponOf(entry.second->data.GetBuildingData()) && !entry.second->IsAffordable();
    });
    // Without any damage there is no average to compare with, and the division by `work` below
    // would fail.
    if (!isRoomWanted || work == 0) return;
    BuildingEntity* worst = nullptr;
    float least = idle;
    for (BuildingEntity* tower : Entities().Buildings()) {
        const WeaponData* weapon = IsTower(*tower) ? WeaponOf(*tower->data) : nullptr;
        // Anti-aircraft towers may stand idle only because no aircraft came, so they are spared,
        // as are unarmed helpers.
        if (!weapon || weapon->GetBulletData().IsAntiAircraft()) continue;
        // Damage per supply against the average of all towers. If all did 1000 for 500, one that
        // did 20 for 100 has 0.2 / 2 = 0.1, below the limit of 0.15.
        float share = tower->GetDamageDoneThisWave() / tower->GetSellPrice() * price / work;
        if (share >= least) continue;
        worst = tower;
        // The limit sinks with each find, so the worst is left at the end, and at most one tower
        // is sold per call.
        least = share;
    }
    if (worst) ScriptedHands::Sell(*worst);
}

void VeteranPlayer::Spend() {
    // Comes first so that the money from the sale can be spent right away. Neutral towers come
    // next, before BuyBest uses up the supply or saves it.
    SellIdleTower();
    while (WakeNeighbours()) Think(Thinking::tower);
    // The body is empty because BuyBest does the buying and the thinking; false ends the loop.
    while (BuyBest()) {
    }
}

}  // namespace keepfront
