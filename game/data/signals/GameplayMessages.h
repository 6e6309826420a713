#pragma once

// What the parts of a run tell each other. Designers name these values too, so their numbers stay.

#include "engine/core/Enum.h"

namespace keepfront {

// The phases of a run and what happens on the board. Behind a value stands what is sent along.
ENUM(GameplayEvent,
     OnDemand,  // never sent: marks effects that simply hold
     RoundBegin, RoundEnd, WaveBegin, WaveEnd,
     EachSecond,  // never sent
     EachSecondInWavePhase,
     OnBuildingPlace,    // BuildingEntity
     OnCurrencyUpdate,   // never sent
     GameBegin,          // bool: a saved run goes on
     OnCharacterKilled,  // CharacterEntity, bool: at the end of its path
     EachCustomDelay,    // never sent: marks effects that come again after each delay
     HQDataInitialized,
     OnBuildingKilled,      // BuildingEntity
     OnDiscoveringNeutral,  // BuildingEntity
     OnThreatLevelEvaluated, OnReroll, OnBuildingFullyUpgraded,
     OnBuildingRemove,  // BuildingEntity
     OnPathUpdated,
     OnKeyboardCommand,  // string
     OnThreatLevelRevealed, OnRetry, OnZonePlace, PreparationPhaseBegin, ThreatUpdate, ZonePlacement,
     OnZoneRerollCostChange,
     OnDiscoveryChange,             // float: by how much the odds of a neutral building grow
     OnReinforcementOptionsChange,  // int: cards shown
     EnterZonePlacement)            // bool: false on leaving

// What the player's hands do: zones and buildings being placed, the camera, the display.
ENUM(GameplayMobileEvent, InteractedWithSomething, OnZoneStart,
     OnZonePreviewShown,       // Vector3, at times bool: closest tile
     OnZoneCameraMoving,       // bool: false at the end
     OnZoneCanBePlacedChange,  // bool, for buildings also TileBasement
     OnZoneConfirm,
     OnZoneBlueprintShown,  // bool
     OnZoneRotate,
     OnBuildingPlacementCameraLock,  // bool
     OnBuildingDragPlacementChange,  // TileBasement
     CancelBuildingPlacement,
     StartBuildingPlacement,         // bool: by dragging
     ReduceHudOpacity,               // bool
     OnBuildingSelected,             // Vector3, Vector2: offset on the screen
     OnInteractingWithUpgrades,      // bool
     OnZoneCameraZooming,            // bool: false at the end
     CenterCameraOnObject,           // Vector3, float: seconds, at times bool: zoom out
     OnBuildingConfirm,              // Vector3
     OnInteractingWithThreatReport,  // bool: false on closing
     OnRotateCamera,                 // float: degrees
     OnBuildingUpdated,              // BuildingEntity
     OnBuildingPlacementCompleted,   // BuildingEntity
     FreezeCameraControls,           // bool
     OnDoctrineAdded,
     OnBuildingDamageUpdated,  // float: damage done in this game
     OnForfeit, OnPause, OnResume)

// What the tutorial hears. Those named tasks are awaited by whoever sends them.
ENUM(FtueEvent, RoundBeginTask, WaveBeginTask, OnZoneStartTask, OnZonePlace, OnZoneReroll, OnBuildingPlace,
     WaveEndTask, RoundEndTask, GameBeginTask, UpdateRandomSeed, InitGameTask, TitleScreen, OnZoneShown,
     OnZoneRotated, OnBuildingSelected, OnReinforcementShownTask, OnBuildingUpgradePanelDisplayed,
     OnBuildingUpgradeSelected,  // bool: it can be bought
     OnBuildingUpgradeConfirmed, OnZoneExpansionViewDisplayed, OnWaveIndicatorTapped, OnThreatTapped,
     OnGameOverViewDisplayed,  // GameOverViewDataIn
     OnReinforcementConfirmed, OnGameOverViewClosed, OnSendWaveviewDisplayed, OnActiveModsUpdateFinished,
     OnBuildingUpgradeClosed, OnThreatReportViewClosed,
     OnBuildingConfirmationBlockState)  // bool; everybody hears this one

}  // namespace keepfront
