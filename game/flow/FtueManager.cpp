/*
 * Leads a newcomer through the tutorial, one step at a time, and hides parts of the screen
 * meanwhile. Begin starts the step for round -1, and UpdateCurrentStep replaces it with the one
 * for the current round. SetSteps has to supply the factory beforehand, because a round without a
 * step ends the whole tutorial. The state is shared by all the static methods, and events reach
 * the current step only while the tutorial is active.
 */
#include "game/flow/FtueManager.h"

#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/ProcessState.h"
#include "framework/messaging/MessageRelay.h"
#include "game/data/signals/RunReports.h"
#include "game/data/signals/RunningGame.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/RunParts.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"

namespace keepfront {

struct FtueState {
    bool isActive = false, isHQCenterBlocked = false, isConfirmationBlocked = false;
    std::shared_ptr<IFtueContext> step;
    RoutineHandle running;
    // Until SetSteps is called, no round has a step, and starting one skips the tutorials.
    FtueManager::MakeStep makeStep = [](int32_t) { return std::shared_ptr<IFtueContext>(); };
    Event<bool> pause;

    FtueState();
};
static ProcessState<FtueState> state;

bool FtueManager::IsActive() { return state->isActive; }
void FtueManager::SetActivity(bool isActive) { state->isActive = isActive; }
IFtueContext* FtueManager::CurrentFtueContext() { return state->step.get(); }
void FtueManager::SetSteps(MakeStep makeStep) { state->makeStep = makeStep; }
bool FtueManager::IsHQCenterBlocked() { return state->isActive && state->isHQCenterBlocked; }
void FtueManager::SetHQCenterOnFtue(bool isBlocked) { state->isHQCenterBlocked = isBlocked; }
bool FtueManager::IsConfirmationBlocked() { return state->isActive && state->isConfirmationBlocked; }

// The signal goes out only on a change, so blocking twice in a row is announced once.
void FtueManager::BlockConfirmation(bool isBlocked) {
    if (std::exchange(state->isConfirmationBlocked, isBlocked) != isBlocked)
        Signal<FtueEvent::OnBuildingConfirmationBlockState>::Send(isBlocked);
}

Event<bool>& FtueManager::Pause() { return state->pause; }

static PointOfInterestService& Points() { return Services::PointOfInterestService(); }

FtueState::FtueState() {
    // Added once, with the state itself; a pause outside the tutorial leaves the arrows alone.
    pause.Add([](bool isPaused) {
        if (FtueManager::IsActive()) Points().ShowArrows(!isPaused);
    });
}

static void ForEach(const std::string& id, const std::function<void(PointOfInterest&)>& change) {
    for (PointOfInterest* one : Points().Find(id)) change(*one);
}

// What a newcomer needn't know yet.
static void ShowFigures(bool isShown) {
    for (const char* id : {"Ftue_BattleFrontUI", "Ftue_ExitPointUI"})
        ForEach(id, [=](auto& point) { point.GetObject().SetActive(isShown); });
}
static void EnableToggles(bool isEnabled) {
    ForEach("FTUE_PersistentGameHud_Toggles", [=](auto& point) { point.SetInteractable(isEnabled); });
}

void FtueManager::CurrencyVisualState(bool showReconnaissance, bool showTech) {
    ForEach("Ftue_Reconnaissance", [=](auto& point) { point.GetObject().SetActive(showReconnaissance); });
    ForEach("Ftue_Tech", [=](auto& point) { point.GetObject().SetActive(showTech); });
}

// -- their course ----------------------------------------------------------------------------------

void FtueManager::StartFtue() {
    SetActivity(Save().FTUEProgress != FtueProgressType::Completed);
    if (IsActive()) Begin();
}

void FtueManager::ForceStartFtue() {
    // Unlike StartFtue, this doesn't look at the saved progress, so a completed tutorial runs
    // again.
    SetActivity(true);
    Begin();
}

void FtueManager::Begin() {
    // The function itself is handed over, not its result, so the answer changes as soon as the
    // tutorial ends.
    RunningGame::Get().isTutorial = IsActive;
    ZoneManager::Instance()->changeExcludedShapes = GetZoneExcludeShapes;
    StopCurrentStep();
    StartStep(-1);
    Points().ShowArrows(true);
}

void FtueManager::UpdateCurrentStep() {
    if (!IsActive()) return;
    ShowFigures(false);
    EnableToggles(false);
    StopCurrentStep();
    StartStep(Services::GameRoundService().roundIndex);
}

// The step lives as long as its routine, also when it is stopped from within.
static Routine Run(std::shared_ptr<IFtueContext> step) { co_await step->FtueStart(); }

void FtueManager::StartStep(int32_t roundIndex) {
    auto step = state->makeStep(roundIndex);
    // No step means that nothing more is to be taught: the tutorial is saved as completed and
    // reported as skipped.
    if (!step) return SkipTutorials();
    state->step = step;
    // Prepared first and run last, because a step may finish at once and call StopCurrentStep. By
    // then its handle must be in the state; stored afterwards, it would be that of a step already
    // over.
    RoutineHandle running = Routines::Prepare(Run(step));
    GamePlayContextService::Hold(running);
    state->running = running;
    Routines::Run(running);
}

void FtueManager::StopCurrentStep() {
    // Both are taken out of the state before anything is stopped, so a call that comes back here
    // from FtueStop finds nothing and does no harm to a later step.
    RoutineHandle running = std::exchange(state->running, {});
    if (auto step = std::exchange(state->step, nullptr)) step->FtueStop();
    running.Stop();
}

void FtueManager::OnStepComplete() { StopCurrentStep(); }

void FtueManager::Complete() {
    Save().FTUEProgress = FtueProgressType::Completed;
    Services::ProgressDataService().Save();
    Services::UnlockablesService().Enable();
    // Clear must come before the activity is switched off, since it returns at once when the
    // tutorial is inactive; the hidden figures and disabled toggles would stay as they are.
    Clear();
    SetActivity(false);
}

void FtueManager::OnFtueFinished() {
    Complete();
    RunReports::Instance().onTutorialEnded();
}

void FtueManager::SkipTutorials() {
    Preferences::SetInt("FTUEProgress", 1);
    Complete();
    RunReports::Instance().onTutorialSkipped();
}

void FtueManager::Clear() {
    if (!IsActive()) return;
    EnableToggles(true);
    ShowFigures(true);
    CurrencyVisualState(true, true);
    StopCurrentStep();
}

// -- what they hear ---------------------------------------------------------------------------------

static bool IsTask(FtueEvent event) {
    using enum FtueEvent;
    // Handling these may take several frames, so they have to go through DispatchFtueEventTask,
    // whose caller can wait for the step.
    constexpr FtueEvent Tasks[] = {RoundBeginTask, WaveBeginTask, OnZoneStartTask, WaveEndTask,
                                   RoundEndTask,   GameBeginTask, InitGameTask};
    return std::ranges::count(Tasks, event) > 0;
}

void FtueManager::DispatchFtueEvent(FtueEvent event, const std::vector<Boxed>& data) {
    // The copy keeps the step alive until its handler returns, even if the handler completes it
    // and the state lets go of it.
    std::shared_ptr<IFtueContext> step = IsActive() ? state->step : nullptr;
    if (!step) return;
    if (IsTask(event))
        return Log::Error("This ftueEvent{} cannot be dispatch. Pleasse use DispatchFtueEventTask.",
                          NameOf(event));
    step->HandleFtueEvent(event, data);
}

// The data comes by value because the routine can outlast the caller's own list. Without an active
// step it ends at once.
Routine FtueManager::DispatchFtueEventTask(FtueEvent event, std::vector<Boxed> data) {
    std::shared_ptr<IFtueContext> step = IsActive() ? state->step : nullptr;
    if (step) co_await step->HandleFtueEventTask(event, data);
}

void FtueManager::GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) {
    // Without an active step the set stays as it was passed in.
    if (IsActive() && state->step) state->step->GetZoneExcludeShapes(excludeShapes);
}

}  // namespace keepfront
