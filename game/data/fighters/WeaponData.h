#pragma once

#include "engine/core/Texts.h"
#include "framework/data/ManagedSubData.h"
#include "framework/util/Ranges.h"
#include "game/data/ContentRef.h"
#include "game/data/ids/TargetingPriority.h"

namespace keepfront {

class BulletData;

// How a building or a character fires: how far, how often, at whom. What a hit does is the bullet's business.
class WeaponData : public ManagedSubData {
public:
    bool isVisibleInUI = true;
    LocalizedString weaponNameLocString, weaponDescriptionLocString;
    std::string weaponIcon;

    RangeFloat distanceRange;  // in tiles
    float rateOfFire = 0;      // shots a second
    int32_t magazineSize = 0;
    RangeFloat activationDelay{0, 0.5f};  // seconds before it starts to fire
    float reloadTime = 0;                 // seconds

    bool multiplyByExitPoint = false;  // fires at several entry points at once,
    int32_t maxExitPoint = 0;          // at most so many
    bool isDetection = false;          // aims at camouflaged foes too
    bool displayAoEAsRange = false;    // its range is shown as large as its bullet's area
    bool ignoreRangeElevationBonus = false;
    bool isBeam = false;       // of a line of fire: ends at walls,
    bool crossesGaps = false;  // or goes on over land that nobody has explored
    std::vector<TargetingPriority> targetingPriorities;
    ContentRef<BulletData> bulletData;
    std::string fireSoundId, bulletImpactSoundEventId;  // none: it is silent
    std::string templateAddress = "weapons/Gun";        // the template of what stands in the slot

    FIELDS(isVisibleInUI, weaponNameLocString, weaponDescriptionLocString, weaponIcon, distanceRange,
           rateOfFire, magazineSize, activationDelay, reloadTime, multiplyByExitPoint, maxExitPoint,
           isDetection, displayAoEAsRange, ignoreRangeElevationBonus, isBeam, crossesGaps,
           targetingPriorities, bulletData, fireSoundId, bulletImpactSoundEventId, templateAddress)

    static const WeaponData& ResourceLoad(const std::string& id);
    const BulletData& GetBulletData() const { return *bulletData; }

    void Complete(const JsonReader& entry);
};

}  // namespace keepfront
