#include "game/flow/Breakthroughs.h"

#include "engine/core/ProcessState.h"
#include "game/board/paths/TilePath.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/entities/units/CharacterEntity.h"

namespace keepfront {

static ProcessState<Breakthroughs> breakthroughs;
Breakthroughs& Breakthroughs::Instance() { return *breakthroughs; }

void Breakthroughs::Watch(BuildingEntity& hq) {
    hq.OnDamageEvent.Add(&hq, [this](BuildingEntity& building, float damage, GameEntity* source) {
        Add(building, damage, source);
    });
}

// The last blow takes no more than there was.
void Breakthroughs::Add(const BuildingEntity& hq, float damage, GameEntity* source) {
    auto* foe = source ? dynamic_cast<CharacterEntity*>(&source->GetClosestRelevantParent()) : nullptr;
    if (!foe || !foe->IsEnemy()) return;
    GlobalizedTilePos entry = foe->path ? foe->path->LastDot().Pos : GlobalizedTilePos();
    auto same = std::ranges::find_if(
        all, [&](auto& one) { return one.foe == foe->GetEntityType() && one.entry == entry; });
    if (same == all.end()) same = all.insert(same, {foe->GetEntityType(), entry});
    same->count++;
    same->damage += damage + std::min(hq.hp, 0.0f);
}

std::vector<Breakthrough> Breakthroughs::Worst() const {
    std::vector<Breakthrough> sorted = all;
    std::ranges::stable_sort(sorted, std::greater(), &Breakthrough::damage);
    return sorted;
}

}  // namespace keepfront
