#pragma once

#include "game/flow/BuildingFigures.h"
#include "game/meta/WaveScoreSaveComponent.h"
#include "game/rules/Skill.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace keepfront {

class RunData;

// What the player had at the end of a run.
struct ResourceData {
    float supply = 0, supplyProduction = 0, reconnaissance = 0, reconnaissanceProduction = 0, tech = 0;
};

struct HQData {
    float hp = 0, maxHp = 0;
    std::string sprite;
};

ENUM(WindowCloseType, Unknown, Continue, Retry, Return, Quit)

struct GameOverViewDataOut {
    WindowCloseType CloseType = WindowCloseType::Unknown;
};

// The end of a run, for the screen that sums it up and asks what comes next.
struct GameOverViewDataIn {
    bool Win = false;
    int32_t RoundIndex = 0;
    keepfront::ResourceData ResourceData;
    keepfront::HQData HQData;
    std::string HeroType, FactionType;
    const keepfront::RunData* RunData = nullptr;
    int32_t PathType = 0;
    std::vector<std::shared_ptr<Skill>> Doctrines;
    std::vector<BuildingFigures> Buildings;
    std::vector<Breakthrough> Breakthroughs;  // of the whole run
    std::function<void(const GameOverViewDataOut&)> OnGameOverViewClose;
};

}  // namespace keepfront
