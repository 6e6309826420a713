/*
 * Keeps the skills in force and the doctrines on offer in step during a run. A draw takes a forced
 * doctrine if one fits, or else a weighted pick among those that pass IsAvailableInBundle, and
 * records it in proposedDoctrines and doctrinesCopyCount. Taking the card ends the offer but keeps
 * the count, which thus limits later draws by owned and offered copies alike. Skills in force stay
 * in lists by origin, so that CleanUp can revert their effects and empty the records.
 */
#include "game/rewards/SkillService.h"

#include "engine/core/Log.h"
#include "framework/messaging/MessageRelay.h"
#include "game/Services.h"
#include "game/data/settings/GlobalSettingsData.h"
#include "game/data/settings/RunData.h"
#include "game/data/signals/GameplayMessages.h"
#include "game/data/signals/GameplayUnlockMessages.h"
#include "game/data/signals/RunningGame.h"
#include "game/entities/EntityManager.h"
#include "game/entities/InVain.h"
#include "game/rewards/BlueprintsService.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

static DoctrineSettingsData& Settings() { return GlobalSettingsData::Instance().doctrineSettings; }
static RarityDraw DoctrineRarities() { return {Settings(), "DoctrineBonusWeightTier"}; }

Routine SkillService::Initialize(const Dependencies&) {
    RunningGame& game = RunningGame::Get();
    game.ownsDoctrine = [this](const std::string& id) { return IsOwnedDoctrine(id); };
    game.placedTowers = [](const std::string& tower) {
        return EntityManager::Instance()->GetBuildingsCounterByTowerType(tower);
    };
    SetForceDoctrines();
    // Each change copies the whole order anew, so forced doctrines that were already taken out are
    // listed again. IsDoctrineLeft still limits their copies.
    Settings().onForcedOrderChange.Add(this, [this] { SetForceDoctrines(); });
    co_await NextFrame{};
}

// They hold as long as the run, and are none of the player's doctrines.
void RunData::ApplySkills(const std::vector<ContentRef<SkillData>>& skills) const {
    for (const std::string& id : skills) {
        const SkillData* data = Database::Find<SkillData>(id);
        if (!data) {
            Log::Error("Skill {} of run {} not found", id, name);
            continue;
        }
        // AddOtherPublicSkill only stores the skill, so its effects are applied here. Once stored,
        // it is reverted by CleanUp.
        auto skill = std::make_shared<Skill>(*data);
        skill->ApplyEffects();
        Services::SkillService().AddOtherPublicSkill(std::move(skill));
    }
}

void SkillService::Dispose() {
    CleanUp(false);
    proposedDoctrines.clear();
}

static void Revert(SkillService::Skills& skills) {
    // The list is emptied before the first effect is reverted: code that runs meanwhile finds no
    // skill in it and can't disturb the loop.
    for (auto& skill : std::exchange(skills, {})) skill->RevertEffects();
}

void SkillService::CleanUp(bool isRetry) {
    // Copied before the revert empties the list. A second CleanUp in a row would leave this list
    // empty too.
    expeditionDoctrines = ownedDoctrines;
    Revert(ownedDoctrines);
    doctrinesCopyCount.clear();
    proposedDoctrines.clear();
    Revert(ownedExpertSkills);
    // A retry keeps only the choice of challenges. Their effects were reverted above, so
    // ApplyOwnedExpertSkills has to run again.
    if (!isRetry) {
        OwnedExpertSkillDatas.clear();
        CurrentHelpLevel = 0;
    }
    Revert(helpSkillRewards);
    Revert(otherSkills);
    SetForceDoctrines();
}

// -- skills in force --------------------------------------------------------------------------

bool SkillService::IsOwnedDoctrine(const std::string& id) const {
    return std::ranges::any_of(ownedDoctrines, [&](auto& skill) { return skill->data.name == id; });
}

void SkillService::AddOwnedDoctrine(std::shared_ptr<Skill> skill, bool isFromSave) {
    const SkillData& data = skill->data;
    ownedDoctrines.push_back(std::move(skill));
    MessageRelay::Dispatch(GameplayMobileEvent::OnDoctrineAdded);
    // A saved doctrine is counted here, through the offers, and isn't written to the save a second
    // time. A newly gained one was counted when it was offered.
    if (isFromSave) return AddProposedDoctrine(&data);
    GameplayUnlockMessages::DoctrineGained(data.name);
    ProgressSaveComponent::Run().Skills.push_back(data.name);
}

