/*
 * Gives lessons their tools: bubbles, arrows, things hidden, blocked or highlighted, skills in
 * force for a while, and a hold on the camera. Points on the screen are addressed by id, and sets
 * of ids remember what was asked for. So Prepare can do the same to a point that is added later.
 * Start listens for messages and new points; Stop ends that and takes back what is still in force.
 */
#include "game/lessons/BaseFtueContext.h"

#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "framework/logging/LoggingExtensions.h"
#include "game/Services.h"
#include "game/data/player/FtueBubbleData.h"
#include "game/data/player/SkillData.h"
#include "game/data/signals/CameraControl.h"
#include "game/data/signals/RunReports.h"
#include "game/entities/buildings/BuildingEntity.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/Views.h"
#include "game/rules/Skill.h"
#include "ui/toolkit/lessons/FtueHighlighter.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"
#include "ui/toolkit/views/ViewManager.h"

namespace keepfront {

static PointOfInterestService& Points() { return Services::PointOfInterestService(); }

// The base gets empty data and a callback that drops the result and calls onComplete, which
// therefore must hold a function.
BaseFtueContext::BaseFtueContext(std::function<void()> onComplete)
    : GameContext({}, [tell = std::move(onComplete)](auto&) { tell(); }) {}

BaseFtueContext::~BaseFtueContext() = default;

// -- its course --------------------------------------------------------------------------------------

Routine BaseFtueContext::Start() {
    // Both are hooked up before the base starts, so that what is sent or added while it runs
    // reaches the lesson.
    MessageRelay::Register<GameplayEvent, GameplayMobileEvent>(this);
    Points().OnAdded.Add(this, [this](PointOfInterest& point) { Prepare(point); });
    co_await GameContext::Start();
}

void BaseFtueContext::Stop() {
    // Listening ends first, so a point added during the clean-up is no longer hidden or blocked.
    MessageRelay::UnregisterFromAll(this);
    Points().OnAdded.RemoveAll(this);
    CloseBubble();
    StopPointing();
    // These loops go over copies, because Show, Allow and Highlight erase the id from the very
    // set, which would break the iteration.
    for (const std::string& id : std::set(hidden)) Show(id);
    for (const std::string& id : std::set(blocked)) Allow(id);
    for (const std::string& id : std::set(highlighted)) Highlight(id, false);
    while (!skills.empty()) Revert(skills.begin()->first);
    if (isCameraFrozen) FreezeCamera(false);
    if (isHandHidden) ShowHand(true);
    FtueManager::BlockConfirmation(false);
    ShowDraggingArea(false);
    Darken(false);
    GameContext::Stop();
}

Routine BaseFtueContext::HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>&) {
    // RoundBeginTask passes in silence, other events are logged as errors; either way one frame
    // goes by.
    if (event != FtueEvent::RoundBeginTask) LogError(*this, "FtueEvent.{} not implemented", NameOf(event));
    co_await NextFrame{};
}

void BaseFtueContext::HandleFtueEvent(FtueEvent event, const std::vector<Boxed>&) {
    if (event == FtueEvent::OnReinforcementShownTask) isReinforcementShown = true;
    if (event == FtueEvent::OnReinforcementConfirmed) {
        isReinforcementTaken = true;
        CloseBubble();  // it told the player to
    }
    // For each event, also those not named above, as a view may have shown hidden things again.
    HideAgain();
}

void BaseFtueContext::Report(const std::string& step) { RunReports::Instance().onTutorialStep(step); }

// -- bubbles --------------------------------------------------------------------------------------------

Routine BaseFtueContext::ShowBubble(std::string bubbleName, std::function<void()> onViewAdded) {
    const FtueBubbleData* bubble = FtueBubbleData::ResourceLoad(bubbleName);
    if (!bubble) co_return Log::Error("There is no bubble '{}' in tutorial.json.", bubbleName);
    // All bubbles share one view, so the former one has to go before the next opens.
    CloseBubble();
    Views::Open(ViewId::FtueWave1StepHQView, bubble);
    // Runs while the bubble is up and before the wait. A bubble that can't be dismissed is not
    // waited for: the routine ends and leaves it open.
    if (onViewAdded) onViewAdded();
    while (bubble->canBeDismiss && IsBubbleOpen()) co_await FrameEnd{};
}

void BaseFtueContext::CloseBubble() {
    if (IsBubbleOpen()) Views::Close(ViewId::FtueWave1StepHQView);
}

bool BaseFtueContext::IsBubbleOpen() { return Views::IsOpen(ViewId::FtueWave1StepHQView); }

// -- things on the screen ---------------------------------------------------------------------------------

void BaseFtueContext::Prepare(PointOfInterest& point) {
    // Does for one new point what Hide, Block, Highlight and PointAt did for those that were there
    // when they were called.
    if (hidden.contains(point.id)) point.GetObject().SetActive(false);
    if (blocked.contains(point.id)) point.SetInteractable(false);
    if (highlighted.contains(point.id)) point.Highlight(true);
    if (pointed.contains(point.id)) point.ActivateArrow();
}

