#pragma once

#include <string>

namespace keepfront {

class BuildingData;
class BuildingEntity;
class BuildingUpgradeItemData;
class CharacterData;
class Weapon;
class WeaponData;

// What texts tell in numbers changes in a run: with the doctrines that all buildings of a kind have, and with
// the upgrades of one. Foes grow from wave to wave.
struct TodaysTexts {
    static std::string Of(const BuildingData& building);              // of a new one
    static std::string Introduction(const BuildingEntity& building);  // of this one
    static std::string Power(BuildingEntity& building);  // what it can do from the start, and more since
    static std::string Of(const BuildingUpgradeItemData& upgrade, BuildingEntity& building);
    static std::string Of(const WeaponData& weapon, const Weapon* mounted);
    static std::string Of(const WeaponData& weapon, const BuildingData& carrier);  // a new one
    static std::string Of(const CharacterData& character);
    static std::string About(const Weapon* weapon, const std::string& text);  // or about all towers
};

}  // namespace keepfront
