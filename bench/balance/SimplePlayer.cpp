/*
 * Plays a run by script and gathers what happens in one report. Play goes round in a fixed order:
 * lay the zone if asked, prepare, spend, fight, start the next round. Beside that loop the game
 * calls Choose for a crate, and events tell of killed foes and of blows to the headquarters while
 * Fight waits for the wave to end. Arrive must come before the first Fight, since it hooks up the
 * blows; on a saved board PrepareSavedBoard sees to that. The kinds of player share the same lists
 * of choices, which are sorted for some and shuffled for the newcomer.
 */
#include "bench/balance/SimplePlayer.h"

#include "bench/balance/Firepower.h"
#include "bench/balance/Judgement.h"
#include "engine/core/Time.h"
#include "framework/save/SaveSystem.h"
#include "game/Services.h"
#include "game/board/ZoneManager.h"
#include "game/board/paths/PathsManager.h"
#include "game/board/paths/TilePath.h"
#include "game/data/fighters/BuildingData.h"
#include "game/data/player/BlueprintData.h"
#include "game/data/player/SkillData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/buildings/HQEntity.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/AreaOfEffect.h"
#include "game/entities/weapons/BulletEntity.h"
#include "game/entities/weapons/StraightLineWeapon.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/flow/GameRoundService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/BundleCard.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/RandomService.h"
#include "tools/ScriptedHands.h"

