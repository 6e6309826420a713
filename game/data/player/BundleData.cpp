/*
 * Gives a pack its default subtitle and reports one that has no cards, no items per card or
 * nothing to draw.
 */
#include "game/data/player/BundleData.h"

namespace keepfront {

void BundleData::Complete(const JsonReader& entry) {
    bundleSubtitle.SetDefault("Packs." + name);
    if (nbCardDisplay < 1 || nbItemPerCard < 1) entry.Mistake("a pack has cards, and a card has items");
    if (items.empty()) entry.Mistake("nothing to draw");
}

}  // namespace keepfront
