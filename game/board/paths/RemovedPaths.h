#pragma once

namespace keepfront {

struct CompanionSaveData;
class Zone;

// The pieces of road that no foe walks any more, between the zones and the save.
void AddRemovedPathsFromZone(CompanionSaveData& save, const Zone& zone);
void MarkRemovedPathsInTheZone(const CompanionSaveData& save, Zone& zone);

}  // namespace keepfront
