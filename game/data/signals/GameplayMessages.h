#pragma once

// What the parts of a run tell each other. Designers name these values too, so their numbers stay.

#include "engine/core/Enum.h"

namespace keepfront {

// The phases of a run and what happens on the board: when each comes, and what is sent along.
ENUM(GameplayEvent,
     OnDemand,                 // never sent: marks effects that simply hold
     RoundBegin,               // a round begins, before its land
     RoundEnd,                 // its reward has been taken
     WaveBegin,                // the wave has been sent
     WaveEnd,                  // the last foe is gone, and the headquarters stands
     EachSecond,               // never sent
     EachSecondInWavePhase,    // with each second of a wave
     OnBuildingPlace,          // one has been built, or dropped by a wave; BuildingEntity
     OnCurrencyUpdate,         // never sent
     GameBegin,                // a run is set up, before its first round; bool: a saved one goes on
     OnCharacterKilled,        // a friend or a foe dies; CharacterEntity, bool: at the end of its path
     EachCustomDelay,          // never sent: marks effects that come again after each delay
     HQDataInitialized,        // the headquarters knows its values
     OnBuildingKilled,         // one has lost its health; BuildingEntity
     OnDiscoveringNeutral,     // new land brings a neutral building; BuildingEntity
     OnThreatLevelEvaluated,   // it is known which threats are open
     OnReroll,                 // the player has paid for other land
     OnBuildingFullyUpgraded,  // the last upgrade of a building is bought
     OnBuildingRemove,         // one leaves the board; BuildingEntity, bool: only because the run is over
     OnPathUpdated,            // the ways of the foes have been found anew
     OnKeyboardCommand,        // a key stands for a button of the screen; string
     OnThreatLevelRevealed,    // the report shows the threats that are open
     OnRetry,                  // the player tries the same again
     OnZonePlace,              // new land has been laid
     PreparationPhaseBegin,    // the player may build, and send the wave
     ThreatUpdate,             // once a round, after RoundBegin
     ZonePlacement,            // this round brings land
     OnZoneRerollCostChange,   // an effect has changed what other land costs
     OnDiscoveryChange,        // float: by how much the odds of a neutral building grow
     OnReinforcementOptionsChange,  // int: how many cards are shown after a wave
     EnterZonePlacement)            // bool: false when the land lies

// What the player's hands do: land and buildings being placed, the camera, the display.
ENUM(GameplayMobileEvent,
     InteractedWithSomething,  // a press, wherever it goes
     OnZoneStart,              // the player has land in hand again
     OnZonePreviewShown,       // over a cell, or a building over a tile; Vector3, at times bool: closest
     OnZoneCameraMoving,       // the camera goes to a cell; bool: false at the end
     OnZoneCanBePlacedChange,  // bool, for buildings also TileBasement
     OnZoneConfirm,            // the player lays the land where it is
     OnZoneBlueprintShown,     // bool: whether the hand of cards is up
     OnZoneRotate,             // the player turns what he holds
     OnBuildingPlacementCameraLock,  // a building is being dragged; bool
     OnBuildingDragPlacementChange,  // it is over another tile; TileBasement
     CancelBuildingPlacement,        // the card goes back into the hand
     StartBuildingPlacement,         // a card has been taken; bool: by dragging
     ReduceHudOpacity,               // a menu or the reward lies over the HUD; bool
     OnBuildingSelected,             // its panel opens; Vector3, Vector2: offset on the screen
     OnInteractingWithUpgrades,      // bool: false when the panel closes
     OnZoneCameraZooming,            // bool: false at the end
     CenterCameraOnObject,           // Vector3, float: seconds, at times bool: zoom out
     OnBuildingConfirm,              // the player builds where it is; Vector3
     OnInteractingWithThreatReport,  // bool: false on closing
     OnRotateCamera,                 // float: degrees
     OnBuildingUpdated,              // an upgrade is bought; BuildingEntity
     OnBuildingPlacementCompleted,   // it stands, and the card is paid; BuildingEntity
     FreezeCameraControls,           // bool
     OnDoctrineAdded,                // the player owns one more
     OnBuildingDamageUpdated,        // float: what one building has done in this run
     OnForfeit,                      // the player gives the run up
     OnPause,                        // the menu opens
     OnResume)                       // the menu closes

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
