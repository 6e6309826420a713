#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// The kinds of bullets one can see. Several weapons may share one.
ENUM(BulletPoolDataId, AssaultTeam301A, AutoPistolSlug, C2Mine, CruiserCanonCharge, DefenderM5Slug,
     DurendalShell, ElectricCharge, EminusM4Slug, F1H10CB01Bullet, HeavyFlamerFlame, HeavyVencedorSlug,
     MaceBlow, ProtectorM2Slug, PulseCharge, RampartMissile, RampartMissileUpgrade3A, RampartMissileUpgrade3B,
     ReaperShell, RetributionMissile, ShotgunAS4Slug, SimpleBullet, SlovekBomb, T8Bomb, VencedorMK2Slug,
     LightMortarB2Bomb, XenoprognosisWawe, XenoprognosisDecelerationField, DurendalBlessedShell,
     SanctionB5Bomb, KladenShell, SanctionB5FlakBomb, PulseMegaCharge, StormRifleSlug, PythonMissile,
     GravityEffect, MediumMortarB3Bomb)

}  // namespace keepfront
