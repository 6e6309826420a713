#pragma once

#include "engine/animation/Tween.h"
#include "engine/render/Material.h"
#include "engine/ui/UiBehaviour.h"
#include "engine/ui/UiMesh.h"

namespace keepfront {

class Camera;

// An element that can be seen. It fills a mesh when something about it has changed, and costs nothing else.
class Graphic : public UiBehaviour {
public:
    const Color& GetColor() const { return color; }
    void SetColor(const Color& value);
    bool raycastTarget = true;  // catches the pointer
    FIELDS(color, raycastTarget, material)

    // Nothing: the interface's own shader, which all graphics share.
    Material* GetMaterial() const { return material; }
    void SetMaterial(Material* value);

    void SetVerticesDirty() { isFilled = false; }

    // What its content would take at this width, or on a single line; nothing for who has no size of its own.
    virtual Vector2 PreferredSize(float /*width*/ = 0) const { return Vector2(0); }

    // In the element's own space.
    virtual void Fill(UiMesh& mesh) const = 0;
    // Whether this place of the element, inside its rectangle, catches the pointer.
    virtual bool Hits(const Vector2& /*local*/) const { return true; }

    // Fades to a colour or an opacity, on real time unless told otherwise.
    const Color& Fade() const { return fade; }
    void CrossFadeColor(const Color& target, float duration, bool ignoreTimeScale = true);
    void CrossFadeAlpha(float alpha, float duration, bool ignoreTimeScale = true);

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override;
    void OnCanvasGroupChanged() override { isPlaced = false; }

    Color color;

private:
    friend struct PainterState;

    Ref<Material> material;
    UiMesh mesh;
    Color fade;            // on top of the element's colour
    float groupAlpha = 1;  // of all groups together
    TweenHandle fading;
    bool isFilled = false;  // the mesh is as the element is
    uint32_t filling = 0;   // when that was: see PainterState
    bool isPlaced = false;  // and the canvas has it so
};

// Changes the mesh of a graphic on the same object after it was filled.
struct IMeshModifier {
    virtual ~IMeshModifier() = default;
    virtual void ModifyMesh(UiMesh& mesh) = 0;
};

// Lets the pointer through where it says no: for the element and all below it.
struct ICanvasRaycastFilter {
    virtual ~ICanvasRaycastFilter() = default;
    virtual bool IsRaycastLocationValid(const Vector2& screen, const Camera* camera) const = 0;
};

// Cuts off what stands below it at its rectangle, whose corners may be cut as those of a plate.
class RectMask : public UiBehaviour {
public:
    float cut = 0;
    FIELDS(cut)
};

}  // namespace keepfront
