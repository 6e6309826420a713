#pragma once

#include "engine/core/Texts.h"
#include "game/data/ContentRef.h"
#include "game/data/player/UnlockableCheckCycle.h"
#include "game/data/signals/GameplayUnlockCondition.h"
#include "game/data/signals/GameplayUnlockEvent.h"

namespace keepfront {

class BuildingData;
class CharacterData;
class HeroData;
class SkillData;

// The id of a definition, or "Any".
template <class T>
struct RefOrAny : ContentRef<T> {
    using ContentRef<T>::ContentRef;
};

// What a player must have done before something opens to him: so much of one kind of progress.
struct UnlockableConditionData {
    static constexpr std::string_view ANYTYPE = "Any";

    std::string uniqueID;  // saves keep the progress under it
    GameplayUnlockEvent unlockEvent = GameplayUnlockEvent::None;
    GameplayUnlockCondition unlockCondition = GameplayUnlockCondition::None;
    // Whom the event must concern.
    RefOrAny<BuildingData> buildingType, neutralType;
    std::string currencyType;
    RefOrAny<SkillData> doctrineType;
    RefOrAny<CharacterData> enemyType;
    ContentRef<HeroData> hero;
    float targetValue = 0;
    UnlockableCheckCycle checkCycle = UnlockableCheckCycle::LifeTime;
    LocalizedString conditionDescriptionLocString;
    FIELDS(uniqueID, unlockEvent, unlockCondition, buildingType, currencyType, neutralType, doctrineType,
           enemyType, hero, targetValue, checkCycle, conditionDescriptionLocString)

    // Those without an id get the owner's, and their number.
    static void Name(std::vector<UnlockableConditionData>& conditions, const std::string& owner);
};

template <class T>
void ReadJson(const JsonReader& from, RefOrAny<T>& id) {
    if (from.IsText()) from.Read(static_cast<std::string&>(id));
    if (id != UnlockableConditionData::ANYTYPE) ReadJson(from, static_cast<ContentRef<T>&>(id));
}

}  // namespace keepfront
