/*
 * Finds which foes one weapon instance can hit, then lets the weapon's targeting rules pick among
 * them or aim at a tile instead. Run fills the list of validated foes first and applies the rules
 * in the order of targetingPriorities, which matters because a rule works on what the earlier ones
 * left. Nothing is returned: the outcome stays in the WeaponInstance as a current target, a
 * narrowed list or a targetTransform.
 */
#include "game/entities/weapons/TargetSearch.h"

#include "framework/logging/LoggingExtensions.h"
#include "game/board/TileBasement.h"
#include "game/board/ZoneManager.h"
#include "game/board/places/NormalizedTilePos.h"
#include "game/entities/EntityManager.h"
#include "game/entities/units/CharacterEntity.h"
#include "game/entities/weapons/WeaponSlot.h"
#include "game/rules/RandomService.h"

namespace keepfront {

TargetSearch::TargetSearch(Weapon& weapon, WeaponInstance& instance)
    : weapon(weapon), instance(instance), reach(weapon) {}

// The first rule runs even for a lone foe, because a rule such as Self or OnPath has to swap that
// foe for a place. Later ones are skipped once a place is set or a single candidate is left.
void TargetSearch::Run() {
    Validate();
    instance.targetTransform.reset();
    bool isFirst = true;
    for (TargetingPriority rule : weapon.targetingPriorities) {
        if (instance.targetTransform || (!isFirst && instance.Candidates().size() == 1)) break;
        isFirst = false;
        Apply(rule);
    }
    // Serves KeepPrevious above all, which clears currentTarget and only narrows the list.
    if (instance.Candidates().size() == 1 && !instance.currentTarget) instance.DefineCurrentTarget(0);
}

// -- who is in range ------------------------------------------------------------------

// Those next to the headquarters come first.
void TargetSearch::Validate() {
    instance.isNarrowed = false;
    instance.validatedTargetEntities.clear();
    for (const EntityRegistry::FoeOnPath& foe : EntityManager::Instance()->EnemyCharactersSortByDotIndex()) {
        if (reach.IsInRange(foe.tile) && IsCharacterTargetable(*foe.character) && reach.IsInArc(foe.tile))
            instance.validatedTargetEntities.emplace_back(foe.character);
    }
}

bool TargetSearch::IsCharacterTargetable(const CharacterEntity& character) const {
    return !character.IsDead && character.IsTargetable && (!character.isCamouflage || weapon.isDetection);
}

// -- the rules --------------------------------------------------------------------------

constexpr float Out = -std::numeric_limits<float>::infinity();
// Turns a yes or no into a value for Narrow. Out lies below the lowest finite float, where Narrow
// starts, so such a foe is dropped even when nobody else qualifies, and the list may end up empty.
static float In(bool value) { return value ? 0 : Out; }

void TargetSearch::Apply(TargetingPriority rule) {
    using enum TargetingPriority;
    switch (rule) {
        case FullHealth:
            return Choose([](CharacterEntity& one) { return In(one.hp == one.MaxHp()); });
        case LowestHealth:
            return Choose([](CharacterEntity& one) { return -one.hp; });
        case MostHealth:
            return Choose([](CharacterEntity& one) { return one.hp; });
        case Slowest:
            return Choose([](CharacterEntity& one) { return -one.Speed(); });
        case Fastest:
            return Choose([](CharacterEntity& one) { return one.Speed(); });
        case Armored:
            return Choose([](CharacterEntity& one) { return In(one.IsArmor()); });
        case Air:
            return Choose([](CharacterEntity& one) { return In(one.IsAircraft()); });
        case MostShield:
            return Choose([](CharacterEntity& one) { return one.shield; });
        case ClosestToHQ:
            // The same value for each foe makes a tie, so Narrow keeps the first five and the
            // order from Validate alone decides.
            return Choose([](CharacterEntity&) { return In(true); });
        case MostFar:
            return ChooseMostFar();
        case PreviousTarget:
            return KeepPrevious();
        case Self:
            return AimAt(instance.GetTargetEntities().empty() ? nullptr : &weapon.GetTransform());
        case ExitPoints:
            return AimAt(FindExit());
        case OnPath:
        case FreeTileAsideOfPath:
            return AimAt(FindFreeTile(rule == OnPath));
        case LowestArmor:
            return LogError(weapon,
                            "TargetingPriority.LowestArmor is no longer supported. See Weapon type {}",
                            weapon.weaponData->name);
    }
    LogError(weapon, "Targeting priority ({}) not implemented", NameOf(rule));
}

// Those with the highest value, in their order. The next rule chooses among these.
template <class Value>
void TargetSearch::Narrow(Value value) {
    // Ties stay together, and a higher value throws out those gathered before: health of 30, 50,
    // 50 and 20 leaves the two with 50. A sixth equal foe is lost to later rules. The local array
    // is needed because GetTargetEntities may hand out the very list that is assigned below.
    std::array<CharacterEntity*, MAXIMUM_TARGET_COUNT> best;
    size_t count = 0;
    float highest = std::numeric_limits<float>::lowest();
    for (CharacterEntity* one : instance.GetTargetEntities()) {
        float its = value(*one);
        if (its < highest) continue;
        if (its > highest) count = 0;
        highest = its;
        if (count < best.size()) best[count++] = one;
    }
    instance.narrowedTargetEntities.assign(best.begin(), best.begin() + count);
    instance.isNarrowed = true;
}

template <class Value>
void TargetSearch::Choose(Value value) {
    Narrow(value);
    instance.DefineNextTarget();
}

void TargetSearch::ChooseMostFar() {
    Vector3 from = weapon.GetTransform().Position();
    Narrow([from](CharacterEntity& one) {
        Vector3 way = one.GetTransform().Position() - from;
        // Squared distance over the ground, height left out: a foe 3 away along x and 4 along z
        // counts 25, however high it flies.
        return way.x * way.x + way.z * way.z;
    });
    instance.DefineCurrentTarget(0);
}

// If the rules before this one have left it.
void TargetSearch::KeepPrevious() {
    const GameEntity* previous = instance.previousTargetEntity;
    WeaponInstance::Targets& left = instance.GetTargetEntities();
    auto kept = std::ranges::find_if(left, [=](auto& one) { return one.Get() == previous; });
    instance.currentTarget = nullptr;
    // Without the previous target, a list that was already narrowed has to stay in force, or foes
    // dropped by an earlier rule would come back for the next one.
    instance.isNarrowed = kept != left.end() || &left == &instance.narrowedTargetEntities;
    if (kept != left.end()) {
        instance.narrowedTargetEntities = {*kept};
    } else if (previous) {
        instance.EndFiring();
    }
}

// -- places -------------------------------------------------------------------------------

void TargetSearch::AimAt(Transform* place) {
    // The candidates go even when there is no place. Then targetTransform stays empty, as Run has
    // reset it, and Run moves on to the next rule.
    instance.Candidates().clear();
    if (place) instance.targetTransform.emplace(*place);
}

// The tile before the entry point, while somebody stands on that.
Transform* TargetSearch::FindExit() const {
    if (!instance.TargetExit) return nullptr;
    auto [exit, before] = *instance.TargetExit;
    NormalizedZonePos own = *weapon.myTilePos.ConvertToNormalizedTilePos().ZonePos;
    if (!own.IsInsideDistanceRange(*exit.ConvertToNormalizedTilePos().ZonePos, reach.minSquare,
                                   reach.maxSquare))
        return nullptr;
    bool isSomebodyThere =
        std::ranges::any_of(EntityManager::Instance()->EnemyCharactersSortByDotIndex(),
                            [&](const EntityRegistry::FoeOnPath& foe) {
                                return foe.tile == exit && IsCharacterTargetable(*foe.character);
                            });
    TileBasement* tile = ZoneManager::Instance()->GetTileBasementByGlobalizedTilePos(before);
    return isSomebodyThere && tile ? &tile->Transform() : nullptr;
}

static bool IsFreeTile(const GlobalizedTilePos& pos, const TileBasement& tile, bool onPath) {
    ZoneManager& board = *ZoneManager::Instance();
    if (onPath) return !tile.entity && board.IsPathHere(pos);
    return tile.IsFree() && !board.IsPathHere(pos) && board.IsPathAroundHere(pos);
}

std::vector<TileBasement*> TargetSearch::FreeTiles(bool onPath) const {
    ZoneManager& board = *ZoneManager::Instance();
    auto farthest = static_cast<int32_t>(weapon.GetDistanceRangeMax());
    std::vector<TileBasement*> free;
    // Walks the square round the weapon and lets the reach trim it: a maximum of 2.5 gives offsets
    // from -2 to 2, thus 25 tiles to test. The square may stick out over the board's edge, hence
    // the matrix check before a tile is fetched.
    for (int32_t y = -farthest; y <= farthest; y++) {
        for (int32_t x = -farthest; x <= farthest; x++) {
            GlobalizedTilePos pos = weapon.myTilePos + GlobalizedTilePos(x, y);
            if (!reach.IsInRange(pos) || !reach.IsInArc(pos) || !board.IsInsideMatrix(pos)) continue;
            TileBasement* tile = board.GetTileBasementByGlobalizedTilePos(pos);
            if (tile && IsFreeTile(pos, *tile, onPath)) free.push_back(tile);
        }
    }
    return free;
}

// Any of them.
Transform* TargetSearch::FindFreeTile(bool onPath) const {
    std::vector<TileBasement*> free = FreeTiles(onPath);
    if (free.empty()) return nullptr;
    int32_t last = static_cast<int32_t>(free.size()) - 1;
    // A lone tile is taken without a draw from RandomService.
    return &free[last == 0 ? 0 : RandomService::Range(RandomType::Generic, 0, last)]->Transform();
}

}  // namespace keepfront
