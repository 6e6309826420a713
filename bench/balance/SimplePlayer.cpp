#include "bench/balance/SimplePlayer.h"

#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/board/PathsManager.h"
#include "game/board/ZoneManager.h"
#include "game/data/BlueprintData.h"
#include "game/data/BuildingData.h"
#include "game/data/FactionData.h"
#include "game/data/GlobalSettingsData.h"
#include "game/data/RunningGame.h"
#include "game/entities/AreaOfEffect.h"
#include "game/entities/BulletEntity.h"
#include "game/entities/CharacterEntity.h"
#include "game/entities/EntityManager.h"
#include "game/entities/HQEntity.h"
#include "game/entities/WeaponSlot.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "tools/ScriptedHands.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

static GameRoundService& Run() { return Services::GameRoundService(); }
static EntityManager& Entities() { return *EntityManager::Instance(); }
static const Currency::CurrencyValues& Money(CurrencyType type) {
    return Services::CurrenciesService().GetCurrency(type)[CurrencySpace::Live];
}

SimplePlayer::SimplePlayer(const std::string& gameId, int32_t difficultyLevel, bool isNewcomer)
    : player(gameId, difficultyLevel),
      isNewcomer(isNewcomer),
      random(static_cast<int32_t>(std::hash<std::string>()(gameId))) {
    MessageRelay::Register<GameplayEvent>(this);
    RunningGame::Get().hasAdvancedUpgrades = [](auto&) { return true; };  // he has played before
}

SimplePlayer::~SimplePlayer() { MessageRelay::Unregister<GameplayEvent>(this); }

RunReport SimplePlayer::Play() {
    player.WaitForTurn();
    Entities().SetSpeedMultiplier(2);
    Entities().GetHQEntity()->OnDamageEvent.Add([this](BuildingEntity& hq, float damage, GameEntity* source) {
        float before = hq.hp + damage;
        if (source && before > 0) NoteArrival(source->GetEntityType(), std::min(damage, before), hq.hp <= 0);
    });
    for (const auto& card : FactionData::ResourceLoad(Run().currentFactionType)->startingBlueprints)
        cards.push_back(&*card);
    givenSupply = Run().RunData().recurringTransactions.front().data.quantity;

    while (!Run().IsHQDead() && Run().StartNewRound()) {
        PlaceZone();
        Spend();
        Fight();
        if (!Run().IsHQDead()) Reinforce();
    }
    report.isWon = !Run().IsHQDead();
    return report;
}

// Who doesn't know which of them is best takes any.
template <class T>
void SimplePlayer::Mix(std::vector<T>& choices) {
    if (!isNewcomer) return;
    for (size_t i = choices.size(); i > 1; i--)
        std::swap(choices[i - 1], choices[random.Integer(static_cast<int32_t>(i))]);
}

// -- what is built -------------------------------------------------------------------------

void SimplePlayer::PlaceZone() {
    player.WaitForTurn();
    if (player.Game().IsPlacingZone()) {
        auto cells = RunPlayer::Cells();
        Mix(cells);
        player.PlaceZone(cells);
    }
    player.Prepare();
}

void SimplePlayer::Spend() {
    std::erase_if(cards, [this](auto* card) { return Build(*card); });
    while (Upgrade()) {
    }
}

// How much a building without a weapon is worth here: a wall holds foes where towers reach them, all others
// help their neighbours.
static float HelpAt(const TileBasement& tile, bool isWall) {
    float help = 0;
    float reach = isWall ? 3 : 1;
    for (BuildingEntity* building : Entities().Buildings()) {
        if (building->weaponSlots.empty()) continue;
        GlobalizedTilePos place = building->GetRootGlobalizedTilePos();
        float distance = std::hypot(place.X - tile.globalizedTilePos.X, place.Y - tile.globalizedTilePos.Y);
        if (distance <= reach) help++;
    }
    return help;
}

static std::vector<GlobalizedTilePos> HelpfulPlaces(const BuildingData& building) {
    bool isWall = building.collideWithFoes;
    std::vector<std::pair<float, GlobalizedTilePos>> places;
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            float help = HelpAt(tile, isWall);
            if (help > 0 && tile.IsFree() && (tile.TileHeight() == 0) == isWall)
                places.emplace_back(help, tile.globalizedTilePos);
        });
    }
    std::ranges::stable_sort(places, std::greater(), [](auto& one) { return one.first; });
    std::vector<GlobalizedTilePos> best;
    for (auto& [help, place] : places) best.push_back(place);
    return best;
}

