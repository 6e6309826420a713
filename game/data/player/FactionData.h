#pragma once

#include "engine/core/Texts.h"
#include "framework/data/ManagedSubData.h"
#include "game/data/ContentRef.h"
#include "game/data/ids/BaseId.h"
#include "game/data/zones/ZonePathType.h"

namespace keepfront {

class BlueprintData;
class BuildingData;
class SectionPattern;
class SkillData;

// Whom the player leads: with what, and from where.
class FactionData : public ManagedSubData {
public:
    Color factionColor{0, 0, 0, 0};
    std::string palette;  // of what it builds
    LocalizedString factionNameLocString, factionDescriptionLocString;
    std::string factionSprite, factionHQSprite;
    std::vector<ContentRef<SkillData>> startingSkills;
    std::vector<ContentRef<BlueprintData>> startingBlueprints;
    ContentRef<BuildingData> hqType;
    std::vector<std::string> hqPatterns;  // the zones on which its headquarters may stand
    FIELDS(factionColor, palette, factionNameLocString, factionDescriptionLocString, factionSprite,
           factionHQSprite, startingSkills, startingBlueprints, hqType, hqPatterns)

    // Nothing when there is no such faction.
    static const FactionData* ResourceLoad(const std::string& id) { return Database::Find<FactionData>(id); }

    std::vector<HQId> HQPatternsKeys() const;

    // Raises an error when it is none of this faction's.
    SectionPattern* GetHQSectionPattern(const std::string& pattern) const;
    // The first with so many paths. Without one, or for a random number of paths, any of them is drawn.
    SectionPattern* GetHQSectionPattern(ZonePathType paths) const;

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
