#pragma once

#include "engine/core/Event.h"

#include <string>

namespace keepfront {

class BuildingEntity;

// What the course of the game reports to whoever keeps a journal of it, without knowing him.
struct RunReports {
    Event<BuildingEntity&> onBuildingPlaced;  // by the player; also the headquarters of a new run
    Event<bool> onRunSetUp;                   // a new one, not a continued one; true: the tutorial
    Event<int32_t> onThreatsEvaluated;        // for this round
    Event<> onRoundOpened;                    // when the run goes on, before money counts a new wave
    Event<> onGameOver;                       // before the player sees it
    Event<bool> onRunLeft;                    // back to the title; true: after a victory outside the lessons
    Event<const std::string&> onTutorialStep;
    Event<> onTutorialEnded, onTutorialSkipped, onChatServerOpened;

    static RunReports& Instance();
};

}  // namespace keepfront
