/*
 * Puts the skills of a run in force, and completes its definition with text keys made from its
 * name and, where no sprite is given, the name as sprite.
 */
#include "game/data/RunData.h"

#include "engine/core/Log.h"
#include "game/data/RunningGame.h"
#include "game/rules/Skill.h"

namespace keepfront {

void RunData::ApplySkills(const std::vector<ContentRef<SkillData>>& skills) const {
    for (const std::string& id : skills) {
        const SkillData* data = Database::Find<SkillData>(id);
        if (!data) {
            // An unknown id costs only this one skill; those after it are still applied.
            Log::Error("Skill {} of run {} not found", id, name);
            continue;
        }
        auto skill = std::make_shared<Skill>(*data);
        skill->ApplyEffects();
        RunningGame::Get().addPublicSkill(skill);
    }
}

void RunData::Complete(const JsonReader& entry) {
    titleLocString.SetDefault("Runs." + name + ".title");
    if (difficultyValue > 0) unlockConditionLocString.SetDefault("Runs." + name + ".unlock");
    if (sprite.empty()) sprite = name;
    if (recurringTransactions.size() < 3) entry.Mistake("recurringTransactions lack the starting amounts");
}

}  // namespace keepfront
