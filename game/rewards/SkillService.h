#pragma once

#include "framework/services/IService.h"
#include "game/data/ContentRef.h"
#include "game/rewards/RarityDraw.h"
#include "game/rules/Skill.h"

#include <memory>
#include <vector>

namespace keepfront {

enum class SkillType : int32_t;

// The doctrines of the run, and every other skill that holds in it; and the draw of those on reward cards.
class SkillService final : public IService, public Object {
public:
    using Skills = std::vector<std::shared_ptr<Skill>>;

    Routine Initialize(const Dependencies& dependencies) override;
    void Dispose() override;
    // Ends all skills of the run. A run tried again keeps its challenges and its helps.
    void CleanUp(bool isRetry);

    const Skills& OwnedDoctrines() const { return ownedDoctrines; }
    const Skills& ExpeditionDoctrines() const { return expeditionDoctrines; }  // of the run that ended last
    bool IsOwnedDoctrine(const std::string& id) const;

    // Its effects are the caller's to apply: a saved doctrine may have expired. `GainDoctrine` does both.
    void AddOwnedDoctrine(std::shared_ptr<Skill> skill, bool isFromSave);
    void GainDoctrine(const SkillData& data);
    // Skills of heroes, factions, difficulties and threats. They are in force already.
    void AddOtherPublicSkill(std::shared_ptr<Skill> skill) { otherSkills.push_back(std::move(skill)); }

    // The challenges of the hardest run, and the helps that they bring along.
    std::vector<const SkillData*> ExpertSkillDatas() const;
    std::vector<const SkillData*> OwnedExpertSkillDatas;  // chosen for this run
    int32_t CurrentHelpLevel = 0, ExpertScore = 0;
    void ApplyOwnedExpertSkills();
    void AddHelpSkillReward();

    // -- on reward cards -----------------------------------------------------------------

    // Nothing when there is none to offer. What was drawn is on offer from then on.
    const SkillData* GetRandomDoctrineData(SkillType type);
    void AddProposedDoctrine(const SkillData* data);
    void RemoveProposedDoctrine(const SkillData* data);  // its card wasn't taken
    void CancelProposedDoctrines();
    // A doctrine whose card was taken.
    const SkillData& GetDoctrineData(const std::string& id);

    bool IsAvailableInBundle(const SkillData& data, SkillType type) const;
    int32_t GetDoctrinesAvailableInBundleCount(SkillType type) const;
    bool IsDoctrinesAvailableInBundle(SkillType type) const {
        return GetDoctrinesAvailableInBundleCount(type) > 0;
    }
    bool IsDoctrineLeft(const SkillData& data) const;

private:
    Skills ownedDoctrines, expeditionDoctrines, ownedExpertSkills, helpSkillRewards, otherSkills;
    std::vector<const SkillData*> proposedDoctrines;       // on offer or owned
    OrderedMap<std::string, int32_t> doctrinesCopyCount;   // of those
    std::vector<ContentRef<SkillData>> forcedSkillsOrder;  // offered before any draw

    void SetForceDoctrines();
    const SkillData* TakeForced(SkillType type);
    bool CanFavour(int32_t rarityIndex) const;
    bool IsOfUse(const GameEffectData& effect) const;
    bool GivesNothingNew(const SkillData& data) const;
    bool RepeatsAnOffer(const SkillData& data) const;
};

}  // namespace keepfront
