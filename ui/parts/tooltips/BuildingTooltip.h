#pragma once

#include "ui/parts/tooltips/TooltipData.h"

namespace keepfront {

class BuildingData;
class SkillData;

// What there is to know of a building before one has it.
TooltipData TooltipOf(const BuildingData& building);

// The building that a skill gives, or else changes. Nothing when it is about something else.
const BuildingData* BuildingOf(const SkillData& skill);

}  // namespace keepfront
