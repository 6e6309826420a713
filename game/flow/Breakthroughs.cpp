#include "game/flow/Breakthroughs.h"

#include "framework/save/SaveSystem.h"
#include "game/board/paths/TilePath.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

static std::vector<Breakthrough>& All() {
    return SaveSystem::GetComponent<WaveScoreSaveComponent>()->SaveData().Breakthroughs;
}

void Breakthroughs::Watch(BuildingEntity& hq) { hq.OnDamageEvent.Add(&hq, Add); }

void Breakthroughs::Clear() { All().clear(); }

// The last blow takes no more than there was.
void Breakthroughs::Add(const BuildingEntity& hq, float damage, GameEntity* source) {
    auto* foe = source ? dynamic_cast<CharacterEntity*>(&source->GetClosestRelevantParent()) : nullptr;
    if (!foe || !foe->IsEnemy()) return;
    GlobalizedTilePos entry = foe->path ? foe->path->LastDot().Pos : GlobalizedTilePos();
    std::vector<Breakthrough>& all = All();
    auto same = std::ranges::find_if(
        all, [&](auto& one) { return one.foe == foe->GetEntityType() && one.entry == entry; });
    if (same == all.end()) same = all.insert(same, {foe->GetEntityType(), entry});
    same->count++;
    same->damage += damage + std::min(hq.hp, 0.0f);
}

float Breakthroughs::Damage() {
    float sum = 0;
    for (const Breakthrough& one : All()) sum += one.damage;
    return sum;
}

// A save may know foes of another version.
std::vector<Breakthrough> Breakthroughs::Worst() {
    std::vector<Breakthrough> sorted = All();
    std::erase_if(sorted, [](auto& one) { return !Database::Find<CharacterData>(one.foe); });
    std::ranges::stable_sort(sorted, std::greater(), &Breakthrough::damage);
    return sorted;
}

}  // namespace keepfront
