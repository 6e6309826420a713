#pragma once

#include "engine/render/Camera.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/Ranges.h"
#include "game/data/signals/GameplayMessages.h"
#include "presentation/camera/CameraLead.h"
#include "presentation/camera/ViewLoans.h"

namespace keepfront {

struct Touch;

// Moves the view over the board as the player wants it, by keys, mouse or fingers, and as the game asks by
// messages. The view's width is the lens's field of view: a small one is near.
class CameraMovement : public Component, IMessageObserver {
public:
    float zoomSpeed = 1000;
    RangeFloat zoomLimit{6, 34};  // in degrees; the upper end follows the board
    float zoomTargetZone = 15;    // to look at a zone or a building; the upper end never lies below it
    RangeFloat panSpeedLimit{0.11f, 0.76f};  // tiles in a thirtieth of a second, near and far
    float turnSpeed = 90;                    // degrees a second, by Q and E
    float rotationThreshold = 10;            // degrees that two fingers may twist without turning the view
    float zoomThreshold = 0.02f;  // and part of the screen's height that they may part without zooming
    float rotationSensitivity = 0.5f;
    float maxDistance = 300;          // pixels between two fingers at which a twist counts whole
    float edgeThreshold = 0.125f;     // part of the screen where a building in hand takes the view along
    RangeFloat edgeMoveSpeed{0, 20};  // tiles a second
    FIELDS(zoomSpeed, zoomLimit, zoomTargetZone, panSpeedLimit, turnSpeed, rotationThreshold, zoomThreshold,
           rotationSensitivity, maxDistance, edgeThreshold, edgeMoveSpeed)

    float GetMinZoom() const { return zoomLimit.Min(); }
    float GetMaxZoom() const { return zoomLimit.Max(); }
    float GetCurrentZoom() const { return camera->fieldOfView; }
    void SetPanSpeed(float value) { panSpeedModifier = (value - 50) / 100 + 0.75f; }
    void SetZoomSpeed(float value) { zoomSpeed = value; }
    void ResetCamera();

    // Several may run at once, and end together.
    Routine ZoomToTarget(float target, bool unfreeze);
    Routine MoveTargetToZone(Vector3 target, bool unfreeze);
    Routine MoveToTargetPosition(Vector3 target, float duration);

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    using Due = CameraLead::Due;
    using Loan = ViewLoans::To;
    static constexpr float MoveSeconds = 0.25f, LeadSeconds = 0.8f;

    Ref<Camera> camera;
    Ref<OrbitRig> rig;
    float panSpeedModifier = 0.75f;
    BoardView initialView;
    Vector2 boundariesX{-60, 60}, boundariesZ{-60, 60};  // of what is looked at
    bool isFrozen = false, isMovedAtEdges = false, isMovedByCentering = false, isFingerPlaying = false;

    CameraLead lead;
    ViewLoans loans;
    bool hasOwnView = false;  // in this run; until the player moves it, the game leads him

    // On its way, which it takes while the player presses nothing: a click meets what he saw. Where the game
    // leads him, it waits for a hand that rests. When he moves the view himself, it only turns as far as it
    // would have.
    struct Glide {
        BoardView from, to;
        float seconds, passed = 0;
        bool isLed = false, isOnlyTurning = false;
    };
    std::optional<Glide> glide;

    // What the mouse or a finger holds of the world, and where on the screen it took hold of it.
    struct Grip {
        Vector2 from;
        Vector3 ground;
    };
    std::optional<Grip> grabbed;
    std::optional<Vector2> pressed;  // where the left button went down on the board
    std::optional<float> wheelZoom;  // where the wheel leads
    Vector2 gesture{0};              // how far two fingers have twisted and parted, both as their thresholds
    bool isTurning = false;
    bool isReaching = false;   // for a card, and has met the gap beside it: that moves no board
    bool hasLeftEdge = false;  // the building that is dragged
    Vector2 pointer{0};        // where it rests,
    float rest = 0;            // and for how many seconds
    glm::ivec2 screen{0};

    Transform& Target() const { return rig->target->transform; }
    BoardView Seen() const { return {Target().Position(), camera->fieldOfView, rig->heading}; }
    BoardView Now() const;  // or soon, while it glides
    void Show(const BoardView& view);
    void GlideTo(const BoardView& view, float seconds, bool isLed = false);
    void GoOn();
    Routine Arrival();

    Vector3 GroundUnder(const Vector2& screen) const;
    void KeepHeading();
    void WatchPointer();
    void PressKeys();
    void ZoomWithWheel();
    void PanWithMouse();
    void Grab(const Vector2& pointer) { grabbed = {pointer, GroundUnder(pointer)}; }
    void Pull(const Vector2& pointer, int pointerId = -1);
    void MoveWithKeys();
    void PanAtEdges();
    void MoveWithFingers(std::span<const Touch> touches);
    void PanWithFinger(const Touch& touch);
    void TurnAndZoom(const Touch& one, const Touch& other);
    Vector3 StopAtBounds(Vector3 way) const;
    void Pan(const Vector3& way) { Target().SetPosition(Target().Position() + StopAtBounds(way)); }
    float BoundZoom(float to) const;
    void TakeOver(bool zooms);

    void Answer(GameplayMobileEvent event, const std::vector<Boxed>& data);
    void ShowPlace(const Vector3& place, bool isZone);
    Routine ShowBesidePanel(std::vector<Vector3> toSee, float leftOfPanel);
    void Center(const Vector3& object, float duration, bool showsBoard);
    void Turn(float degrees);
    void GiveBack(Loan whom);
    Routine GiveBackAfterLand();
    bool Shows(const BoardView& view, const Vector3& place, const Vector3& reach) const;

    void Begin(bool isContinued);
    void FitLimitsToBoard();
    bool IsLed() const { return !hasOwnView || loans.Has(Loan::Land); }
    bool IsBusy() const;
    bool IsResting() const;
    void LeadOn(Due why);
    void PauseLead();  // until his hands are free
    void EndLead();
    void FollowLead();
    void FitToWindow();
    BoardView ShowBoard(Due why, const BoardView& from);
};

}  // namespace keepfront