// Views that open show what they know of.
void BaseFtueContext::HideAgain() {
    for (const std::string& id : hidden) {
        for (PointOfInterest* one : Points().Find(id)) one->GetObject().SetActive(false);
    }
}

PointOfInterest* BaseFtueContext::Point(const std::string& id) {
    return Points().GetFirstPointOfInterestByID(id);
}

void BaseFtueContext::PointAt(const std::string& id) {
    StopPointing();
    // Inserted after StopPointing, which empties the set, so just this one id is left in it.
    pointed.insert(id);
    for (PointOfInterest* one : Points().Find(id)) one->ActivateArrow();
}

void BaseFtueContext::PointAt(std::function<Vector3()> place, float height) {
    StopPointing();
    // This arrow goes by a place and not by an id, so it is not entered in pointed, and Prepare
    // won't bring it back.
    if (PointOfInterest* point = Point("Ftue_General")) point->ActivateArrow(std::move(place), height);
}

void BaseFtueContext::PointAtHeadquarters() {
    constexpr float Height = 3.8f;
    PointAt(
        [] {
            // Looked up at each call, so the arrow keeps no pointer to a headquarters that may be
            // gone, and copes with there being none.
            const BuildingEntity* hq = Services::GameRoundService().hq;
            return hq ? hq->GetTransform().Position() : Vector3(0);
        },
        Height);
}

void BaseFtueContext::StopPointing() {
    pointed.clear();
    Points().RetrieveAllPointOfInterests();
}

void BaseFtueContext::Hide(const std::string& id) {
    hidden.insert(id);
    for (PointOfInterest* one : Points().Find(id)) one->GetObject().SetActive(false);
}
void BaseFtueContext::Show(const std::string& id) {
    // Shows just what this lesson has hidden. Other ids are left alone, and a second call does
    // nothing.
    if (!hidden.erase(id)) return;
    for (PointOfInterest* one : Points().Find(id)) one->GetObject().SetActive(true);
}

void BaseFtueContext::Block(const std::string& id) {
    blocked.insert(id);
    for (PointOfInterest* one : Points().Find(id)) one->SetInteractable(false);
}
void BaseFtueContext::Allow(const std::string& id) {
    if (!blocked.erase(id)) return;
    for (PointOfInterest* one : Points().Find(id)) one->SetInteractable(true);
}

void BaseFtueContext::Highlight(const std::string& id, bool isOn) {
    // Stops if the id is already as asked, so points are switched on a real change and not twice.
    if (isOn ? !highlighted.insert(id).second : !highlighted.erase(id)) return;
    for (PointOfInterest* one : Points().Find(id)) one->Highlight(isOn);
}

void BaseFtueContext::ShowHand(bool isShown) {
    isHandHidden = !isShown;
    // The signal has the opposite sense: ShowHand(false) sends true.
    Signal<GameplayMobileEvent::OnZoneBlueprintShown>::Send(isHandHidden);
}

void BaseFtueContext::Darken(bool isDark) { FtueHighlighter::Instance()->SetFtueHighlightState(isDark); }
void BaseFtueContext::ShowDraggingArea(bool isShown) {
    FtueHighlighter::Instance()->SetFtueDraggingArea(isShown);
}

bool BaseFtueContext::IsInDraggingArea(const Vector3& place) {
    const SceneObject* area = FtueHighlighter::Instance()->draggableAreaContainer;
    // Without an area or a camera there is nothing to judge by, and any place counts as inside.
    if (!area || !Camera::Main()) return true;
    Vector2 seen = ViewManager::Instance().GetUiPositionFromWorldPos(*Camera::Main(), place);
    const auto* rect = area->Get<RectTransform>();
    // The rectangle is measured from the area itself, so the area's position is taken off first:
    // 500 seen with the area at 400 gives 100.
    return rect->GetRect().Contains(seen - Vector2(area->transform.LocalPosition()));
}

// -- rules and view ----------------------------------------

void BaseFtueContext::Apply(const std::string& name) {
    const auto* data = Database::Find<SkillData>(name);
    // Tested before the entry is made. An unknown name would otherwise leave an empty one, which
    // Revert would dereference.
    if (!data) return LogWarning(*this, "SkillData {} not found", name);
    auto& skill = skills[name];
    // A filled entry means that the skill is in force; its effects must not be applied twice, as
    // Revert takes them back once.
    if (skill) return;
    skill = std::make_unique<Skill>(*data);
    skill->ApplyEffects();
}

void BaseFtueContext::Revert(const std::string& name) {
    auto found = skills.find(name);
    if (found == skills.end()) return;
    found->second->RevertEffects();
    // The name may be the key of this very entry, as it is when Stop calls, so it must not be read
    // after the erase.
    skills.erase(found);
}

void BaseFtueContext::FreezeCamera(bool isFrozen) {
    // Remembered so that Stop frees the camera if this lesson still holds it.
    isCameraFrozen = isFrozen;
    CameraControl::Instance().canUpdate = !isFrozen;
}

void BaseFtueContext::CenterCamera(const Vector3& place, bool zoomsOut) {
    Signal<GameplayMobileEvent::CenterCameraOnObject>::Send(place, 0.2f, zoomsOut);
}

}  // namespace keepfront
