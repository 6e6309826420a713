#pragma once

#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/render/OrbitRig.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/util/Ranges.h"
#include "game/data/signals/GameplayMessages.h"
#include "presentation/camera/BoardFit.h"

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
    float rotationThreshold = 0.6f;          // degrees that two fingers may twist without turning the view
    float zoomThreshold = 0.007f;  // and part of the screen's height that they may part without zooming
    float rotationSensitivity = 0.5f;
    float maxDistance = 300;          // pixels between two fingers at which a twist counts whole
    float edgeThreshold = 0.125f;     // part of the screen where a building in hand takes the view along
    RangeFloat edgeMoveSpeed{0, 20};  // tiles a second
    float speedMoveThreshold = 70;    // a pan that changes faster is a slip of the hand
    FIELDS(zoomSpeed, zoomLimit, zoomTargetZone, panSpeedLimit, turnSpeed, rotationThreshold, zoomThreshold,
           rotationSensitivity, maxDistance, edgeThreshold, edgeMoveSpeed, speedMoveThreshold)

    float GetMinZoom() const { return zoomLimit.Min(); }
    float GetMaxZoom() const { return zoomLimit.Max(); }
    float GetCurrentZoom() const { return camera->fieldOfView; }
    void SetPanSpeed(float value) { panSpeedModifier = (value - 50) / 100 + 0.75f; }
    void SetZoomSpeed(float value) { zoomSpeed = value; }
    void ResetCamera();

    // A quarter of a second each. Several may run; the last one leads.
    Routine ZoomToTarget(float target, bool unfreeze);
    Routine MoveTargetToZone(Vector3 target, bool unfreeze, Vector2 screenSpaceOffset);
    void MoveToTargetPosition(const Vector3& target, float duration);

    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override;

protected:
    void OnWake() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    static constexpr float MoveSeconds = 0.25f;

    Ref<Camera> camera;
    Ref<OrbitRig> rig;
    float panSpeedModifier = 0.75f;
    BoardView initialView;
    Vector2 boundariesX{-60, 60}, boundariesZ{-60, 60};  // of what is looked at
    bool isFrozen = false, isMovedAtEdges = false, isMovedByCentering = false;

    // The game borrows the view to show something. So the player had it, as far as he hasn't moved it since.
    std::optional<Vector3> playersPlace;
    std::optional<float> playersZoom;
    bool isChosenByPlayer = false;  // for what he places now
    bool hasOwnView = false;        // in this run; until then he sees the whole board
    bool isPlacing = false;         // a building from a card
    bool isFingerPlaying = false;
    int32_t latestMove = 0, latestZoom = 0;
    TweenHandle centering;

    // On its way, which it takes while the player presses nothing: a click meets what he saw.
    struct Glide {
        BoardView from, to;
        float seconds, passed = 0;
        bool moves = true, zooms = true;
    };
    std::optional<Glide> glide;
    BoardView Now() const;  // or soon, while it glides

    // The game leads the view, until the player moves it himself.
    // It may be due only when a part of the board is hidden, or also when it can be seen from nearer.
    enum class Due { No, WhenHidden, WhenBetter, Anyway };
    Due due = Due::No;
    bool mayTurn = false;
    std::optional<BoardView> givenBack;  // he has had this one, but something is due
    std::optional<BoardView> home;       // he had this one before he opened a list
    bool isLandInHand = false, isReading = false;
    bool isElsewhere = false;          // at a building that he has chosen, until the next phase begins
    std::array<BoardView, 4> earlier;  // to which it has led him, the latest first
    std::vector<Rect> keys;            // over the board, when it looked last,
    float calm = 0;                    // and how long they have stood there

    Vector3 panOffset{0}, lastPanOffset{0};
    Vector3 grabbed{0};  // the place in the world that the mouse or the finger holds
    bool isDragging = false, isSlip = false, isTurning = false;
    bool hasLeftEdge = false;        // the building that is dragged
    std::optional<Vector2> pressed;  // where the left button went down on the board
    std::optional<float> wheelZoom;  // where the wheel leads
    bool isFingerBeyondUi = false;   // it began on a screen: what it first touches of the world is held
    size_t lastTouchCount = 0;
    float lastSpread = 0, lastAngle = 0;

    Transform& Target() const { return rig->target->transform; }
    Vector3 GroundUnder(const Vector2& screen) const;
    void KeepHeading();
    void PressKeys();
    void ZoomWithWheel();
    void PanWithMouse();
    bool IsGrabbed();
    void MoveWithKeys();
    void PanAtEdges();
    void StopAtBounds(bool reachBounds);
    void ApplyPan();
    float BoundZoom(float to) const;

    void MoveWithFingers(std::span<const Touch> touches);
    void PanWithFinger(const Touch& touch);
    void TurnAndZoom(const Touch& one, const Touch& other);

    void Answer(GameplayMobileEvent event, const std::vector<Boxed>& data);
    void ShowPlace(const Vector3& place, bool isZone);
    void Center(const Vector3& object, float duration, bool showsBoard);
    void Borrow();
    void GiveBack();
    BoardView Players() const;  // what he has when all is given back
    void TakeOver(bool zooms);  // by the player's hand
    void StopGliding(bool zoomsToo);
    void GlideTo(const BoardView& view, float seconds);
    void GoOn();

    void Begin(bool isContinued);
    void Lead(bool mayTurnToo = false);
    void LeadOn(Due one);
    void LeadWhenCalm();
    BoardView FindBoard(Due wish, const BoardView& now);
    bool IsBusy() const;
    BoardView BestSide(const BoardView& view) const;
    BoardView ShowBesideLists(const BoardView& board);
    void Turn(float degrees);

    void FitLimitsToBoard();
    BoardFit Screen(bool withLists = true) const;
    BoardFit Board(bool withLists = true) const;
    BoardView WholeBoard(float heading) const;
};

}  // namespace keepfront