bool SimplePlayer::Build(const BlueprintData& blueprint) {
    if (Money(blueprint.costCurrencyType).currentValue < static_cast<float>(blueprint.cost)) return false;
    const BuildingData& building = blueprint.GetBuildingData();
    auto places = building.weaponSlots.empty() ? HelpfulPlaces(building) : player.BestPlaces(building);
    Mix(places);
    if (places.size() > 40) places.resize(40);
    for (const GlobalizedTilePos& place : places) {
        if (!player.Build(blueprint, place)) continue;
        report.towers[building.name].built++;
        return true;
    }
    return false;
}

// First those that do most.
bool SimplePlayer::Upgrade() {
    std::vector<BuildingEntity*> buildings = Entities().GetListOfAllBuildings();
    std::ranges::stable_sort(buildings, std::greater(),
                             [](auto* one) { return one->GetDamageDoneThisWave(); });
    Mix(buildings);
    return std::ranges::any_of(buildings, [this](auto* building) {
        float before = building->GetSellPrice();
        player.Game().Upgrade(*building);
        return building->GetSellPrice() > before;
    });
}

// -- how it fights -------------------------------------------------------------------------

void SimplePlayer::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message != GameplayEvent::OnCharacterKilled) return;
    auto* victim = data[0].Get<CharacterEntity*>();
    if (!victim->IsEnemy()) return;
    report.foes[victim->GetEntityType()].came++;
    foesHealth += victim->MaxHp() + victim->maxShield;
}

void SimplePlayer::NoteArrival(const std::string& kind, float damage, bool isLast) {
    RunReport::Foe& foe = report.foes[kind];
    foe.arrived++;
    foe.damage += damage;
    if (isLast) foe.came++;  // who brings the headquarters down isn't killed any more
}

void SimplePlayer::Fight() {
    double start = Time::Now();
    foesHealth = 0;
    player.Game().SendWave();
    player.WaitUntil([] { return Run().isWaveInProgress; });
    player.WaitUntil([] { return !Run().isWaveInProgress; });
    if (!Run().IsHQDead()) Note(static_cast<float>(Time::Now() - start));
}

static float DamagePerSecond(const BuildingEntity& building) {
    float damage = 0;
    for (const auto& slot : building.weaponSlots) {
        Weapon& weapon = *slot->weapon;
        if (!weapon.enable || !weapon.dummyBullet) continue;
        float shots = weapon.magazineSize.Value();
        float seconds = weapon.reloadTime.Value() + shots / weapon.rateOfFire.Value();
        damage += weapon.dummyBullet->dummyAoe->damage.Value() * shots / seconds;
    }
    return damage;
}

void SimplePlayer::Note(float seconds) {
    const HQEntity& hq = *Entities().GetHQEntity();
    RunReport::Wave wave{.hqHealth = 100 * hq.hp / hq.MaxHp(),
                         .seconds = seconds,
                         .supplyEarned = Money(CurrencyType::Supply).earnedTotal - givenSupply,
                         .foesHealth = foesHealth};
    std::vector<BuildingEntity*> towers = Entities().GetListOfAllBuildings();
    std::erase_if(towers, [](auto* building) { return building->Kind() != BuildingType::Regular; });
    float price = 0, work = 0;
    for (BuildingEntity* tower : towers) {
        wave.towers++;
        wave.towersDamage += DamagePerSecond(*tower);
        price += tower->GetSellPrice();
        work += tower->GetDamageDoneThisWave();
    }
    for (BuildingEntity* tower : towers) {
        RunReport::Tower& kind = report.towers[tower->buildingType];
        kind.damage += tower->GetDamageDoneThisWave();
        kind.expected += work * tower->GetSellPrice() / price;
    }
    report.waves.push_back(wave);
}

// -- what it is given ------------------------------------------------------------------------

// Larger ones come before a threat, and after its first wave all crates at once.
void SimplePlayer::Reinforce() {
    const EnemySwarmService& swarms = Services::EnemySwarmService();
    int32_t wave = Run().roundIndex;  // the one just won
    bool isBoosted = swarms.IsWaveAThreat(wave + 2);
    std::vector<Crate> crates = isBoosted ? depot.Offer(4, 3) : depot.Offer(3, 2);
    std::ranges::sort(crates, std::greater(), &Crate::worth);
    Mix(crates);
    if (!swarms.IsWaveAThreat(wave)) crates.resize(1);
    givenSupply -= Money(CurrencyType::Supply).earnedTotal;
    for (const Crate& crate : crates) {
        depot.Open(crate);
        cards.insert(cards.end(), crate.blueprints.begin(), crate.blueprints.end());
    }
    givenSupply += Money(CurrencyType::Supply).earnedTotal;
}

}  // namespace keepfront
