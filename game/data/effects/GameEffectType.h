#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// What an effect changes or does.
ENUM(GameEffectType, Armor, BulletSpeed, BulletPiercing, Damage, DamageDuration, ReplaceTargetingPriorities,
     AirModifier, HpBonus, HpRepair, MagazineSize, RateOfFire, ReloadTime, AreaOfEffectSize,
     EveryBundleCardCountBonus, ReinforcementCardCountBonus, BlueprintCost, SupplyProduction,
     ReconnaissanceProduction, AntiAirModifier, AntiShieldModifier, ReplaceWeapon, EnableWeapon,
     MinDistanceRange, MaxDistanceRange, SpawnCharacters, GrenadierProduction, UpgradeCost,
     ReinforcementBlueprintItemBonus, CompanyStandardProduction, CompanyBuglerProduction, ChaplainProduction,
     FieldMedicProduction, CompanyLieutenantProduction, QuarterMasterProduction, CommissarAnysiaProduction,
     SupplyGain, ReconnaissanceGain, TechProduction, TechGain, ExternalGameEffect, NeutralIncrementOdds,
     AreaOfEffectMaxTarget, MaxExitPoint, GainBlueprint, PinnedTrigger, ShieldModifier, Reborn, SpecialReward,
     Camouflage, Detection, BundleSupplyGainModifier, BundleReconnaissanceGainModifier,
     BlueprintWeightGainTier1, BlueprintWeightGainTier2, BlueprintWeightGainTier3, DoctrineWeightGainTier1,
     DoctrineWeightGainTier2, DoctrineWeightGainTier3, Destroy, SellPriceModifier,
     RoundsBeforeNewThreatWarning, ReplaceType, AntiAir, ArmorBreak, TriggerNestZonePlacement, ShieldBonus,
     ReinforcementItemRarityWeight, TbDoctrineWeightMultiplier, CharacterSpeed, ZoneRerollCost,
     PinnedSpeedModifier, HpNonLethalDamage, SetBuildingInteractable, ReinforcementItemPerCardModifier,
     SetUpgradesVisibility, SetUpgradesInteractable, SetBlueprintsInHandVisibility, SetForcedDoctrines)

}  // namespace keepfront
