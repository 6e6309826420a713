/*
 * Colours the tracks of the upgrade levels from the states of their options. UpdateUpgradePath
 * hands each level the one before it, because the track between them depends on what was bought on
 * both sides. Where two states share a track, std::max picks one, so the declared order of
 * UpgradeItemState decides which colour wins.
 */
#include "ui/hud/panel/UpgradePath.h"

#include "engine/ui/RectTransform.h"

namespace keepfront {

COMPONENT(UpgradePath)

using enum UpgradeItemState;

void UpgradePath::UpdateUpgradePath(const std::vector<BuildingUpgradeLevelData>& upgrades) {
    // Levels that only one of the two lists has are left as they were.
    for (size_t i = 0; i < std::min(levels.size(), upgrades.size()); i++)
        UpdateLevel(levels[i], upgrades[i], i > 0 ? &upgrades[i - 1] : nullptr);
}

const Color& UpgradePath::GetColor(UpgradeItemState state) const {
    switch (state) {
        case Locked:
            return lockedColor;
        case NotEnoughCurrency:
            return notEnoughCurrencyColor;
        case Unlocked:
            return unlockedColor;
        case Purchased:
            return purchasedColor;
        default:
            return disabledColor;
    }
}

UpgradeItemState UpgradePath::GetOutPathState(const BuildingUpgradeItemData* item,
                                              bool hasPurchaseInNextLevel, bool hasEnoughCurrency) {
    // A missing option counts as Unlocked here, though StateOf takes it for Disabled. A purchased
    // one gives Unlocked while nothing is bought in the next level, and after that Purchased or
    // NotEnoughCurrency.
    if (!item) return Unlocked;
    if (item->upgradeState != Purchased) return Disabled;
    if (!hasPurchaseInNextLevel) return Unlocked;
    return hasEnoughCurrency ? Purchased : NotEnoughCurrency;
}

static UpgradeItemState StateOf(const std::unique_ptr<BuildingUpgradeItemData>& item) {
    return item ? item->upgradeState : Disabled;
}

void UpgradePath::UpdateLevel(const UpgradePathLevel& path, const BuildingUpgradeLevelData& level,
                              const BuildingUpgradeLevelData* above) const {
    UpgradeItemState a = StateOf(level.upgradeA), b = StateOf(level.upgradeB);
    // One locked option is enough to give every track of the level the locked colour, the one from
    // above included.
    bool isLocked = a == Locked || b == Locked;
    auto show = [&](Graphic* line, UpgradeItemState state) {
        if (line) line->SetColor(GetColor(isLocked ? Locked : state));
    };
    show(path.main, std::max(a, b));
    show(path.inA, a);
    show(path.inB, b);
    // The angle is set both ways, since the same node serves the next building too.
    path.main->GetTransform().SetLocalRotation(Euler(0, 0, level.pathType == UpgradePathType::OR ? 45 : 0));
    if (!above) return;
    auto leadOn = [&](const std::unique_ptr<BuildingUpgradeItemData>& item) {
        return GetOutPathState(item.get(), a == Purchased || b == Purchased,
                               a != NotEnoughCurrency && b != NotEnoughCurrency);
    };
    show(path.out, std::max(leadOn(above->upgradeA), leadOn(above->upgradeB)));
}

}  // namespace keepfront
