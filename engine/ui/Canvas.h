#pragma once

#include "engine/render/Camera.h"
#include "engine/ui/UiBehaviour.h"

namespace keepfront {

// A sheet of the interface: all graphics below it, drawn in the order of the tree. A canvas within another
// one may have an order of its own: with overrideSorting it is drawn by its sortingOrder, the highest on top.
// Only what stands below a canvas is seen and hit.
//
// The root canvas is as large as the screen, stands in front of its camera and turns it into an orthographic
// one: a unit of the world is a unit of the interface. Without a camera nobody sees it, but it works the
// same; a unit of the world is a pixel then.
class Canvas : public UiBehaviour {
public:
    bool overrideSorting = false;
    int sortingOrder = 0;
    Ref<Camera> worldCamera;  // of the root
    FIELDS(overrideSorting, sortingOrder, worldCamera)

    bool IsRoot() const;
    Canvas& RootCanvas();
    const Canvas& RootCanvas() const;
    Camera* GetCamera() const { return RootCanvas().worldCamera; }

    // How many pixels a unit has.
    float ScaleFactor() const;

    // Lays out what has changed; called by the frame, and by whoever must measure at once.
    static void ForceUpdateCanvases();

    // The working canvases.
    static const std::vector<Canvas*>& All();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Screen {
        glm::ivec2 size{0};
        const Camera* camera = nullptr;
        uint32_t cameraVersion = 0;
        Vector2 reference{0};
        bool operator==(const Screen&) const = default;
    };
    Screen fitted;
    float scaleFactor = 1;

    void FitToScreen();
};

// Sizes the root canvas: the screen always has room for this many units, and more on its longer side. Without
// one, a unit is a pixel.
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

protected:
    void OnEnable() override { Tell(); }
    void OnDisable() override { Tell(); }

private:
    float alpha = 1;
    bool interactable = true, blocksRaycasts = true, ignoreParentGroups = false;

    template <class T>
    void Set(T& field, T value);
    void Tell();
};

}  // namespace keepfront
