/*
 * Decides whether a skill may be offered, derives its short code and completes its entry after
 * reading. The restrictions ask the running game for towers, faction and doctrines, so their
 * answer can change during a run. Complete works from the id: it gives default texts, sprite and
 * code, then reports what can't work.
 */
#include "game/data/player/SkillData.h"

#include "game/data/effects/EffectTexts.h"
#include "game/data/signals/RunningGame.h"

#include <cstdio>

namespace keepfront {

bool BundleRestrictionData::IsMatching() const {
    const RunningGame& game = RunningGame::Get();
    bool matches = false;
    switch (restrictionType) {
        case BundleRestrictionType::ByTowersTypePlaced:
            matches = game.placedTowers(towerType) > 0;
            break;
        case BundleRestrictionType::ByFactionType:
            matches = game.faction() == factionType;
            break;
        case BundleRestrictionType::ByOwnedSkillType:
            matches = game.ownsDoctrine(skillType);
            break;
    }
    // With reverseCondition set and two such towers placed, true != true gives false, so the
    // doctrine is held back.
    return matches != reverseCondition;
}

bool SkillData::IsAvailableOr() const {
    // An empty list is no restriction; any_of alone would give false for it.
    return bundleRestrictionsOr.empty() ||
           std::ranges::any_of(bundleRestrictionsOr, &BundleRestrictionData::IsMatching);
}
bool SkillData::IsAvailableAnd() const {
    return std::ranges::all_of(bundleRestrictionsAnd, &BundleRestrictionData::IsMatching);
}

static bool HasTier(const std::string& name, int& tier, int& number) {
    return std::sscanf(name.c_str(), "D%d_%d", &tier, &number) == 2;
}

std::string SkillData::Code() const {
    int tier = 0, number = 0;
    if (!useCode || !HasTier(name, tier, number)) return {};
    // For D2_40 the letter is (2 + 40 + 11) % 26 = 1, a B, and the number 3 * 2 + 40 + 7 = 53, so
    // the code is B53.
    return fmt::format("{}{}", static_cast<char>('A' + (tier + number + 11) % 26),
                       (3 * tier + number + 7) % 99);
}

void SkillData::Complete(const JsonReader& entry) {
    // What the player never owns knowingly has no texts.
    if (skillType != SkillType::Ftue) {
        skillTitleLocString.SetDefault("Skills." + name + ".title");
        skillDescriptionLocString.SetDefault("Skills." + name + ".description");
        // This needs the key, so the default for the description has to be set before.
        EffectTexts::MakeDescription(skillDescriptionLocString.key, effects, "Skills." + name + ".aside");
        const auto* sent =
            effects.empty() || !effects[0]->IsCharacterEffect() ? nullptr : effects[0]->CharacterEffect();
        if (sent && name.starts_with(sent->characterType))
            EffectTexts::MakeWalker(skillDescriptionLocString.key, sent->characterType);
    }
    if (sprite.empty()) sprite = name;
    int tier, number;
    // An id with a tier turns the code on by itself; the content can ask for a code, but not
    // refuse it for such an id.
    useCode |= HasTier(name, tier, number);
    UnlockableConditionData::Name(gameplayUnlockConditions, name);
    if (useCode && Code().empty()) entry.Mistake("only ids like D1_05 have a code");
    for (size_t i = 0; i < effects.size(); i++) {
        // The index is the same in effects and in the JSON list, so the mistake is reported at the
        // effect concerned.
        if (effects[i]->gameEffectTarget != GameEffectTarget::Self) continue;
        JsonReader list = *entry.Find("effects");
        list[i].Mistake("a skill is nobody itself: tell whom it reaches");
    }
}

}  // namespace keepfront
