/*
 * Finds weapons by id and completes their entries. Missing text keys and icon come from the
 * weapon's name, then unusable values are reported as mistakes of the entry.
 */
#include "game/data/fighters/WeaponData.h"

#include "engine/scene/Template.h"

namespace keepfront {

const WeaponData& WeaponData::ResourceLoad(const std::string& id) { return Database::Get<WeaponData>(id); }

void WeaponData::Complete(const JsonReader& entry) {
    weaponNameLocString.SetDefault("Weapons." + name + ".name");
    weaponDescriptionLocString.SetDefault("Weapons." + name + ".description");
    if (weaponIcon.empty()) weaponIcon = name;
    // GetBulletData() dereferences this reference without asking, and ShotFigures does so for any
    // weapon it is given.
    if (bulletData.empty()) entry.Mistake("no bulletData");
    if (rateOfFire <= 0) entry.Mistake("rateOfFire: expected more than 0");
    if (magazineSize <= 0) entry.Mistake("magazineSize: expected more than 0");
    if (!Template::Load(templateAddress))
        entry.Mistake("templateAddress: there is no template '" + templateAddress + "'");
}

}  // namespace keepfront
