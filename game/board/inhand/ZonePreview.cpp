#include "game/board/inhand/ZonePreview.h"

#include "engine/render/MeshRenderer.h"

namespace keepfront {

COMPONENT(ZonePreview)

void ZonePreview::SetPreview(bool enabled) {
    ground->transform.SetLocalPosition({0, enabled ? height : 0, 0});
    SetPreviewColor(true);
    fits->SetActive(enabled);
}

void ZonePreview::SetPreviewColor(bool isValid) {
    fits->SetActive(isValid);
    fitsNot->SetActive(!isValid);
    ground->Get<MeshRenderer>()->tint.a = isValid;  // where it doesn't fit, its lights go out
}

}  // namespace keepfront
