/*
 * Lifts the ground for a preview and shows whether it fits. SetPreview starts with `fits`, so
 * SetPreviewColor has to come after it.
 */
#include "game/board/ZonePreview.h"

namespace keepfront {

COMPONENT(ZonePreview)

void ZonePreview::SetPreview(bool enabled) {
    ground->transform.SetLocalPosition({0, enabled ? height : 0, 0});
    fits->SetActive(enabled);
    fitsNot->SetActive(false);
}

void ZonePreview::SetPreviewColor(bool isValid) {
    fits->SetActive(isValid);
    fitsNot->SetActive(!isValid);
}

}  // namespace keepfront
