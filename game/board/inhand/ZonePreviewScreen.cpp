/*
 * Takes a zone under its own transform, rebuilds it there and puts it on the PlayerHand layer.
 */
#include "game/board/inhand/ZonePreviewScreen.h"

#include "game/board/Zone.h"

namespace keepfront {

COMPONENT(ZonePreviewScreen)

void ZonePreviewScreen::SetZonePreview(Zone& zone) {
    zone.GetTransform().SetParent(&GetTransform(), false);
    zone.RebuildZone(true);
    zone.SetLayer("PlayerHand");
}

}  // namespace keepfront
