#pragma once

#include "game/entities/weapons/Weapon.h"
#include "game/entities/weapons/WeaponReach.h"

namespace keepfront {

// Chooses what a weapon fires at, by its rules one after another. Some narrow down the foes in its range,
// others give a place.
class TargetSearch {
public:
    TargetSearch(Weapon& weapon, WeaponInstance& instance);
    void Run();
    // Within its range: on the road, or beside it.
    std::vector<TileBasement*> FreeTiles(bool onPath) const;

private:
    static constexpr size_t MAXIMUM_TARGET_COUNT = 5;

    Weapon& weapon;
    WeaponInstance& instance;
    const WeaponReach reach;

    void Validate();
    bool IsCharacterTargetable(const CharacterEntity& character) const;

    void Apply(TargetingPriority rule);
    template <class Value>
    void Narrow(Value value);
    template <class Value>
    void Choose(Value value);
    void ChooseMostFar();
    void KeepPrevious();

    void AimAt(Transform* place);
    Transform* FindExit() const;
    Transform* FindFreeTile(bool onPath) const;
};

}  // namespace keepfront
