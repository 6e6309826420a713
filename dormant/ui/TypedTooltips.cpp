/*
 * Fills tooltips for buildings, characters, difficulties, entities with skills and weapons. Each
 * typed SetData passes a title and a description to the simple one of the base class, then fills
 * its own labels and containers. Containers are emptied before new rows go in, and blocks are
 * switched on or off on each call, so one tooltip can be filled again and again for different
 * things.
 */
#include "dormant/ui/TypedTooltips.h"

#include "engine/scene/World.h"
#include "engine/ui/RectTransform.h"
#include "framework/util/FormatNumber.h"
#include "framework/util/TransformExtensions.h"
#include "game/data/fighters/CharacterData.h"
#include "game/data/fighters/WeaponData.h"
#include "game/data/settings/RunData.h"
#include "ui/parts/tooltips/PropertyTexts.h"
#include "ui/parts/tooltips/SkillItemUI.h"
#include "ui/parts/tooltips/TooltipParts.h"
#include "ui/parts/tooltips/WeaponDetailUI.h"

#include <numeric>

namespace keepfront {

COMPONENT(BuildingTooltipUI)
COMPONENT(CharacterTooltipUI)
COMPONENT(DifficultyTooltipUI)
COMPONENT(EntityWithSkillTooltipUI)
COMPONENT(WeaponTooltipUI)

constexpr int32_t CountedByK = 100000;  // from here on damage is told in thousands

// An unset text becomes an empty string and isn't looked up.
static std::string TextOf(const LocalizedString& text) { return text.IsEmpty() ? "" : text.Text(); }

static void ShowLines(RectTransform& container, const std::vector<std::string>& lines) {
    // Without this, the lines of the last call would stay above the new ones.
    DestroyChildren(container.GetTransform());
    for (const std::string& line : lines) AddPropertyLine(container, line);
}

// The block is the container's parent, so hiding it also hides what stands beside the container,
// such as a heading. The container must have a parent.
static SceneObject& BlockOf(const RectTransform& container) {
    return container.GetTransform().Parent()->object;
}

void BuildingTooltipUI::SetTotalDamageThisGame(float value) {
    // A damage of 0 is still shown; -1 hides the block.
    statsGO->SetActive(value > -1);
    statsValueLabel->SetText(FormatNumber::FormatFloatByK(value, CountedByK));
}

void CharacterTooltipUI::SetData(const CharacterData* character, const LiveStat* damage, bool hideProperties,
                                 bool showWeapons) {
    std::string name = character ? TextOf(character->characterNameLocString) : "";
    SetData(name.empty() ? "???" : name, character ? TextOf(character->characterDescriptionLocString) : "");
    statsGO->SetActive(damage != nullptr);
    // Rounded to a whole number: 12.6 is shown as 13.
    if (damage) statsValueLabel->SetText(fmt::format("{:.0f}", damage->valueThisWave));

    std::vector<std::string> properties;
    if (character) properties = PropertyTexts::GetCharacterProperties(*character, "  ");
    BlockOf(*propertyContainer).SetActive(!properties.empty());
    // With hideProperties the list is empty, so this only clears the lines of an earlier call.
    ShowLines(*propertyContainer, hideProperties ? std::vector<std::string>() : properties);

    // The character is tested first, since the slots are read through it.
    bool isArmed = character && showWeapons && !character->weaponSlots.empty();
    BlockOf(*weaponContainer).SetActive(isArmed);
    // Comes before the return, so that an unarmed character doesn't keep the rows of the one
    // before.
    DestroyChildren(weaponContainer->GetTransform());
    if (!isArmed) return;
    for (const WeaponSlotData& slot : character->weaponSlots) {
        if (!slot.enable) continue;
        SceneObject* row = Template::Load("kit/WeaponRow")->Instantiate(&weaponContainer->GetTransform());
        // The weapon is dereferenced, so an enabled slot must have one.
        row->Get<WeaponDetailUI>()->Initialize(*slot.weaponData, true, TooltipAlignment::None);
    }
}

void DifficultyTooltipUI::SetData(const RunData& run, ZonePathType paths) {
    waveCountValue->SetText(std::to_string(run.regularWaveCount));
    pathCountValue->SetText(std::string(NameOf(paths)));
    // The labels go in a fixed order: supply, reconnaissance, tech.
    ShowStart(run, {startSupplyValue, startReconnaissanceValue, startTechValue});
    SetData(run.titleLocString.Text(), "");
}

void EntityWithSkillTooltipUI::SetData(const std::string& name, const std::string& description,
                                       const std::vector<std::string>& skills) {
    SetData(name, description);
    DestroyChildren(container->GetTransform());
    // An empty list hides the whole block, and the loop below then adds nothing.
    powersGO->SetActive(!skills.empty());
    for (const std::string& skill : skills) {
        SceneObject* row = Template::Load("kit/SkillRow")->Instantiate(&container->GetTransform());
        row->Get<SkillItemUI>()->Initialize(skill, true);
    }
}

void WeaponTooltipUI::SetUnknownData(const std::string& title) {
    SetData(title, "");
    // Leaves the title alone to be seen. SetData decides on all three blocks anew, so the same
    // tooltip can show a known weapon later.
    for (SceneObject* one : {statsGO.Get(), propertiesGO.Get(), targetingPrioritiesGO.Get()})
        one->SetActive(false);
}

void WeaponTooltipUI::SetData(const WeaponData& weapon, const BulletEntity* dummyBullet,
                              const std::vector<TargetingPriority>& priorities,
                              const std::vector<LiveStat>& damageDone) {
    SetData(TextOf(weapon.weaponNameLocString), TextOf(weapon.weaponDescriptionLocString));
    std::vector<std::string> properties = PropertyTexts::GetWeaponProperties(weapon, dummyBullet, "  ");
    propertiesGO->SetActive(!properties.empty());
    ShowLines(*propertiesContainer, properties);

    std::vector<std::string> rules;
    // Given priorities replace the weapon's own and aren't merged with them.
    for (TargetingPriority rule : priorities.empty() ? weapon.targetingPriorities : priorities)
        rules.push_back(Texts::Find("UI." + std::string(NameOf(rule))));
    targetingPrioritiesGO->SetActive(!weapon.targetingPriorities.empty());
    ShowLines(*targetingPrioritiesContainer, rules);

    statsGO->SetActive(!damageDone.empty());
    float sum = std::accumulate(damageDone.begin(), damageDone.end(), 0.0f,
                                [](float all, const LiveStat& one) { return all + one.valueThisWave; });
    // The sum is what counts for the short form: 60000 and 50000 give 110000, which passes
    // CountedByK though neither does alone.
    statsValueLabel->SetText(FormatNumber::FormatFloatByK(sum, CountedByK));
}

}  // namespace keepfront
