#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

class Canvas;
class RectTransform;

// A component on an element of the interface.
class UiBehaviour : public Component {
public:
    RectTransform& GetRectTransform() const;

protected:
    friend class RectTransform;
    friend class CanvasGroup;
    friend class Canvas;

    virtual void OnRectChanged() {}         // the size of the element
    virtual void OnCanvasGroupChanged() {}  // one of the groups that it stands in
    virtual void OnCanvasChanged() {}       // it belongs to another canvas now
};

}  // namespace keepfront
