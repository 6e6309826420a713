/*
 * Declares tooltips that take game data, or plain texts and skills, and spread it over labels and
 * containers set up as fields. All build on SimpleTooltipUI, which holds the title and
 * description. Where a class has a SetData of its own, a using declaration keeps the simple one
 * visible; otherwise the new overload would hide it from the calls inside.
 */
#pragma once

#include "game/data/zones/ZonePathType.h"
#include "game/saved/LiveStats.h"
#include "ui/parts/tooltips/SimpleTooltipUI.h"

namespace keepfront {

// Declaring these is enough here, since they appear only as references and pointers.
class BulletEntity;
class CharacterData;
class RunData;
class WeaponData;
// A scoped enum has int beneath it unless told otherwise, so this declaration already makes it a
// complete type for the vectors below.
enum class TargetingPriority;

// Tooltips beside a button that know what they explain.

class BuildingTooltipUI : public SimpleTooltipUI {
public:
    // Switched as a whole, so the label for the value should lie inside it.
    Ref<SceneObject> statsGO;
    Ref<Label> statsValueLabel;
    FIELDS_OF(SimpleTooltipUI, statsGO, statsValueLabel)

    void SetTotalDamageThisGame(float value);  // below 0: not known
};

// Shows who a character is, its damage in this wave, its properties and its weapons; the last
// three can each be left out.
class CharacterTooltipUI : public SimpleTooltipUI {
public:
    Ref<SceneObject> statsGO;
    Ref<Label> statsValueLabel;
    // The parents are what gets hidden, so a shared one would take both lists away together.
    Ref<RectTransform> propertyContainer, weaponContainer;  // each in a block of its own
    FIELDS_OF(SimpleTooltipUI, statsGO, statsValueLabel, propertyContainer, weaponContainer)

    using SimpleTooltipUI::SetData;
    // Without a character, nobody has met it yet.
    void SetData(const CharacterData* character, const LiveStat* damage, bool hideProperties,
                 bool showWeapons);
};

class DifficultyTooltipUI : public SimpleTooltipUI {
public:
    Ref<Label> startSupplyValue, startReconnaissanceValue, startTechValue, waveCountValue, pathCountValue;
    FIELDS_OF(SimpleTooltipUI, startSupplyValue, startReconnaissanceValue, startTechValue, waveCountValue,
              pathCountValue)

    using SimpleTooltipUI::SetData;
    // Gives no description: the title comes from the run, and the rest goes into the value labels.
    void SetData(const RunData& run, ZonePathType paths);
};

class EntityWithSkillTooltipUI : public SimpleTooltipUI {
public:
    // Hidden when there are no skills.
    Ref<SceneObject> powersGO;
    Ref<RectTransform> container;
    FIELDS_OF(SimpleTooltipUI, powersGO, container)

    using SimpleTooltipUI::SetData;
    void SetData(const std::string& name, const std::string& description,
                 const std::vector<std::string>& skills);
};

class WeaponTooltipUI : public SimpleTooltipUI {
public:
    // Three blocks that are shown or hidden apart from each other, each by whether its own list
    // has entries.
    Ref<SceneObject> statsGO, propertiesGO, targetingPrioritiesGO;
    Ref<Label> statsValueLabel;
    Ref<RectTransform> propertiesContainer, targetingPrioritiesContainer;
    FIELDS_OF(SimpleTooltipUI, statsGO, propertiesGO, targetingPrioritiesGO, statsValueLabel,
              propertiesContainer, targetingPrioritiesContainer)

    using SimpleTooltipUI::SetData;
    // For a weapon that isn't to be told about: the title stays, the description is empty and the
    // three blocks are hidden.
    void SetUnknownData(const std::string& title);
    // `dummyBullet` knows what effects have added; `priorities` are the weapon's own if there are none.
    void SetData(const WeaponData& weapon, const BulletEntity* dummyBullet,
                 const std::vector<TargetingPriority>& priorities, const std::vector<LiveStat>& damageDone);
};

}  // namespace keepfront