namespace keepfront {

// Seconds of a picture while screens come and go.
static constexpr float betweenWaves = 0.2f;

static GameRoundService& Run() { return Services::GameRoundService(); }
static EntityManager& Entities() { return *EntityManager::Instance(); }
static const Currency::CurrencyValues& Money(CurrencyType type) {
    return Services::CurrenciesService().GetCurrency(type)[CurrencySpace::Live];
}

// The seed comes from the game's id, so the same id leads to the same random choices with the same
// standard library. Both the relay and the choose callback hold on to this object, so it has to
// stay where it was made.
SimplePlayer::SimplePlayer(const std::string& gameId, int32_t difficultyLevel, PlayerKind kind,
                           const std::string& hero)
    : player(gameId, difficultyLevel),
      kind(kind),
      random(static_cast<int32_t>(std::hash<std::string>()(gameId))) {
    SaveSystem::DisableSave();
    MessageRelay::Register<GameplayEvent>(this);
    report.hero = player.Game().heroType = hero;
    player.Game().takesRewards = true;
    player.Game().choose = [this](const BundleKit& kit) { return Choose(kit); };
    // Who gets past the first expedition has opened nearly everything on the way.
    if (IsNewcomer() && difficultyLevel == 1) return;
    // These checks of the running game are replaced by ones that say yes to everything. A newcomer
    // on level 1 has returned above and keeps the game's own.
    RunningGame& game = RunningGame::Get();
    game.hasAdvancedUpgrades = game.isBuildingUnlocked = game.isSkillUnlocked = [](auto&) { return true; };
}

SimplePlayer::~SimplePlayer() { MessageRelay::Unregister<GameplayEvent>(this); }

void SimplePlayer::Arrive() {
    player.frame = betweenWaves;
    player.WaitForTurn();
    Entities().SetSpeedMultiplier(2);
    // The handler sees the health after the blow, so the health before it is added up again. With
    // 30 points left, a blow of 50 that leaves -20 counts as 30. Once nothing was left before the
    // blow, or when it has no source, it isn't noted, so the last blow is noted once.
    Entities().GetHQEntity()->OnDamageEvent.Add([this](BuildingEntity& hq, float damage, GameEntity* source) {
        float before = hq.hp + damage;
        if (source && before > 0) NoteHit(source->GetEntityType(), std::min(damage, before), hq.hp <= 0);
    });
}

void SimplePlayer::PrepareSavedBoard() {
    Arrive();
    player.Prepare();
}

RunReport SimplePlayer::FightSavedBoard(int swarm) {
    // These towers stood before this player came, so BuildOn never counted them.
    for (const BuildingEntity* tower : Entities().Buildings())
        if (tower->Kind() == BuildingType::Regular) report.towers[tower->buildingType].built++;
    // The numbers drawn are thrown away; drawing them moves the swarm's random sequence on. With 0
    // the wave starts where the sequence stands, with 3 it starts three draws later.
    for (int drawn = 0; drawn < swarm; drawn++) RandomService::Range(RandomType::Swarm, 0, 1);
    Fight();
    return report;
}

bool SimplePlayer::BuildForNothing(const BlueprintData& blueprint) {
    // The gift comes before the attempt and stays in the purse when no place is found.
    Services::CurrenciesService().Add(CurrencySpace::Live, blueprint.costCurrencyType, 1000);
    return Build(blueprint);
}

RunReport SimplePlayer::FightOn(int swarm) {
    // The returned copy can be dropped, because the later waves go on filling the same report. The
    // headquarters are asked first in the loop, so that no round is started after a defeat.
    FightSavedBoard(swarm);
    while (!Run().IsHQDead() && Run().StartNewRound()) {
        player.Prepare();
        Fight();
    }
    report.isWon = !Run().IsHQDead();
    return report;
}

RunReport SimplePlayer::Play() {
    Arrive();
    // The supply at the start is no earnings. It is remembered here so that Note can take it off
    // the total.
    givenSupply = Run().RunData().recurringTransactions.front().data.quantity;
    while (true) {
        player.WaitForTurn();
        if (player.Game().IsPlacingZone()) {
            LayZone();
            Think(Thinking::zone);
        }
        player.Prepare();
        Think(Thinking::round);
        Spend();
        Fight();
        if (Run().IsHQDead() || !Run().StartNewRound()) break;
        // What comes in between here and the next turn is the round's income and perhaps supply
        // out of a crate. If the total rises from 500 to 620 and the income is 80, the other 40
        // were given. The floor of zero keeps a smaller rise from lowering what was given before.
        float earned = Money(CurrencyType::Supply).earnedTotal;
        player.WaitForTurn();
        float income = Run().RunData().recurringTransactions[3].data.quantity;
        givenSupply += std::max(Money(CurrencyType::Supply).earnedTotal - earned - income, 0.0f);
    }
    report.isWon = !Run().IsHQDead();
    return report;
}

// Who doesn't know which of them is best takes any.
template <class T>
void SimplePlayer::Mix(std::vector<T>& choices) {
    // A Fisher-Yates shuffle from the back: each place swaps with one at or before it, so the
    // number drawn must stay below i. Empty lists and single entries are left as they are.
    for (size_t i = choices.size(); i > 1; i--)
        std::swap(choices[i - 1], choices[random.Integer(static_cast<int32_t>(i))]);
}

// -- what is built -------------------------------------------------------------------------

void SimplePlayer::LayZone() {
    auto cells = RunPlayer::Cells();
    if (IsNewcomer()) Mix(cells);
    player.PlaceZone(cells);
}

void SimplePlayer::Spend() {
    while (PlayACard()) Think(Thinking::tower);
    while (Upgrade()) Think(Thinking::upgrade);
}

// The practised player begins with what fights, and with the best that he can pay. But he doesn't put more
// than half of all that he has into one tower.
bool SimplePlayer::PlayACard() {
    // With 200 supply in hand and towers that sell for 100 in all, the limit is 100 + 50 = 150. It
    // is worked out anew for each card, as every purchase shifts supply into towers.
    float most = Money(CurrencyType::Supply).currentValue / 2;
    for (BuildingEntity* building : Entities().Buildings()) {
        if (building->Kind() == BuildingType::Regular) most += building->GetSellPrice() / 2;
    }
    std::vector<const BlueprintCard*> cards;
    for (auto& [_, card] : Services::BlueprintsService().Blueprints()) {
        if (card->IsAffordable()) cards.push_back(card.get());
    }
    // Sorted from the greatest down, armed buildings come before unarmed ones. Within each group,
    // costs above the limit turn negative and so go last, the cheapest of them first: at a limit
    // of 150, costs of 80, 120, 200 and 300 are tried as 120, 80, 200, 300.
    auto order = [most](const BlueprintCard* card) {
        auto cost = static_cast<float>(card->Cost());
        return std::pair(!card->data.GetBuildingData().weaponSlots.empty(), cost <= most ? cost : -cost);
    };
    std::ranges::stable_sort(cards, std::greater(), order);
    if (IsNewcomer()) Mix(cards);
    // Stops at the first card that gets built. One that finds no place gives way to the next, and
    // false means that none could be placed, which ends the loop in Spend.
    return std::ranges::any_of(cards, [this](auto* card) { return Build(card->data); });
}

static std::vector<Place> BestFirst(std::vector<std::pair<float, Place>>& places) {
    // The sort is stable, so equal places keep the order in which the tiles were visited and runs
    // can be repeated.
    std::ranges::stable_sort(places, std::greater(), [](auto& one) { return one.first; });
    std::vector<Place> best;
    for (auto& [_, place] : places) best.push_back(place);
    return best;
}

template <class Action>
static void EachFreeTile(Action action) {
    for (const Zone* zone : ZoneManager::Instance()->GetAllZones()) {
        zone->basement->GetAllTileBasement([&](TileBasement& tile) {
            if (tile.IsFree()) action(tile);
        });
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
        // Distance is measured straight, to the root tile of the building. With a reach of 1 a
        // diagonal neighbour, at about 1.41, doesn't count.
        float distance = std::hypot(place.X - tile.globalizedTilePos.X, place.Y - tile.globalizedTilePos.Y);
        if (distance <= reach) help++;
    }
    return help;
}

static std::vector<Place> HelpfulPlaces(bool isWall) {
    std::vector<std::pair<float, Place>> places;
    EachFreeTile([&](TileBasement& tile) {
        float help = HelpAt(tile, isWall);
        // Walls go only on tiles of height 0, all others only on tiles of another height. Where no
        // armed building is in reach the tile is dropped, so on a board without weapons the list
        // is empty and the card stays in hand.
        if (help > 0 && (tile.TileHeight() == 0) == isWall)
            places.push_back({help, {tile.globalizedTilePos}});
    });
    return BestFirst(places);
}

// How many steps of the foes' ways lie on a line of fire.
static float StepsOnLine(const std::vector<GlobalizedTilePos>& line) {
    // A tile counts once for each time a path crosses it. Three tiles on one path, one of them
    // shared with a second path, make 4.
    float steps = 0;
    for (const auto& path : PathsManager::Instance()->Paths) {
        for (const TilePathDot& dot : path->Tiles)
            steps += static_cast<float>(std::ranges::count(line, dot.Pos));
    }
    return steps;
}

// What fires along a line shows it while it is in hand: he tries it everywhere.
static std::vector<Place> PlacesAlongPaths(RunPlayer& player, const BlueprintData& blueprint) {
    std::vector<std::pair<float, Place>> places;
    // The preview exists only while the card is in hand, so without it there is nothing to
    // measure. The cast below throws if the first weapon doesn't fire along a line; PlacesFor
    // chooses who comes here.
    if (!player.Take(blueprint)) return {};
    BuildingEntity& preview = *player.Game().preview;
    const auto& line = dynamic_cast<const StraightLineWeapon&>(*preview.weaponSlots[0]->weapon);
    EachFreeTile([&](TileBasement& tile) {
        if (tile.TileHeight() == 0) return;
        player.Game().Show(tile);
        // Turning is part of the loop's step, so a direction that is skipped still turns the
        // preview and the count stays true to how it stands.
        for (int32_t turns = 0; turns < 4; turns++, player.Game().Turn()) {
            if (line.TargetsOnPath().size() < 2 || !preview.ValidatePlacement()) continue;
            places.push_back({StepsOnLine(line.TargetsOnPath()), {tile.globalizedTilePos, turns}});
        }
    });
    // The hand is emptied again, since this was only a trial; BuildOn does the real building
    // later.
    player.Game().Take(nullptr);
    return BestFirst(places);
}

std::vector<Place> SimplePlayer::PlacesFor(const BlueprintData& blueprint) {
    const BuildingData& building = blueprint.GetBuildingData();
    bool isPlatform = building.templateAddress.find("Platform") != std::string::npos;
    // Unarmed buildings leave here unless they are platforms, and platforms skip the next block.
    // That is why the first weapon slot can be read there without asking whether it exists.
    if (building.weaponSlots.empty() && !isPlatform) return HelpfulPlaces(building.collideWithFoes);
    if (!isPlatform) {
        const WeaponData& weapon = *building.weaponSlots[0].weaponData;
        if (weapon.isBeam || weapon.crossesGaps) return PlacesAlongPaths(player, blueprint);
    }
    std::vector<Place> places;
    for (const GlobalizedTilePos& tile : player.BestPlaces(building, Firepower::Neglect))
        places.push_back({tile});
    return places;
}

// A newcomer sees what a tower reaches, but not where it does most.
bool SimplePlayer::Build(const BlueprintData& blueprint) {
    std::vector<Place> places = PlacesFor(blueprint);
    if (IsNewcomer()) {
        // Keeps the better half, rounded up, before shuffling: 5 places leave 3, a single one
        // stays, and none stays none.
        places.resize((places.size() + 1) / 2);
        Mix(places);
    }
    return BuildOn(blueprint, places);
}

bool SimplePlayer::BuildOn(const BlueprintData& blueprint, std::vector<Place> places) {
    // Each try may fail, so a card that fits nowhere costs at most 40 of them. The lists come best
    // first, except for a newcomer's, so what is cut off is the least useful.
    if (places.size() > 40) places.resize(40);
    for (auto& [tile, turns] : places) {
        if (!player.Build(blueprint, tile, turns)) continue;
        report.towers[blueprint.GetBuildingData().name].built++;
        return true;
    }
    return false;
}

// First what helps most for its price. Towers that have done much deserve more.
bool SimplePlayer::Upgrade() {
    // The choices are gathered anew on each call, because a purchase can change which options are
    // unlocked. False comes back only when none is left, and Spend goes on until then.
    struct Choice {
        float worth;
        BuildingEntity* building;
        int32_t level, item;
    };
    std::vector<Choice> choices;
    for (BuildingEntity* building : Entities().GetListOfAllBuildings()) {
        building->UpdateUpgradeData();
        for (int32_t level = 0; level < static_cast<int32_t>(building->upgrades.size()); level++) {
            for (int32_t item : {0, 1}) {
                const BuildingUpgradeItemData* option = building->Option(level, item);
                if (!option || option->upgradeState != UpgradeItemState::Unlocked) continue;
                // A tower that sells for 100 and did 300 damage gets a factor of 1 + 3 = 4; one
                // that did nothing keeps 1, so it is still considered. The floor of 50 keeps very
                // cheap towers from getting huge factors.
                float work =
                    1 + building->GetDamageDoneThisWave() / std::max(building->GetSellPrice(), 50.0f);
                float worth = Judgement::Worth(option->effects, building) * work;
                // Worth for each point of cost: 8 at a cost of 80 gives 0.1. The floor of 1 avoids
                // dividing by zero for free options.
                choices.emplace_back(worth / std::max(option->Cost(), 1.0f), building, level, item);
            }
        }
    }
    if (choices.empty()) return false;
    if (IsNewcomer()) Mix(choices);
    const Choice& best =
        IsNewcomer() ? choices.front() : *std::ranges::max_element(choices, {}, &Choice::worth);
    best.building->BuyUpgrade(best.level, best.item);
    return true;
}

// -- how it fights -------------------------------------------------------------------------

void SimplePlayer::HandleMessage(const Message& message, const std::vector<Boxed>& data) {
    if (message != GameplayEvent::OnCharacterKilled) return;
    auto [victim, isPathDone] = Signal<GameplayEvent::OnCharacterKilled>::Read(data);
    if (!victim->IsEnemy()) return;
    // Foes are counted when they die, not when they appear. Their full health and shield add up to
    // the wave's strength, which Fight sets to zero before sending and Note reads afterwards.
    report.foes[victim->GetEntityType()].came++;
    foesHealth += victim->MaxHp() + victim->maxShield;
}

void SimplePlayer::NoteHit(const std::string& kind, float damage, bool isLast) {
    RunReport::Foe& foe = report.foes[kind];
    foe.arrived++;
    foe.damage += damage;
    if (report.firstHit == 0) report.firstHit = Run().roundIndex + 1;
    const HQEntity& hq = *Entities().GetHQEntity();
    // This is the wave that Fight opened before sending it, so a blow must not come before the
    // first Fight.
    RunReport::Wave& wave = report.waves.back();
    wave.isHit = true;
    wave.healthLost += damage;
    if (100 * damage / hq.MaxHp() > report.hardestBlow) {
        report.hardestBlow = 100 * damage / hq.MaxHp();
        report.hardestFoe = kind;
    }
    wave.lowestHealth = std::min(wave.lowestHealth, 100 * hq.hp / hq.MaxHp());
    if (!isLast) return;
    foe.came++;  // who brings the headquarters down isn't killed any more
    report.fallenTo = kind;
}

void SimplePlayer::Fight() {
    // Opened before the wave is sent, as NoteHit writes into the last entry. The reference holds
    // only while nothing is added to or removed from the list.
    RunReport::Wave& wave = report.waves.emplace_back();
    wave.supplyLeft = Money(CurrencyType::Supply).currentValue;
    for (auto& [_, card] : Services::BlueprintsService().Blueprints())
        wave.cardsLeft += static_cast<float>(card->Count());
    double start = Time::Now();
    foesHealth = 0;
    player.Game().SendWave();
    // The start has to be awaited first. Otherwise the wait for the end could be over at once,
    // before the wave had begun.
    player.WaitUntil([] { return Run().isWaveInProgress; });
    // Nobody points at the board, so it needn't be searched under the pointer.
    auto isPointerOverUI = std::exchange(RunningGame::Get().isPointerOverUI, [] { return true; });
    // Finer steps are used only while the wave runs; afterwards the coarse ones return, and so
    // does the pointer check that was put aside.
    player.frame = secondsPerPicture;
    player.WaitUntil([] { return !Run().isWaveInProgress; });
    player.frame = betweenWaves;
    RunningGame::Get().isPointerOverUI = isPointerOverUI;
    auto seconds = static_cast<float>(Time::Now() - start);
    Think(seconds);
    if (!Run().IsHQDead()) return Note(seconds);
    // A lost wave leaves the list, so its lost health is saved first. HealthLost adds both parts
    // and so counts it exactly once.
    report.healthLostAtTheEnd = wave.healthLost;
    report.waves.pop_back();
}

static float DamagePerSecond(const BuildingEntity& building) {
    float damage = 0;
    for (const auto& slot : building.weaponSlots) {
        Weapon& weapon = *slot->weapon;
        if (!weapon.enable || !weapon.dummyBullet) continue;
        // A full cycle is emptying the magazine and reloading. Ten shots of 8 damage at 5 a second
        // with 2 seconds of reloading make 80 / (2 + 2) = 20 a second.
        float shots = weapon.magazineSize.Value();
        float seconds = weapon.reloadTime.Value() + shots / weapon.rateOfFire.Value();
        damage += weapon.dummyBullet->dummyAoe->damage.Value() * shots / seconds;
    }
    return damage;
}

static bool IsGrown(BuildingEntity& tower) {
    constexpr int32_t high = 2;
    // Only the last level of upgrades is asked. A tower without upgrades never counts as grown,
    // and testing for that first also protects the call to back().
    return ZoneManager::Instance()->GetTileHeight(tower.GetRootGlobalizedTilePos()) >= high &&
           !tower.upgrades.empty() && tower.upgrades.back().IsUpgradePurchased();
}

static float SupplyIn(const BuildingEntity& tower) {
    auto supply = static_cast<float>(tower.SellPrice());
    for (auto& level : tower.upgrades) {
        for (auto* option : {level.upgradeA.get(), level.upgradeB.get()}) {
            // Upgrades paid in another currency are left out, as this sum is compared with supply
            // alone.
            if (option && option->IsPurchased() && option->costCurrencyType == CurrencyType::Supply)
                supply += option->Cost();
        }
    }
    return supply;
}

void SimplePlayer::Note(float seconds) {
    const HQEntity& hq = *Entities().GetHQEntity();
    RunReport::Wave& wave = report.waves.back();
    wave.hqHealth = 100 * hq.hp / hq.MaxHp();
    wave.seconds = seconds;
    wave.supplyEarned = Money(CurrencyType::Supply).earnedTotal - givenSupply;
    wave.foesHealth = foesHealth;
    std::vector<BuildingEntity*> towers = Entities().GetListOfAllBuildings();
    std::erase_if(towers, [](auto* building) { return building->Kind() != BuildingType::Regular; });
    // Two passes are needed: a tower's share can be told only once the sums over all towers are
    // known.
    float price = 0, supply = 0, work = 0;
    for (BuildingEntity* tower : towers) {
        wave.towers++;
        wave.towersDamage += DamagePerSecond(*tower);
        price += tower->GetSellPrice();
        supply += SupplyIn(*tower);
        work += tower->GetDamageDoneThisWave();
    }
    for (BuildingEntity* tower : towers) {
        RunReport::Tower& kind = report.towers[tower->buildingType];
        kind.damage += tower->GetDamageDoneThisWave();
        // Towers priced 100 and 300 that did 800 damage together are expected to do 200 and 600.
        // The floor of 1 guards the division when the prices add up to nothing.
        kind.expected += work * tower->GetSellPrice() / std::max(price, 1.0f);
        if (!IsGrown(*tower)) continue;
        kind.grownDamage += tower->GetDamageDoneThisWave();
        // The share is of the supply in all towers, grown or not: one that holds 160 of 800 is
        // asked for a fifth of the whole work.
        kind.grownExpected += work * SupplyIn(*tower) / std::max(supply, 1.0f);
    }
}

// -- what it is given ------------------------------------------------------------------------

// What comes of doctrines holds doctrines alone, and is no wave's reward.
static bool LacksTowers(const BundleKit& kit) {
    std::vector<BundleCardItem> items;
    for (const BundleCard& card : kit.Cards) items.insert(items.end(), card.items.begin(), card.items.end());
    std::erase_if(items, [](auto& item) { return item.skillData; });
    auto isTower = [](const BundleCardItem& item) {
        return item.blueprintData && !item.blueprintData->GetBuildingData().weaponSlots.empty();
    };
    // A crate with doctrines alone is empty by now and doesn't count as lacking. One with a
    // doctrine and an unarmed building does.
    return !items.empty() && std::ranges::none_of(items, isTower);
}

size_t SimplePlayer::Choose(const BundleKit& kit) {
    Think(Thinking::crate);
    if (kit.Cards.empty()) return 0;
    constexpr int32_t firstWaves = 4;
    // Once set, the mark stays for the whole run, whatever later crates hold.
    if (Run().roundIndex <= firstWaves) report.lacksTowers |= LacksTowers(kit);
    std::vector<float> worths;
    for (const BundleCard& card : kit.Cards) worths.push_back(Judgement::Worth(card));
    size_t best = std::ranges::max_element(worths) - worths.begin();
    if (IsNewcomer() || kind == PlayerKind::Gambler)
        best = random.Integer(static_cast<int32_t>(kit.Cards.size()));
    for (const BundleCard& card : kit.Cards) {
        for (const BundleCardItem& item : card.items) {
            if (!item.skillData) continue;
            RunReport::Doctrine& doctrine = report.doctrines[item.skillData->name];
            doctrine.offered++;
            // The chosen card is known by its address, so the loop must go over the kit's own
            // cards and not over copies. A doctrine that lies on two cards is offered twice.
            if (&card == &kit.Cards[best]) doctrine.taken++;
        }
    }
    return best;
}

}  // namespace keepfront