// GetDoctrineData ends the offer first. The effects then run before this copy is listed as owned.
void SkillService::GainDoctrine(const SkillData& data) {
    auto skill = std::make_shared<Skill>(GetDoctrineData(data.name));
    skill->ApplyEffects();
    AddOwnedDoctrine(std::move(skill), false);
}

static void Apply(const SkillData& data, SkillService::Skills& kept) {
    kept.push_back(std::make_shared<Skill>(data));
    kept.back()->ApplyEffects();
}

std::vector<const SkillData*> SkillService::ExpertSkillDatas() const {
    std::vector<const SkillData*> all;
    for (auto& skill : Settings().expertSkills) all.push_back(&*skill);
    return all;
}
// Each call adds and applies the whole set, so a second one without a CleanUp between them would
// double the effects.
void SkillService::ApplyOwnedExpertSkills() {
    for (const SkillData* data : OwnedExpertSkillDatas) Apply(*data, ownedExpertSkills);
}
void SkillService::AddHelpSkillReward() {
    Apply(*GlobalSettingsData::Instance().generalSettings.helpSkillData, helpSkillRewards);
}

// -- skills on offer ----------------------------------------------------------------------------

void SkillService::SetForceDoctrines() { forcedSkillsOrder = Settings().forcedOrder; }

// Takes the first entry that fits and leaves the others in their order. With a Negative doctrine
// ahead of a Regular one, asking for Regular returns the second and keeps the first for later. The
// bundle tests for use and repeated offers don't apply to forced doctrines.
const SkillData* SkillService::TakeForced(SkillType type) {
    for (auto forced = forcedSkillsOrder.begin(); forced != forcedSkillsOrder.end(); ++forced) {
        const SkillData* data = Database::Find<SkillData>(*forced);
        if (!data) {
            Log::Error("Predetermined doctrine [{}] not found.", *forced);
        } else if (data->skillType == type && data->IsAvailable() && IsDoctrineLeft(*data)) {
            forcedSkillsOrder.erase(forced);
            return data;
        }
    }
    return nullptr;
}

const SkillData* SkillService::GetRandomDoctrineData(SkillType type) {
    float towerWeight = Settings().TbWeightMultiplier();  // the settings hear of effects from here on
    const SkillData* data = TakeForced(type);
    if (!data) {
        RarityDraw draw = DoctrineRarities();
        for (const SkillData* one : Database::All<SkillData>()) {
            const std::string& id = one->name;
            if (!IsAvailableInBundle(*one, type) || !RunningGame::Get().isSkillUnlocked(id)) continue;
            draw.Add(id, one->rarityIndex, id.starts_with("TB") ? towerWeight : 1);
        }
        data = Database::Find<SkillData>(draw.Draw());
        if (!data) Log::Info("No doctrine is left");
    }
    // Recorded at once, so that the next draw for the same pack already sees this offer. Null,
    // when nothing was found, is ignored.
    AddProposedDoctrine(data);
    return data;
}

void SkillService::AddProposedDoctrine(const SkillData* data) {
    if (!data) return;
    doctrinesCopyCount[data->name]++;
    // Two offers of one doctrine make a count of 2 but a single entry. RemoveProposedDoctrine
    // therefore drops the entry only when the count is back at 0.
    if (!std::ranges::count(proposedDoctrines, data)) proposedDoctrines.push_back(data);
}

void SkillService::RemoveProposedDoctrine(const SkillData* data) {
    if (data && --doctrinesCopyCount[data->name] == 0) std::erase(proposedDoctrines, data);
}

void SkillService::CancelProposedDoctrines() {
    for (const SkillData* data : std::exchange(proposedDoctrines, {})) doctrinesCopyCount[data->name]--;
}

const SkillData& SkillService::GetDoctrineData(const std::string& id) {
    const SkillData& data = SkillData::ResourceLoad(id);
    // The count stays, because the taken copy still uses up one of those allowed. The entry is
    // found by address, so ResourceLoad must return the same object that was offered.
    std::erase(proposedDoctrines, &data);
    return data;
}

