#pragma once

#include "framework/messaging/MessageRelay.h"
#include "game/flow/FtueManager.h"
#include "game/flow/GameContext.h"

#include <array>
#include <map>
#include <set>

namespace keepfront {

class PointOfInterest;
class Skill;

// What all lessons do: speak, point, lock, hide, change a rule for a while. Whatever is still changed when
// the lesson stops is taken back, wherever it stands. Things are named by the ids of their points of
// interest; those that come later are hidden and locked as they come.
class BaseFtueContext : public GameContext<>, public IFtueContext, public IMessageObserver {
public:
    explicit BaseFtueContext(std::function<void()> onComplete);
    ~BaseFtueContext() override;

    Routine FtueStart() override { return Start(); }
    void FtueStop() override { Stop(); }
    Routine Start() override;
    void Stop() override;

    void HandleFtueEvent(FtueEvent event, const std::vector<Boxed>& data) override;
    Routine HandleFtueEventTask(FtueEvent event, const std::vector<Boxed>& data) override;
    void GetZoneExcludeShapes(OrderedSet<ZoneShape>&) override {}
    void HandleMessage(const Message&, const std::vector<Boxed>&) override {}

protected:
    static constexpr const char *SendWavePoint = "Ftue_Btn_SendWave",
                                *CardPoint = "Ftue_Wave1_Blueprint_Tutorial", *CratePoint = "Ftue_Crate";

    // Opens a bubble, and waits until the player has dismissed it; one that he can't dismiss stays, and the
    // lesson goes on.
    static Routine ShowBubble(std::string bubbleName, std::function<void()> onViewAdded = nullptr);
    static void CloseBubble();
    static bool IsBubbleOpen();

    // Nothing, and a word in the log, when it isn't there.
    static PointOfInterest* Point(const std::string& id);
    void PointAt(const std::string& id);  // also when it comes later; until
    void StopPointing();
    void PointAt(std::function<Vector3()> place, float height);  // into the world
    void PointAtHeadquarters();

    void Hide(const std::string& id);
    void Show(const std::string& id);
    void Block(const std::string& id);
    void Allow(const std::string& id);
    void Highlight(const std::string& id, bool isOn);

    void ShowHand(bool isShown);
    static void Darken(bool isDark);  // all but what is highlighted
    static void ShowDraggingArea(bool isShown);
    static bool IsInDraggingArea(const Vector3& place);

    void Apply(const std::string& skill);
    void Revert(const std::string& skill);
    void FreezeCamera(bool isFrozen);
    static void CenterCamera(const Vector3& place, bool zoomsOut = false);

    static void Report(const std::string& step);  // to the journal

    // -- what several lessons lead through ------------------------------------------------

    static bool IsZoneInHand();
    Routine ShowTheZone();  // until the player has put it somewhere on the board
    // Until it lies there. The steps are reported as they are done: shown, turned, placed.
    Routine PlaceTheZone(std::array<std::string, 3> steps);

    // Until the wave begins: first whatever card can be played, then the key that sends it.
    Routine GetReady();

    bool IsReinforcementShown() const { return isReinforcementShown; }
    Routine ExplainTheCrates(std::string bubbleName);  // unless one is taken already
    Routine TakeACrate();

private:
    std::set<std::string> hidden, blocked, highlighted, pointed;
    std::map<std::string, std::unique_ptr<Skill>> skills;
    bool isCameraFrozen = false, isHandHidden = false;
    bool isReinforcementShown = false, isReinforcementTaken = false;

    void Prepare(PointOfInterest& point);
    void HideAgain();
};

}  // namespace keepfront
