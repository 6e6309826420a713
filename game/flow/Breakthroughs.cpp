#include "game/flow/Breakthroughs.h"

#include "framework/save/SaveSystem.h"
#include "game/board/paths/TilePath.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

static WaveScoreSaveData& Saved() { return SaveSystem::GetComponent<WaveScoreSaveComponent>()->SaveData(); }

// Those of a kind that came up the same path are counted together.
static void Count(std::vector<Breakthrough>& all, const Breakthrough& arrived) {
    auto same = std::ranges::find_if(
        all, [&](auto& one) { return one.foe == arrived.foe && one.entry == arrived.entry; });
    if (same == all.end()) same = all.insert(same, {arrived.foe, arrived.entry});
    same->count += arrived.count;
    same->damage += arrived.damage;
}

static std::vector<Breakthrough> WithEarlier() {
    std::vector<Breakthrough> all = Saved().EarlierBreakthroughs;
    for (const Breakthrough& one : Saved().Breakthroughs) Count(all, one);
    return all;
}

// A save may know foes of another version.
static std::vector<Breakthrough> WorstFirst(std::vector<Breakthrough> all) {
    std::erase_if(all, [](auto& one) { return !Database::Find<CharacterData>(one.foe); });
    std::ranges::stable_sort(all, std::greater(), &Breakthrough::damage);
    return all;
}

void Breakthroughs::Watch(BuildingEntity& hq) { hq.OnDamageEvent.Add(&hq, Add); }

void Breakthroughs::BeginWave() {
    Saved().EarlierBreakthroughs = WithEarlier();
    Saved().Breakthroughs.clear();
}

// The last blow takes no more than there was.
void Breakthroughs::Add(const BuildingEntity& hq, float damage, GameEntity* source) {
    auto* foe = source ? dynamic_cast<CharacterEntity*>(&source->GetClosestRelevantParent()) : nullptr;
    if (!foe || !foe->IsEnemy()) return;
    Count(Saved().Breakthroughs, {.foe = foe->GetEntityType(),
                                  .entry = foe->path ? foe->path->LastDot().Pos : GlobalizedTilePos(),
                                  .count = 1,
                                  .damage = damage + std::min(hq.hp, 0.0f)});
}

std::vector<Breakthrough> Breakthroughs::OfWave() { return WorstFirst(Saved().Breakthroughs); }

// Where paths come in moves with the land: each kind is told once, with the entry at which it took the most.
std::vector<Breakthrough> Breakthroughs::OfRun() {
    std::vector<Breakthrough> kinds;
    for (Breakthrough& one : WorstFirst(WithEarlier())) {
        auto same = std::ranges::find(kinds, one.foe, &Breakthrough::foe);
        if (same != kinds.end()) one.entry = same->entry;
        Count(kinds, one);
    }
    return WorstFirst(kinds);
}

float Breakthroughs::DamageOfWave() {
    float sum = 0;
    for (const Breakthrough& one : Saved().Breakthroughs) sum += one.damage;
    return sum;
}

}  // namespace keepfront
