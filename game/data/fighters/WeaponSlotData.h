#pragma once

#include "engine/core/Fields.h"
#include "game/data/ContentRef.h"

namespace keepfront {

class WeaponData;

// A place for a weapon on a building or a character.
struct WeaponSlotData {
    ContentRef<WeaponData> weaponData;
    bool enable = true;        // from the start
    int32_t angleRange = 360;  // the arc it covers, in degrees around its own forward; 360 is all round
    FIELDS(weaponData, enable, angleRange)
};

// Usually it is enough to name the weapon.
inline void ReadJson(const JsonReader& from, WeaponSlotData& slot) {
    from.IsText() ? ReadJson(from, slot.weaponData) : ReadFields(from, FieldsOf<WeaponSlotData>(), &slot);
}
inline void WriteJson(const WeaponSlotData& slot, Json& to) { WriteFields(slot, to); }

}  // namespace keepfront
