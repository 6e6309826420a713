#pragma once

#include "game/data/effects/GameEffectData.h"

#include <vector>

namespace keepfront {

class BuildingData;
class BuildingEntity;
class CharacterData;
class CharacterEntity;
class GameEntity;
class SceneObject;
class Weapon;
class WeaponData;

// Somebody who feels what effects do, and of whom nobody else ever hears: he stands nowhere, and goes with
// this. Whoever tells the figures of what isn't there yet reads them from him.
class Specimen {
public:
    Specimen();
    ~Specimen();
    Specimen(const Specimen&) = delete;

    // As a new one of its kind would come now, with this weapon or else its first.
    BuildingEntity& Make(const BuildingData& kind, const WeaponData* weapon = nullptr);
    CharacterEntity& Make(const CharacterData& kind);
    // In the hands of somebody who may well stand on the board, and has these effects besides.
    Weapon& Mount(const WeaponData& kind, GameEntity& carrier, const GameEffectList& own);
    // A building in the player's hand shows how far it will reach once it stands there.
    static void ShowReach(BuildingEntity& inHand);

private:
    using Parts = std::vector<GameEntity*>;
    SceneObject& object;

    static void Feel(const Parts& parts);
    static void Feel(const Parts& parts, const GameEffectList& own, const GameEntity& owner);
};

}  // namespace keepfront
