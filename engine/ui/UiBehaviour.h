#pragma once

#include "engine/scene/SceneObject.h"

namespace keepfront {

class Canvas;
class RectTransform;

// A component on an element of the interface. An object without a RectTransform gets one with it.
class UiBehaviour : public Component {
public:
    ~UiBehaviour() override;

    RectTransform& GetRectTransform() const;

protected:
    friend class RectTransform;
    friend class CanvasGroup;
    friend class Canvas;

    void OnAdded() override;

    virtual void OnRectChanged() {}         // the size or the pivot of the element
    virtual void OnCanvasGroupChanged() {}  // one of the groups that it stands in
    virtual void OnCanvasChanged() {}       // it belongs to another canvas now
};

}  // namespace keepfront