bool SkillService::IsDoctrineLeft(const SkillData& data) const {
    const int32_t* copies = doctrinesCopyCount.Find(data.name);
    // A doctrine never counted has 0 copies. With copyAllowed at 2, counts of 0 and 1 leave room
    // and 2 doesn't.
    return (copies ? *copies : 0) < data.copyAllowed;
}

// More weight for a rarity helps only while a regular doctrine of that rarity can still come. The
// tests are written out because IsAvailableInBundle leads back here through GivesNothingNew and
// IsOfUse, and could call itself without end.
bool SkillService::CanFavour(int32_t rarityIndex) const {
    return DoctrineRarities().CanFavour(rarityIndex) &&
           std::ranges::any_of(Database::All<SkillData>(), [&](const SkillData* data) {
               return data->rarityIndex == rarityIndex && data->skillType == SkillType::Regular &&
                      data->availableInBundles && IsDoctrineLeft(*data) &&
                      RunningGame::Get().isSkillUnlocked(data->name);
           });
}

bool SkillService::IsOfUse(const GameEffectData& effect) const {
    using enum GameEffectType;
    if (IsInVain(effect) || IsForNobody(effect)) return false;
    const bool isTech = effect.gameEffectType == TechGain || effect.gameEffectType == TechProduction;
    if (isTech && GlobalSettingsData::Instance().IsFTUE()) return false;  // the lessons know none
    // Turns an effect type into a tier by its distance from the first, so the three tiers must be
    // consecutive in the enum. The one after BlueprintWeightGainTier1 gives 2; types outside the
    // group fall outside 1 to 3.
    auto rarityFrom = [&](GameEffectType first) {
        return static_cast<int32_t>(effect.gameEffectType) - static_cast<int32_t>(first) + 1;
    };
    if (int32_t tier = rarityFrom(BlueprintWeightGainTier1); tier >= 1 && tier <= 3)
        return BlueprintsService::CanFavour(tier);
    if (int32_t tier = rarityFrom(DoctrineWeightGainTier1); tier >= 1 && tier <= 3) return CanFavour(tier);
    return true;
}

// What a negative doctrine gives is paid for with what it takes: all of it must be new. Of the others
// something must help.
bool SkillService::GivesNothingNew(const SkillData& data) const {
    auto isOfUse = [this](auto& effect) { return IsOfUse(*effect); };
    // One useless effect is enough to hold a negative doctrine back. For the others one useful
    // effect that isn't a drawback is enough to pass. A doctrine without effects passes either
    // way.
    if (data.skillType == SkillType::Negative) return !std::ranges::all_of(data.effects, isOfUse);
    auto helps = [&](auto& effect) { return !IsDrawback(*effect) && isOfUse(effect); };
    return !data.effects.empty() && std::ranges::none_of(data.effects, helps);
}

// Crates may be taken together: then one of the two would be worth nothing.
bool SkillService::RepeatsAnOffer(const SkillData& data) const {
    return std::ranges::any_of(proposedDoctrines, [&](const SkillData* other) {
        // Saved doctrines are listed among the offers though owned, so they are skipped. Both
        // directions are asked, as either doctrine may make the other worthless.
        return !IsOwnedDoctrine(other->name) && (AreInVainBeside(data.effects, other->effects) ||
                                                 AreInVainBeside(other->effects, data.effects));
    });
}

bool SkillService::IsAvailableInBundle(const SkillData& data, SkillType type) const {
    return data.skillType == type && data.availableInBundles && IsDoctrineLeft(data) && data.IsAvailable() &&
           !GivesNothingNew(data) && !RepeatsAnOffer(data);
}

// Counts doctrines, not copies: one with two copies left counts once. The unlock that
// GetRandomDoctrineData also asks for isn't tested here.
int32_t SkillService::GetDoctrinesAvailableInBundleCount(SkillType type) const {
    return static_cast<int32_t>(std::ranges::count_if(
        Database::All<SkillData>(), [&](const SkillData* data) { return IsAvailableInBundle(*data, type); }));
}

}  // namespace keepfront
