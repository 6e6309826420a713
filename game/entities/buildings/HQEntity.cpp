/*
 * Keeps the building's health and armour, and sends out allies while a wave runs. EntityUpdate
 * drives the allies: it adds up time, CreateAllyWave queues a group on the path where foes have
 * the most health, and UpdateAllySpawnTime lets the queue out through SpawnAllyCharacter.
 * OnWaveBeginMessage empties that queue and sets the clock. Damage takes another way: CollisionHit
 * hands over a foe's health, ApplyDamageOnHealth caps it, and GetProcessedArmor adds a boost that
 * depends on the health left.
 */
#include "game/entities/buildings/HQEntity.h"

#include "framework/messaging/MessageRelay.h"
#include "game/board/ZoneManager.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/signals/RunOrders.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/GameEffect.h"

namespace keepfront {

COMPONENT(HQEntity)

void HQEntity::SetData(const BuildingData& definition, bool applyGameEffects) {
    BuildingEntity::SetData(definition, applyGameEffects);
    // Sent after the base has taken the data, so that whoever listens finds it filled in.
    MessageRelay::Dispatch(GameplayEvent::HQDataInitialized);
}

void HQEntity::PlaceIt(TileBasement& parentTileBasement, bool willSave, bool) {
    // The animation is asked for whatever the caller passed.
    BuildingEntity::PlaceIt(parentTileBasement, willSave, true);
    SetClickable(true);
    CoverGround(parentTileBasement.globalizedTilePos);
}

// Legs and hull reach over the tiles around it. On the roads below them barricades may stand.
void HQEntity::CoverGround(const GlobalizedTilePos& middle) {
    // The block is three by three with the middle included. At the edge of the land there may be
    // no tile, hence the null test.
    for (int32_t x = -1; x <= 1; x++) {
        for (int32_t y = -1; y <= 1; y++) {
            const GlobalizedTilePos pos{middle.X + x, middle.Y + y};
            TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(pos);
            if (tile && tile->TileHeight() > 0) tile->isCovered = true;
        }
    }
}

// Both figures are written directly, without applying any effect again, and the event comes last
// so that listeners see them as a pair.
void HQEntity::OverrideHP(float hpValue, const GameEffectValue& maxHpValue) {
    hp = hpValue;
    maxHp = maxHpValue;
    OnUpdateEvent();
}

// In full below the range, and gone above it.
float HQEntity::GetArmorBoost() const {
    const GeneralSettingsData& settings = GlobalSettingsData::Instance().generalSettings;
    float part = hp / MaxHp();
    // The settings hold percentages, while part is a share from 0 to 1, so 80 has to become 0.8
    // before they are compared.
    float low = settings.hqArmorBoostRange.Min() / 100, high = settings.hqArmorBoostRange.Max() / 100;
    if (part > high) return 0;
    if (part < low) return settings.hqArmorBoostValue;
    return settings.hqArmorBoostValue * (1 - (part - low) / high);
}

// The boost takes its part of what the armour lets through: so more armour always helps.
float HQEntity::GetProcessedArmor() {
    const float counts = BuildingEntity::GetProcessedArmor();
    // With armour 40 and a boost of 50, the boost takes half of the remaining 60, which gives 70.
    // Adding the two plainly could pass 100.
    return counts + (100 - counts) * GetArmorBoost() / 100;
}

// Whoever reaches it gives all the health that he has left for one blow: nobody gets to strike again.
void HQEntity::CollisionHit(GameEntity& collidedEntity) {
    auto* foe = dynamic_cast<CharacterEntity*>(&collidedEntity);
    if (!foe) return BuildingEntity::CollisionHit(collidedEntity);
    foe->ApplyDamageOnHealth(foe->hp, this, 1, true);
    LiveStatsIncreaseCounters(LiveStatType::DamageDone);
    LiveStatsIncreaseCounters(LiveStatType::DamageOverkill);
}

static float StrongestBlow(const CharacterEntity& foe) {
    const EntitiesSettingsData& settings = GlobalSettingsData::Instance().entitiesSettings;
    // A figure of the character's own goes first. Zero or less means that it has none, and the
    // settings decide.
    if (foe.characterData->strongestBlow > 0) return foe.characterData->strongestBlow;
    return foe.IsOldOne() ? settings.strongestBlowOfOldOnes : settings.strongestBlow;
}

// No foe decides a run alone, and an Old One comes near to it.
void HQEntity::ApplyDamageOnHealth(float damage, GameEntity* sourceEntity, float ratio, bool fromCollision) {
    // Only a collision with a character is capped. Shots, other entities and a missing source give
    // null here, and their damage goes on unchanged. If the strongest blow is 30, a foe who
    // arrives with 80 health passes on 30.
    if (auto* foe = fromCollision ? dynamic_cast<CharacterEntity*>(sourceEntity) : nullptr)
        damage = std::min(damage, StrongestBlow(*foe));
    BuildingEntity::ApplyDamageOnHealth(damage, sourceEntity, ratio, fromCollision);
}

// Decided is decided: whoever closes the game now comes back to this moment.
void HQEntity::Dead(GameEntity* sourceEntity, bool isPathDone) {
    // A second call ends here, so the run isn't saved again for the same end. Health is set to
    // nought before the save is asked for, not after it.
    if (IsDead) return;
    hp = 0;
    RunOrders::Save();
    BuildingEntity::Dead(sourceEntity, isPathDone);
}

// -- allies ----------------------------------------------------------------------------

static const std::vector<HQAllyData>& Allies() {
    return GlobalSettingsData::Instance().entitiesSettings.hqAllies;
}

static int32_t Strength(const HQAllyData& kind) {
    // The amount of the currency is the number of allies. It is cut to a whole number, so 3.7
    // sends three and 0.9 sends nobody.
    return Truncate<int32_t>(RunningGame::Get().currency(kind.currency));
}

std::vector<std::string> HQEntity::AllyTypes() {
    std::vector<std::string> types;
    for (const HQAllyData& kind : Allies()) {
        if (Strength(kind) > 0) types.push_back(kind.characterType);
    }
    return types;
}

// The first group leaves a second after the beginning of the wave. Those who were late for the last one stay.
void HQEntity::OnWaveBeginMessage() {
    BuildingEntity::OnWaveBeginMessage();
    allyWaves.clear();
    // With a delay of 25 the clock starts at 24 and has to pass 25.
    alliesWaveTime = delayBetweenGrenadierWave - 1;
}

void HQEntity::EntityUpdate(float timeSpent) {
    BuildingEntity::EntityUpdate(timeSpent);
    // Without any strength the clock stands still, and allies who are already queued don't leave
    // either.
    if (std::ranges::none_of(Allies(), [](auto& kind) { return Strength(kind) > 0; })) return;
    alliesWaveTime += timeSpent;
    // Told before the loop takes the delay off, so the value can briefly be above it.
    OnUpdateAllyWaveTime(alliesWaveTime);
    // The surplus is kept instead of starting from zero: a clock at 60 with a delay of 25 makes
    // two groups and goes on from 10. The delay must be above zero, or the loop would not end.
    for (; alliesWaveTime > delayBetweenGrenadierWave; alliesWaveTime -= delayBetweenGrenadierWave)
        CreateAllyWave();
    UpdateAllySpawnTime(timeSpent);
}

void HQEntity::CreateAllyWave() {
    std::shared_ptr<TilePath> path = GetPathWithMoreHPs();
    // With no living foe there is no path to send them on. This group is left out, and the next
    // try comes a full delay later.
    if (!path) return;
    std::vector<AllyWave> group;
    for (const HQAllyData& kind : Allies()) {
        int32_t population = Strength(kind);
        // A unique kind is only filled up: strength 3 with two already there sends one. Those
        // still waiting in allyWaves are not counted.
        if (kind.isUnique)
            population -= static_cast<int32_t>(
                EntityManager::Instance()->GetAllCharactersEntity(false, kind.characterType).size());
        if (population > 0) group.push_back({kind.characterType, path, population, population});
    }
    // An empty group must not get in, because UpdateAllySpawnTime takes the front of each without
    // asking.
    if (!group.empty()) allyWaves.push_back(std::move(group));
}

std::shared_ptr<TilePath> HQEntity::GetPathWithMoreHPs() {
    struct Strength {
        std::shared_ptr<TilePath> path;
        float hp = 0;
    };
    // Health is summed per path, so two foes with 30 each outweigh one with 50 elsewhere. The
    // result is null if no living foe has health.
    OrderedMap<const TilePath*, Strength> strengths;
    for (CharacterEntity* foe : EntityManager::Instance()->EnemyCharacters()) {
        if (foe->IsDead) continue;
        Strength& onPath = strengths[foe->path.get()];
        onPath.path = foe->path;
        onPath.hp += foe->hp;
    }
    Strength most;
    for (auto& [_, strength] : strengths) {
        if (strength.hp > most.hp) most = strength;
    }
    return most.path;
}

// They leave in pairs: what comes second does not wait.
void HQEntity::UpdateAllySpawnTime(float timeSpent) {
    float interval = 1 / rateOfSpawningGrenadier;
    int32_t count = 0;
    // Counted from the back, so that erasing a finished group doesn't move those still to be
    // visited.
    for (size_t i = allyWaves.size(); i-- > 0;) {
        AllyWave& wave = allyWaves[i].front();
        wave.currentTime += timeSpent;
        while (wave.currentTime > interval && wave.currentPopulation > 0) {
            SpawnAllyCharacter(wave);
            // The first of a pair leaves the time as it is, so the loop runs again at once, and
            // the second pays the interval for both. In a single group of five, the last one
            // leaves alone and pays too.
            if (++count % 2 == 0 || wave.currentPopulation == 0) wave.currentTime -= interval;
        }
        // The reference wave is invalid after this erase. The next kind moves to the front with
        // its own time at zero, so it waits an interval first.
        if (wave.currentPopulation == 0) allyWaves[i].erase(allyWaves[i].begin());
        if (allyWaves[i].empty()) allyWaves.erase(allyWaves.begin() + static_cast<ptrdiff_t>(i));
    }
}

void HQEntity::SpawnAllyCharacter(AllyWave& wave) {
    EntityManager::Instance()->SpawnCharacter({.characterId = wave.characterType,
                                               .path = wave.pathToUse,
                                               .dotIndex = FirstStepOutside,
                                               .parentEntity = this,
                                               .index = wave.population - wave.currentPopulation,
                                               .isEnemy = false});
    // Lowered only after the spawn, since the index is worked out from it: in a group of five they
    // get 0 to 4.
    wave.currentPopulation--;
}

// -- game effects ------------------------------------------------------------------------

GameEffectTypes HQEntity::GetSupportedGameEffectTypes() const {
    using enum GameEffectType;
    return BuildingEntity::GetSupportedGameEffectTypes() |
           GameEffectTypes{HpBonus, HpRepair, HpNonLethalDamage};
}

bool HQEntity::IsTargetByGameEffect(GameEffectTarget target, const GameEffect& effect) {
    return target == GameEffectTarget::HQ || BuildingEntity::IsTargetByGameEffect(target, effect);
}

bool HQEntity::IsMatchFilter(const GameEffectFilters& filter) {
    return filter.filterType == GameEffectFilterType::HQ || BuildingEntity::IsMatchFilter(filter);
}

// Texts tell what more of it would mean.
static void TellAnew(const HQEntity& hq, const GameEffect& effect) {
    const GameEffectType type = effect.data->gameEffectType;
    if (!hq.IsDead && (type == GameEffectType::HpBonus || type == GameEffectType::Armor)) Texts::MakeAgain();
}

void HQEntity::ApplyGameEffect(GameEffect& effect, GameEntity* involvedEntity) {
    // The base goes first, so that the texts are made again from the changed figures.
    BuildingEntity::ApplyGameEffect(effect, involvedEntity);
    TellAnew(*this, effect);
}

void HQEntity::RevertGameEffect(GameEffect& effect, int32_t entityId) {
    BuildingEntity::RevertGameEffect(effect, entityId);
    TellAnew(*this, effect);
}

}  // namespace keepfront
