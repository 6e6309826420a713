#include "bench/balance/SimplePlayer.h"

#include "engine/core/Time.h"
#include "game/Services.h"
#include "game/board/PathsManager.h"
#include "game/board/ZoneManager.h"
#include "game/data/BlueprintData.h"
#include "game/data/BuildingData.h"
#include "game/data/FactionData.h"
#include "game/data/GlobalSettingsData.h"
#include "game/data/SkillData.h"
#include "game/entities/CharacterEntity.h"
#include "game/entities/EntityManager.h"
#include "game/entities/HQEntity.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/RunStandIn.h"
#include "game/rules/CurrenciesService.h"

namespace keepfront {

static GameRoundService& Run() { return Services::GameRoundService(); }
static EntityManager& Entities() { return *EntityManager::Instance(); }
static float Money(CurrencyType type) { return Services::CurrenciesService().Get(CurrencySpace::Live, type); }

SimplePlayer::SimplePlayer(const std::string& gameId, int32_t difficultyLevel)
    : player(gameId, difficultyLevel), random(static_cast<int32_t>(std::hash<std::string>()(gameId))) {
    MessageRelay::Register<GameplayEvent>(this);
}

SimplePlayer::~SimplePlayer() { MessageRelay::Unregister<GameplayEvent>(this); }

RunReport SimplePlayer::Play() {
    player.WaitForTurn();
    Entities().SetSpeedMultiplier(2);
    Entities().GetHQEntity()->OnDamageEvent.Add([this](BuildingEntity&, float damage, GameEntity* source) {
        if (!source) return;
        RunReport::Foe& foe = report.foes[source->GetEntityType()];
        foe.arrived++;
        foe.damage += damage;
    });
    for (const auto& card : FactionData::ResourceLoad(Run().currentFactionType)->startingBlueprints)
        cards.push_back(&*card);

    while (!Run().IsHQDead() && Run().StartNewRound()) {
        player.Prepare();
        Spend();
        Fight();
        if (!Run().IsHQDead()) Reinforce();
    }
    report.isWon = !Run().IsHQDead();
    return report;
}

// -- what is built -------------------------------------------------------------------------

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
            if (tile.IsFree() && (tile.TileHeight() == 0) == isWall)
                places.emplace_back(HelpAt(tile, isWall), tile.globalizedTilePos);
        });
    }
    std::ranges::stable_sort(places, std::greater(), [](auto& one) { return one.first; });
    std::vector<GlobalizedTilePos> best;
    for (auto& [help, place] : places) {
        if (help > 0) best.push_back(place);
    }
    return best;
}

bool SimplePlayer::Build(const BlueprintData& blueprint) {
    if (Money(blueprint.costCurrencyType) < static_cast<float>(blueprint.cost)) return false;
    const BuildingData& building = blueprint.GetBuildingData();
    auto places = building.weaponSlots.empty() ? HelpfulPlaces(building) : player.BestPlaces(building);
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
    report.foes[victim->GetEntityType()].killed++;
    foeHealth += victim->MaxHp() + victim->maxShield;
}

void SimplePlayer::Fight() {
    double start = Time::Now();
    foeHealth = 0;
    player.Game().SendWave();
    player.WaitUntil([] { return Run().isWaveInProgress; });
    player.WaitUntil([] { return !Run().isWaveInProgress; });
    if (!Run().IsHQDead()) Note(static_cast<float>(Time::Now() - start));
}

void SimplePlayer::Note(float duration) {
    const HQEntity& hq = *Entities().GetHQEntity();
    RunReport::Wave wave{.hqHealth = 100 * hq.hp / hq.MaxHp(), .duration = duration, .foeHealth = foeHealth};
    wave.supplyEarned =
        Services::CurrenciesService().GetCurrency(CurrencyType::Supply)[CurrencySpace::Live].earnedTotal;
    float price = 0, work = 0;
    for (BuildingEntity* building : Entities().Buildings()) {
        wave.damagePerSecond += building->GetDamageDoneThisWave() / duration;
        if (building->Kind() != BuildingType::Regular) continue;
        wave.towers++;
        price += building->GetSellPrice();
        work += building->GetDamageDoneThisWave();
    }
    for (BuildingEntity* building : Entities().Buildings()) {
        if (building->Kind() != BuildingType::Regular) continue;
        RunReport::Tower& tower = report.towers[building->buildingType];
        tower.damage += building->GetDamageDoneThisWave();
        tower.expected += work * building->GetSellPrice() / price;
    }
    report.waves.push_back(wave);
}

