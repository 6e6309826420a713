#pragma once

#include "engine/render/Camera.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

// A sheet of the interface: all graphics below it, drawn in the order of the tree. A canvas within another
// one may have an order of its own. Only what stands below a canvas is seen.
class Canvas : public UiBehaviour {
public:
    bool overrideSorting = false;
    int sortingOrder = 0;
    Ref<Camera>
        worldCamera;  // of the root: the camera that sees the interface, orthographic, one unit a unit
    FIELDS(overrideSorting, sortingOrder, worldCamera)

    bool IsRoot() const;
    Canvas& RootCanvas();

    // How many pixels a unit has.
    float ScaleFactor() const;

    // Lays out and builds what has changed; called by the frame, and by whoever must measure at once.
    static void ForceUpdateCanvases();
};

// Sizes the root canvas: the screen always has room for this many units, and more on its longer side.
class CanvasScaler : public UiBehaviour {
public:
    Vector2 referenceResolution{2560, 1440};
    FIELDS(referenceResolution)
};

// Fades, disables and opens to hits all that stands below it.
class CanvasGroup : public UiBehaviour {
public:
    float Alpha() const { return alpha; }
    bool IsInteractable() const { return interactable; }
    bool BlocksRaycasts() const { return blocksRaycasts; }
    bool IgnoresParentGroups() const { return ignoreParentGroups; }
    void SetAlpha(float value);
    void SetInteractable(bool value);
    void SetBlocksRaycasts(bool value);
    void SetIgnoreParentGroups(bool value);
    FIELDS(alpha, interactable, blocksRaycasts, ignoreParentGroups)
    ACTIONS(SetAlpha, SetInteractable, SetBlocksRaycasts)

    // All groups from an object upward taken together.
    struct Sum {
        float alpha = 1;
        bool interactable = true, blocksRaycasts = true;
    };
    static Sum Of(const Transform& transform);

private:
    float alpha = 1;
    bool interactable = true, blocksRaycasts = true, ignoreParentGroups = false;
};

}  // namespace keepfront
