#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

// Stands on the items of a list, and keeps the panel round the list as high as they are, up to a limit: from
// there on they scroll.
class GrowingPanel : public UiBehaviour {
public:
    Ref<RectTransform> panel;
    float margin = 0, maxHeight = 0;
    FIELDS(panel, margin, maxHeight)

protected:
    void OnRectChanged() override {
        if (!panel) return;
        float height = std::min(GetRectTransform().Size().y + margin, maxHeight);
        panel->SetSizeWithCurrentAnchors(RectTransform::Axis::Vertical, height);
    }
};
COMPONENT(GrowingPanel)

}  // namespace keepfront
