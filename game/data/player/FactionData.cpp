/*
 * Completes a faction's entry and hands out the zone patterns for its headquarters. The content
 * names patterns by plain strings; they become HQId here, and ZoneRootData is asked for the
 * pattern itself.
 */
#include "game/data/player/FactionData.h"

#include "game/data/zones/ZoneRootData.h"

namespace keepfront {

std::vector<HQId> FactionData::HQPatternsKeys() const { return {hqPatterns.begin(), hqPatterns.end()}; }

SectionPattern* FactionData::GetHQSectionPattern(const std::string& pattern) const {
    // The faction's own list is checked first, so a pattern that exists but is not in this list
    // raises the error too.
    if (std::ranges::find(hqPatterns, pattern) == hqPatterns.end())
        throw std::out_of_range(fmt::format("{} has no HQ pattern '{}'", name, pattern));
    return ZoneRootData::Load().GetHqSectionPattern(HQId(pattern));
}

void FactionData::Complete(const JsonReader& entry) {
    factionNameLocString.SetDefault("Factions." + name + ".name");
    factionDescriptionLocString.SetDefault("Factions." + name + ".description");
    if (factionSprite.empty()) factionSprite = name;
    // Without a picture of its own, the headquarters takes the id of its building as sprite.
    if (factionHQSprite.empty()) factionHQSprite = hqType;
    if (hqType.empty()) entry.Mistake("no hqType");
    if (hqPatterns.empty()) entry.Mistake("no hqPatterns");
    for (const HQId& pattern : HQPatternsKeys()) {
        if (!ZoneRootData::Load().hqPatterns.Contains(pattern))
            entry.Find("hqPatterns")->Mistake("there is no '" + pattern.ToString() + "'");
    }
}

}  // namespace keepfront
