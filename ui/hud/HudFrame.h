#pragma once

#include "engine/ui/Canvas.h"
#include "framework/messaging/MessageRelay.h"
#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// Shows and hides the HUD as the player places a building, reads a report or opens a menu.
class HUDCanvasGroupModifier : public UiBehaviour, public IMessageObserver {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> rightSideCanvas;
    Ref<StyledToggle> towerWidgetButton;  // shows which towers do the most
    Ref<SceneObject> towerWidgetVisual, battlefrontButton, exitPointButton;
    FIELDS(canvasGroup, rightSideCanvas, towerWidgetButton, towerWidgetVisual, battlefrontButton,
           exitPointButton)

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    bool isPlacing = false, isReportOpen = false;

    void ShowTowerWidget(bool isShown);
};

// Makes its element smaller, or moves it, where the screen is very wide: now, and whenever that changes.
class HUDScaler : public UiBehaviour {
public:
    float scale = 1;      // there
    float upperEdge = 0;  // moved by so much
    FIELDS(scale, upperEdge)

    // How wide the screen is: 0 up to 2.27 : 1, 1 from 2.55 : 1 on.
    static float WideShare();

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    float share = 0;  // of what it does
    Vector3 own{1};   // its size elsewhere
};

// Leads the view home, and turns it by a quarter.
class CameraKeys : public UiBehaviour {
public:
    ACTIONS(Center, Rotate)

    void Center();
    void Rotate();
};

}  // namespace keepfront