// -- what it is given ------------------------------------------------------------------------

static float WeightOf(const RaritySettings& settings, int32_t rarityIndex) {
    const BlueprintRarityData& tier = settings.GetRarityData(rarityIndex - 1);
    int32_t weight = tier.startingWeight + tier.incrementPerWave * Run().roundIndex;
    return static_cast<float>(std::clamp(weight, 0, settings.maximumRarityWeight));
}

template <class T>
static const T* DrawOne(Random& random, const RaritySettings& settings, const std::vector<const T*>& all) {
    float total = 0;
    for (const T* one : all) total += WeightOf(settings, one->rarityIndex);
    float drawn = random.Range(0.0f, total);
    for (const T* one : all) {
        drawn -= WeightOf(settings, one->rarityIndex);
        if (drawn <= 0) return one;
    }
    return nullptr;
}

SimplePlayer::Crate SimplePlayer::Draw(int32_t items) {
    GlobalSettingsData& settings = GlobalSettingsData::Instance();
    Crate crate;
    for (int32_t i = 0; i < items; i++) {
        float drawn = random.Range(0.0f, 100.0f);
        if (drawn < 42) {
            auto all = Database::All<BlueprintData>();
            std::erase_if(all, [](auto* one) {
                bool isOurs = one->factionType == BlueprintData::AnyFaction ||
                              one->factionType == Run().currentFactionType;
                return !isOurs || !one->availableInBundles ||
                       !one->GetBuildingData().gameplayUnlockConditions.empty();
            });
            crate.blueprints.push_back(DrawOne(random, settings.blueprintSettings, all));
            crate.worth += static_cast<float>(crate.blueprints.back()->cost);
        } else if (drawn < 76) {
            auto all = Database::All<SkillData>();
            std::erase_if(all, [this](auto* one) {
                return one->skillType != SkillType::Regular || !one->availableInBundles ||
                       one->rarityIndex < 1 || !one->gameplayUnlockConditions.empty() ||
                       !one->IsAvailable() || doctrines[one] >= one->copyAllowed;
            });
            if (const SkillData* doctrine = DrawOne(random, settings.doctrineSettings, all)) {
                crate.doctrines.push_back(doctrine);
                crate.worth += 70;
            }
        } else if (drawn < 88) {
            float amounts[] = {60, 60, 60, 60, 60, 100, 100, 100, 160};
            crate.supply += amounts[random.Integer(9)];
            crate.worth += 80;
        } else if (drawn < 96) {
            crate.reconnaissance += random.Integer(5) < 4 ? 6.0f : 12.0f;
            crate.worth += 40;
        }
    }
    return crate;
}

void SimplePlayer::Reinforce() {
    const EnemySwarmService& swarms = Services::EnemySwarmService();
    int32_t wave = Run().roundIndex;  // the one just won
    bool isBoosted = swarms.IsWaveAThreat(wave + 2);
    std::vector<Crate> crates;
    for (int32_t i = 0; i < (isBoosted ? 4 : 3); i++) crates.push_back(Draw(isBoosted ? 3 : 2));
    std::ranges::sort(crates, std::greater(), &Crate::worth);
    if (!swarms.IsWaveAThreat(wave)) crates.resize(1);
    for (const Crate& crate : crates) Open(crate);
}

void SimplePlayer::Open(const Crate& crate) {
    CurrenciesService& currencies = Services::CurrenciesService();
    currencies.Add(CurrencySpace::Live, CurrencyType::Supply, crate.supply);
    currencies.Add(CurrencySpace::Live, CurrencyType::Reconnaissance, crate.reconnaissance);
    cards.insert(cards.end(), crate.blueprints.begin(), crate.blueprints.end());
    for (const SkillData* doctrine : crate.doctrines) {
        doctrines[doctrine]++;
        Run().AddPublicSkill(*doctrine);
    }
}

}  // namespace keepfront
