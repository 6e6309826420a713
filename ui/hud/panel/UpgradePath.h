#pragma once

#include "engine/ui/Graphic.h"
#include "game/data/fighters/BuildingUpgradeItemData.h"

namespace keepfront {

// The tracks of one level: the way from the level above, a node, and a way to each option. The node is a
// square where both may be bought, and a diamond where one shuts the other out.
struct UpgradePathLevel {
    Ref<Graphic> main, inA, inB, out;
    FIELDS(main, inA, inB, out)
};

// Shows by the colours of its tracks how a building came to its upgrades, and where it can go on.
class UpgradePath : public UiBehaviour {
public:
    Color disabledColor, lockedColor, notEnoughCurrencyColor, unlockedColor, purchasedColor;
    std::vector<UpgradePathLevel> levels;
    FIELDS(disabledColor, lockedColor, notEnoughCurrencyColor, unlockedColor, purchasedColor, levels)

    void UpdateUpgradePath(const std::vector<BuildingUpgradeLevelData>& upgrades);

    // How the way that leads on from an option looks.
    static UpgradeItemState GetOutPathState(const BuildingUpgradeItemData* item, bool hasPurchaseInNextLevel,
                                            bool hasEnoughCurrency);

private:
    const Color& GetColor(UpgradeItemState state) const;
    void UpdateLevel(const UpgradePathLevel& path, const BuildingUpgradeLevelData& level,
                     const BuildingUpgradeLevelData* above) const;
};

}  // namespace keepfront
