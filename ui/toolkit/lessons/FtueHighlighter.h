#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Plate.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/MonoSingleton.h"
#include "ui/toolkit/effects/HighlightRaycastFilter.h"

namespace keepfront {

// The night that a lesson lays over the screen, but not over what it speaks of: only that can be pressed.
// Without anything to speak of, the night can be pressed through.
class FtueHighlighter : public MonoSingleton<FtueHighlighter> {
public:
    Ref<Canvas> canvas;
    Ref<SceneObject> markedBGContainer;
    Ref<SceneObject> draggableAreaContainer;  // a part of the board, where a building is carried
    Ref<HighlightRaycastFilter> highlightRaycastFilter;
    FIELDS(canvas, markedBGContainer, draggableAreaContainer, highlightRaycastFilter)

    void SetFtueHighlightState(bool isShown);
    void SetFtueDraggingArea(bool isShown);
    void SetCanvasState(bool isShown);

    void AddHighlightSpot(RectTransform& spot) { highlightRaycastFilter->AddHighlightTarget(spot); }
    void RemoveHighlightSpot(RectTransform& spot) { highlightRaycastFilter->RemoveHighlightTarget(spot); }

private:
    void OnInitialize() override { SetFtueHighlightState(false); }
    void DestroyComponent() override { SetFtueHighlightState(false); }
};

// The frame round what a lesson speaks of. It goes while the game is paused.
class FtueHighlightSpot : public UiBehaviour, public IMessageObserver {
public:
    void OnPause();
    void OnResume();
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { MessageRelay::UnregisterFromAll(this); }

private:
    Ref<Graphic> image;
    bool isPaused = false, previousState = true;
};

// Covers its element with one colour, but for the highlighted elements.
class HighlightShade : public Graphic {
public:
    float cut = 40;                // of the corners of the holes
    Vector2 freeCorner{220, 180};  // on the upper right, for the key that pauses
    FIELDS_OF(Graphic, cut, freeCorner)

    void Fill(UiMesh& mesh) const override;
    bool Hits(const Vector2& local) const override;

protected:
    void OnLateUpdate() override;

private:
    std::vector<Rect> holes, seen;
};

}  // namespace keepfront
