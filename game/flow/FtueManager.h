#pragma once

#include "engine/core/Event.h"
#include "engine/core/Ordered.h"
#include "engine/core/Routine.h"
#include "framework/messaging/Message.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/zones/ZoneShape.h"

#include <memory>

namespace keepfront {

// One lesson. Its routine runs beside the run; whoever does something that it may wait for tells it.
class IFtueContext {
public:
    virtual ~IFtueContext() = default;
    virtual Routine FtueStart() = 0;
    virtual void FtueStop() = 0;  // also in the middle; takes back all that the lesson has changed
    virtual void HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) = 0;
    virtual Routine HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) = 0;
    virtual void GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes) = 0;
};

// Gives a new player his lessons, one in each round of his first run. While none are given, nobody hears the
// events, and asking costs nothing.
class FtueManager {
public:
    static bool IsActive();
    static void SetActivity(bool isActive);
    static IFtueContext* CurrentFtueContext();

    // The lesson of a round, or the one before the first for -1; nothing when there is none. game/lessons/
    // has them.
    using MakeStep = std::shared_ptr<IFtueContext> (*)(int32_t roundIndex);
    static void SetSteps(MakeStep makeStep);

    // -- their course -----------------------------------------------------------------------

    static void StartFtue();          // unless the player has had his lessons
    static void ForceStartFtue();     // again
    static void UpdateCurrentStep();  // at the start of each round
    static void Clear();              // the display is as if there were no lessons
    static void SkipTutorials();      // for good
    static void OnStepComplete();     // a lesson has ended,
    static void OnFtueFinished();     // and this was the last

    // -- what they hear and change ----------------------------------------------------------------

    static void DispatchFtueEvent(FtueEvent event, const std::vector<Boxed>& data = {});
    // The lesson may keep the sender waiting.
    static Routine DispatchFtueEventTask(FtueEvent event, std::vector<Boxed> data = {});
    static void GetZoneExcludeShapes(OrderedSet<ZoneShape>& excludeShapes);

    static void CurrencyVisualState(bool showReconnaissance, bool showTech);
    // The key that leads the view home.
    static bool IsHQCenterBlocked();
    static void SetHQCenterOnFtue(bool isBlocked);

    // What is in the player's hand can't be left where it is shown.
    static bool IsConfirmationBlocked();
    static void BlockConfirmation(bool isBlocked);

    static Event<bool>& Pause();  // the menu opens, or closes

private:
    static void Begin();
    static void StartStep(int32_t roundIndex);
    static void StopCurrentStep();
    static void Complete();
};

}  // namespace keepfront
