#pragma once

#include "engine/core/Enum.h"
#include "game/flow/GameContext.h"

namespace keepfront {

ENUM(OnBoardingMessagetype, Intro, ZoneExpansion, ThreatReport, Blueprint, Reroll, Upgrades)

struct OnBoardingViewData {
    OnBoardingMessagetype type = OnBoardingMessagetype::Intro;
    std::function<void()> OnComplete;  // the player has read it
};

struct SendWaveViewData {
    std::function<void()> OnSendWave;
};

// A message that a new player reads once.
class OnBoardingPhaseContext final : public GameContext<> {
public:
    explicit OnBoardingPhaseContext(OnBoardingMessagetype type) : onBoardingMessagetype(type) {}
    Routine ExecuteCode() override;

private:
    const OnBoardingMessagetype onBoardingMessagetype;
    bool phaseInProgress = true;
};

// The player builds for as long as he likes, and sends the wave.
class PreparationPhaseContext final : public GameContext<> {
public:
    Routine ExecuteCode() override;

private:
    bool phaseInProgress = true;
};

struct EntityLoopContextData : GameContextData {
    bool IsGameOver = false, IsWinning = false;
};

// The wave.
class EntityLoopContext final : public GameContext<GameContextData, EntityLoopContextData> {
public:
    Routine ExecuteCode() override;
    void Stop() override;
};

}  // namespace keepfront
