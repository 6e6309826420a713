/*
 * Reads and writes effect definitions and answers for their optional sections. A text entry goes
 * through the one-line notation, anything else is read field by field, and both ways end with a
 * name. The section getters share one helper that hands out the first entry or logs what is
 * missing.
 */
#include "game/data/effects/GameEffectData.h"

#include "engine/core/Log.h"
#include "game/data/EffectNotation.h"

namespace keepfront {

// The offset is added before the range is checked. With offset -1, a maximum of 3 and ZeroOrMax, a
// count of 0 becomes -1 and gives 0, while a count of 6 becomes 5 and gives 3.
int32_t ScaleEffectData::GetValidScaleValue(int32_t count) const {
    int32_t value = count + offset;
    if (validScaleRange.IsInRange(value)) return value;
    return value > validScaleRange.Max() ? GetInvalidValueOverMax() : GetInvalidValueUnderMin();
}

int32_t ScaleEffectData::GetInvalidValueUnderMin() const {
    switch (invalidScaleRangeType) {
        case InvalidScaleRangeType::MinOrMax:
        case InvalidScaleRangeType::MinOrZero:
        case InvalidScaleRangeType::Min:
            return validScaleRange.Min();
        case InvalidScaleRangeType::Max:
            return validScaleRange.Max();
        default:
            return 0;
    }
}

int32_t ScaleEffectData::GetInvalidValueOverMax() const {
    switch (invalidScaleRangeType) {
        case InvalidScaleRangeType::ZeroOrMax:
        case InvalidScaleRangeType::MinOrMax:
        case InvalidScaleRangeType::Max:
            return validScaleRange.Max();
        case InvalidScaleRangeType::Min:
            return validScaleRange.Min();
        default:
            return 0;
    }
}

std::vector<std::string> ScaleEffectData::GetBlueprintTypesOwned() const {
    std::vector<std::string> types;
    for (const BlueprintEffectData& blueprint : blueprintsOwned) types.push_back(blueprint.blueprintType);
    return types;
}

// The pointer leads into the effect's own vector, so it holds only as long as that vector is
// unchanged.
template <class Section>
static const Section* First(const std::vector<Section>& sections, std::string_view complaint,
                            const std::string& name, std::string_view end = {}) {
    if (!sections.empty()) return &sections[0];
    Log::Error("{}{}{}", complaint, name, end);
    return nullptr;
}

// A lone entry counts for every slot, whatever its id. Among several, the last match wins, and
// without a match the flag keeps the caller's value.
void GameEffectData::SetWeaponFlag(bool& flag, bool WeaponEffectData::*value, int32_t slotId) const {
    for (const WeaponEffectData& entry : weaponEffects) {
        if (weaponEffects.size() == 1 || entry.weaponSlotId == slotId) flag = entry.*value;
    }
}

const MathEffectData* GameEffectData::MathEffect() const {
    // Static, because callers keep a pointer to it. Its value of 0 adds nothing, so this getter
    // never returns null, unlike the four below.
    static const MathEffectData NoChange;
    const MathEffectData* math = First(mathEffects, "MathEffects undefined for ", name);
    return math ? math : &NoChange;
}
const CharacterEffectData* GameEffectData::CharacterEffect() const {
    return First(characterEffects, "CharacterEffects undefined in ", name);
}
const BuildingEffectData* GameEffectData::BuildingEffect() const {
    return First(buildingEffects, "BuildingEffect section undefined in gameEffect(", name, ")");
}
const BlueprintEffectData* GameEffectData::BlueprintEffect() const {
    return First(blueprintEffects, "BlueprintEffect section undefined in gameEffect(", name, ")");
}
const DoctrineEffectData* GameEffectData::DoctrineEffect() const {
    return First(doctrineEffects, "DoctrineEffect section undefined in gameEffect(", name, ")");
}

void ReadJson(const JsonReader& from, GameEffectData& effect) {
    if (from.IsText()) {
        ReadEffectNotation(from, effect);
    } else {
        ReadFields(from, FieldsOf<GameEffectData>(), &effect);
    }
    // Saves know an effect by its name, so a nameless one takes its place in the content.
    if (effect.name.empty()) effect.name = from.Place();
}

void WriteJson(const GameEffectData& effect, Json& to) { WriteFields(effect, to); }

}  // namespace keepfront
