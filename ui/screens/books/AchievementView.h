#pragma once

#include "engine/scene/Template.h"
#include "game/data/player/AchievementData.h"
#include "ui/toolkit/views/BasicWindow.h"

namespace keepfront {

class GroupUI;

// Where the achievements of a category are listed.
struct CategoryAssignments {
    AchievementCategory category = AchievementCategory::Commander;
    Ref<RectTransform> content;
    Ref<GroupUI> groupUI;
    FIELDS(category, content, groupUI)
};

// All achievements that the player may know of, and how many he has.
class AchievementView : public BasicWindow {
public:
    Ref<Template> panelPrefab;
    Ref<Label> pourcentageComplete;
    Ref<RectTransform> fill;
    std::vector<CategoryAssignments> categoryAssignments;
    FIELDS_OF(BasicWindow, panelPrefab, pourcentageComplete, fill, categoryAssignments)

protected:
    void OnWake() override;
};

}  // namespace keepfront
