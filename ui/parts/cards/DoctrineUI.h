#pragma once

#include "engine/ui/Plate.h"
#include "ui/parts/cards/EntityCard.h"

namespace keepfront {

class Skill;
class SkillData;

// The doctrines that the player owns, in the order in which he reads them: those of towers by their tower,
// the others as they came. A higher level takes the place of the lower ones.
struct DoctrineList {
    std::vector<const SkillData*> ofTowers, others;
    explicit DoctrineList(const std::vector<std::shared_ptr<Skill>>& owned);
};

// A doctrine as its medal: one for each level.
class DoctrineUI : public EntityCard {
public:
    std::vector<Ref<Plate>> medals;  // with a picture each
    Ref<Label> codeField;
    Ref<Picture> building;         // whose doctrine it is
    Ref<Picture> selectionOuline;  // round the icon, of a doctrine that has one
    FIELDS_OF(EntityCard, medals, codeField, building, selectionOuline)

    const std::string& Key() const { return key; }
    const keepfront::SkillData* SkillData() const { return data; }

    void Initialize(const keepfront::SkillData& skill, int32_t level, const std::string& key,
                    ProgressionState state);
    void Initialize(const keepfront::SkillData& owned);
    void SetInactive();  // its effects are over

private:
    std::string key;
    const keepfront::SkillData* data = nullptr;

    void SetMedalColor(const Color& color);
};

}  // namespace keepfront
