/*
 * Gives tests a grown board with 10000 of each of three currencies and with advanced upgrades
 * allowed for whatever is asked about. Own applies a skill and Build puts up a building at a place
 * that suits it.
 */
#pragma once

#include "game/Services.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/Skill.h"
#include "tests/runs/GrownBoard.h"

namespace keepfront {

// There whoever wants to can buy everything, and own any doctrine.
class RichBoard : public GrownBoard {
protected:
    explicit RichBoard(const std::string& hero) : GrownBoard(hero) {
        RunningGame::Get().hasAdvancedUpgrades = [](auto&) { return true; };
        for (CurrencyType type : {CurrencyType::Supply, CurrencyType::Reconnaissance, CurrencyType::Tech})
            Services::CurrenciesService().Set(type, 10000);
    }
    ~RichBoard() override {
        // Runs before the base class is torn down, so the effects are taken back while the board
        // still stands.
        for (auto& skill : owned) skill->RevertEffects();
    }

    void Own(const std::string& id) {
        owned.push_back(std::make_unique<Skill>(SkillData::ResourceLoad(id)));
        owned.back()->ApplyEffects();
    }

    BuildingEntity& Build(const std::string& id) {
        BuildingEntity& made = Make(id);
        Place(made, PlaceFor(made));
        return made;
    }

private:
    std::vector<std::unique_ptr<Skill>> owned;
};

}  // namespace keepfront
