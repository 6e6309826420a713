#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// What a run counts: money, allies who wait to march out, and the weights of what is offered.
ENUM(CurrencyType, Reconnaissance, Supply, Energy, Grenadier, CompanyStandard, CompanyBugler, Chaplain,
     FieldMedic, CompanyLieutenant, QuarterMaster, CommissarAnysia, Tech, SupplyMultiplier, ReconMultiplier,
     BlueprintBonusWeightTier1, BlueprintBonusWeightTier2, BlueprintBonusWeightTier3,
     DoctrineBonusWeightTier1, DoctrineBonusWeightTier2, DoctrineBonusWeightTier3)

}  // namespace keepfront
