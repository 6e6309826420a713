#pragma once

#include "engine/core/Enum.h"

namespace keepfront {

// The sounds that the program's own code names. A sound's event is called like its value; content may name
// others.
ENUM(AudioID, None, AerialBombardmentSound1, Bombardier_Jet_SFX, C2MineLauncherSound1, DefenderM5Sound1,
     Destroyed_Barricade, DurendalCannonShotSound1, ElectricArcSound1, ElectricFenceZapSound1, EminusM4Sound1,
     EnemyDeath1, EnemyDeath2, EnemyDeath3, EnemyDeath4, EnemyDeath5, F2H10CB01_Dome_Sound, Fe01_death_SFX,
     FragLauncherSound1, FW02_death_SFX, GameStart1, HeavyMortarImpactSound1, HeavyMortarSound1,
     HeavyVancedorSound1, HeavyVancedorSound2, HowitzerCannonImpactSound1, HowitzerCannonShotSound1,
     HQ02_OrbitalCanon, HQDamagedSound1, IntroVideoSound, KladenCannonShotSound1, MachineGunTestSound,
     MultiPulseSound1, Music_Menu, Music_Track01, Music_Track02, Music_Track03, Music_Track04, Music_Track05,
     Music_Track06, Music_Track07, Music_Track08, Music_Track09, Music_Track10, Music_Track11, Music_Track12,
     Music_Track13, Music_Track14, Music_Track15, Music_Track16, Music_Track17, Music_Track18, Music_Track19,
     Music_Track20, Music_Track21, Music_Track22, Music_Track23, Music_Track24, Music_Track25, Music_Track26,
     Music_Track27, Music_Track28, Music_Track29, Music_Track30, Music_Track31, Music_Track32, Music_Track33,
     Music_Track34, Music_Track35, NB04_Gravity_Sound, NeutralBuildingActivationSound1, OmegaEmitterSound1,
     PlaceTower, PulseCannonHitSound1, PulseCannonSound1, RampartMissileSound1,
     RetributionLauncherImpactSound1, RetributionLauncherSound1, SalamanderFlamethrowerSound1,
     SanctionCannonImpactSound1, SanctionCannonShotSound1, SmallMortarImpactSound1, SmallMortarSound1,
     TankDeath, Torrest_death_SFX, TurretContinuousSound1, TurretSingleShotSound1, UI_Back,
     UI_BlueprintCancel, UI_Click1, UI_Click2, UI_Defeat, UI_FeatureUnlock, UI_Hover1, UI_Reinforcement1,
     UI_RerollZoneClick, UI_RotateBuilding, UI_RotateZone, UI_SelectCard, UI_SelectTower, UI_ToggleSound1,
     UI_Victory, UI_Victory2, UI_ZoneClickSound, UI_ZoneClickSound2, UIPointsWin, UIThreatIncomingSound1,
     UIThreatLevelWarning1, WarwolfCannonImpactSound1, WarwolfCannonShotSound1, WaveStartSirenSound1,
     XenoPrognosisSound1)

// What is loaded and unloaded together.
ENUM(AudioContextID, Default, F1, F2, F3)

ENUM(AudioLoadingType, Resources, Bundle)

// What happens when a sound is wanted that plays already.
ENUM(MultiSoundBehaviourType, CancelPrevious, IgnoreNew, Overlap)

}  // namespace keepfront
