#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

class RectTransform;

// On very wide screens, narrows an element that is stretched over its parent, and shows what fades its sides.
class LimitCanvasRect : public Component {
public:
    FIELDS(rectTransform, minAspect, fadeGO)

protected:
    void OnStart() override;

private:
    Ref<RectTransform> rectTransform;
    float minAspect = 7.0f / 3;
    Ref<SceneObject> fadeGO;
};

// Lays the interface over the picture of the camera on its object.
class GetOverlayCamera : public Component {
protected:
    void OnStart() override;
};

}  // namespace keepfront
