/*
 * Sorts the owned doctrines into a reading order and draws one doctrine as a row of medals with
 * code, tower picture and tooltip. The short Initialize derives level and key from the skill and
 * passes them to the long one, which does the drawing. Both that and SetInactive end in
 * SetMedalColor, so the medals get their shades in one place.
 */
#include "ui/parts/cards/DoctrineUI.h"

#include "game/rules/Skill.h"
#include "ui/toolkit/ContentPictures.h"

namespace keepfront {

COMPONENT(DoctrineUI)

DoctrineList::DoctrineList(const std::vector<std::shared_ptr<Skill>>& owned) {
    std::vector<const SkillData*> levels;
    for (const auto& one : owned) (one->data.IsBuildingDoctrine() ? levels : others).push_back(&one->data);
    // Orders by tower name, then by negated level, so that the highest level comes first within a
    // tower.
    auto rank = [](const SkillData* one) {
        const BuildingDoctrineData& entry = one->buildingDoctrineDatas.front();
        return std::pair(entry.GetName(), -entry.level);
    };
    // After the sort, a doctrine is kept if it opens a new tower or ties with the last one kept.
    // Levels A1, B2, A3 become A3, A1, B2, and A1 is dropped because A3 stands before it. Two
    // copies of A3 would both stay.
    std::ranges::stable_sort(levels, {}, rank);
    for (const SkillData* one : levels) {
        const bool isFirst = ofTowers.empty() || rank(ofTowers.back()).first != rank(one).first;
        if (isFirst || rank(ofTowers.back()) == rank(one)) ofTowers.push_back(one);
    }
}

constexpr Color InactiveColor{0.3f, 0.31f, 0.4f, 1};

void DoctrineUI::Initialize(const keepfront::SkillData& skill, int32_t level, const std::string& newKey,
                            ProgressionState state) {
    key = newKey;
    data = &skill;
    ShowState(state);
    std::string code = skill.Code();
    if (codeField) {
        codeField->GetObject().SetActive(skill.useCode && state != ProgressionState::Unknown);
        codeField->SetText(code);
    }
    if (building) {
        building->GetObject().SetActive(skill.IsBuildingDoctrine());
        if (skill.IsBuildingDoctrine())
            building->SetSprite(ContentPictures::Of(*skill.buildingDoctrineDatas[0].towersType));
    }
    const auto& medal = ContentPictures::Of(skill);
    // A sprite name that differs from the skill's name means a picture of its own; otherwise the
    // medal's icon is used.
    const bool hasOwnPicture = skill.sprite != skill.name;
    for (size_t i = 0; i < medals.size(); i++) {
        if (!medals[i]) continue;
        // Level 2 shows medals 0, 1 and 2. A negative level counts as 0, so the first medal is
        // still shown.
        medals[i]->GetObject().SetActive(static_cast<int32_t>(i) <= std::max(level, 0));
        if (auto* picture = medals[i]->GetObject().GetInChildren<Picture>(true))
            picture->SetSprite(hasOwnPicture ? Assets::Load<Sprite>(skill.sprite) : medal.Icon());
    }
    if (selectionOuline) {
        selectionOuline->GetObject().SetActive(!skill.spriteMask.empty());
        if (!skill.spriteMask.empty()) selectionOuline->SetSprite(Assets::Load<Sprite>(skill.spriteMask));
    }
    SetMedalColor(state == ProgressionState::Known ? medal.color : InactiveColor);
    // The prefix is copied, but the skill is held by reference and must outlive the callback.
    // UnlockText reads the card's state when the tooltip is asked for, not now.
    Explain([this, &skill, prefix = skill.useCode ? code + " - " : ""] {
        return TooltipData{.title = prefix + skill.skillTitleLocString.Text(),
                           .description = skill.skillDescriptionLocString.Text(),
                           .unlockText = UnlockText(skill.gameplayUnlockConditions)};
    });
}

void DoctrineUI::Initialize(const keepfront::SkillData& owned) {
    const auto* entry = owned.IsBuildingDoctrine() ? &owned.buildingDoctrineDatas.front() : nullptr;
    Initialize(owned, entry ? entry->level : 0, entry ? entry->GetName() : owned.name,
               ProgressionState::Known);
}

void DoctrineUI::SetInactive() { SetMedalColor(InactiveColor); }

void DoctrineUI::SetMedalColor(const Color& color) {
    // The lighter face is 1.6 times the colour, capped at 1: 0.4 becomes 0.64, while 0.7 would
    // give 1.12 and becomes 1.
    Color light{std::min(color.r * 1.6f, 1.0f), std::min(color.g * 1.6f, 1.0f),
                std::min(color.b * 1.6f, 1.0f), 1};
    for (const Ref<Plate>& one : medals) {
        if (one) one->SetFaceColors(light, color);
    }
}

}  // namespace keepfront
