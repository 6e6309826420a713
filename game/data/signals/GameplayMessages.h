#pragma once

// What the parts of a run tell each other. Designers name these values too, so their numbers stay.

#include "engine/core/Enum.h"
#include "engine/core/Math.h"
#include "framework/messaging/Signal.h"

namespace keepfront {

class BuildingEntity;
class CharacterEntity;
class EntityWithUpgrades;
class TileBasement;
struct GameOverViewDataIn;

// The phases of a run and what happens on the board: when each comes.
ENUM(GameplayEvent,
     OnDemand,                      // never sent: marks effects that simply hold
     RoundBegin,                    // a round begins, before its land
     RoundEnd,                      // its reward has been taken
     WaveBegin,                     // the wave has been sent
     WaveEnd,                       // the last foe is gone, and the headquarters stands
     EachSecond,                    // never sent
     EachSecondInWavePhase,         // with each second of a wave
     OnBuildingPlace,               // one has been built, or dropped by a wave
     OnCurrencyUpdate,              // never sent
     GameBegin,                     // a run is set up, before its first round
     OnCharacterKilled,             // a friend or a foe dies
     EachCustomDelay,               // never sent: marks effects that come again after each delay
     HQDataInitialized,             // the headquarters knows its values
     OnBuildingKilled,              // one has lost its health
     OnDiscoveringNeutral,          // new land brings a neutral building
     OnThreatLevelEvaluated,        // it is known which threats are open
     OnReroll,                      // the player has paid for other land
     OnBuildingFullyUpgraded,       // the last upgrade of a building is bought
     OnBuildingRemove,              // one leaves the board
     OnPathUpdated,                 // the ways of the foes have been found anew
     OnKeyboardCommand,             // a key stands for a button of the screen
     OnThreatLevelRevealed,         // the report shows the threats that are open
     OnRetry,                       // the player tries the same again
     OnZonePlace,                   // new land has been laid
     PreparationPhaseBegin,         // the player may build, and send the wave
     ThreatUpdate,                  // once a round, after RoundBegin
     ZonePlacement,                 // this round brings land
     OnZoneRerollCostChange,        // an effect has changed what other land costs
     OnDiscoveryChange,             // the odds of a neutral building grow
     OnReinforcementOptionsChange,  // more or fewer cards are shown after a wave
     EnterZonePlacement)            // land is in hand, or lies

SIGNAL(GameplayEvent::GameBegin, bool isContinued)
SIGNAL(GameplayEvent::OnBuildingPlace, BuildingEntity* building)
SIGNAL(GameplayEvent::OnBuildingKilled, BuildingEntity* building)
SIGNAL(GameplayEvent::OnBuildingRemove, BuildingEntity* building, bool isRunOver)
SIGNAL(GameplayEvent::OnCharacterKilled, CharacterEntity* character, bool isPathDone)
SIGNAL(GameplayEvent::OnDiscoveringNeutral, BuildingEntity* building)
SIGNAL(GameplayEvent::OnDiscoveryChange, float growth)
SIGNAL(GameplayEvent::OnKeyboardCommand, std::string command)
SIGNAL(GameplayEvent::OnReinforcementOptionsChange, int32_t cards)
SIGNAL(GameplayEvent::EnterZonePlacement, bool isInHand)

// What the player's hands do: land and buildings being placed, the camera, the display.
ENUM(GameplayMobileEvent,
     InteractedWithSomething,        // a press, wherever it goes
     OnZoneStart,                    // the player has land in hand again
     OnZonePreviewShown,             // land over a cell, or a building over a tile
     OnZoneCameraMoving,             // the camera goes to a cell, or is there
     OnZoneCanBePlacedChange,        // what is in hand has come to another place, or turned
     OnZoneConfirm,                  // the player lays the land where it is
     OnZoneBlueprintShown,           // something needs the place of the cards, or no longer
     OnZoneRotate,                   // the player turns what he holds
     OnBuildingPlacementCameraLock,  // a building is being dragged, or no longer
     OnBuildingDragPlacementChange,  // it is over another tile
     CancelBuildingPlacement,        // the card goes back into the hand
     StartBuildingPlacement,         // a card has been taken
     ReduceHudOpacity,               // a menu or the reward lies over the HUD, or no longer
     OnBuildingSelected,             // its panel opens; without places: he looks past it
     OnInteractingWithUpgrades,      // the panel opens or closes
     OnZoneCameraZooming,            // it comes nearer or goes back, or is there
     CenterCameraOnObject,           // the player wants to look there
     OnBuildingConfirm,              // the player builds where it is
     OnInteractingWithThreatReport,  // the report opens or closes
     OnRotateCamera,                 // the player turns the view
     OnBuildingUpdated,              // an upgrade is bought
     OnBuildingPlacementCompleted,   // it stands, and the card is paid
     FreezeCameraControls,           // the player moves the view, or may not
     OnDoctrineAdded,                // the player owns one more
     OnBuildingDamageUpdated,        // a building has done damage
     OnForfeit,                      // the player gives the run up
     OnPause,                        // the menu opens
     OnResume)                       // the menu closes

SIGNAL(GameplayMobileEvent::OnZonePreviewShown, Vector3 place, bool isClosest)
SIGNAL(GameplayMobileEvent::OnZoneCameraMoving, bool isMoving)
SIGNAL(GameplayMobileEvent::OnZoneCameraZooming, bool isMoving)
SIGNAL(GameplayMobileEvent::OnZoneCanBePlacedChange, bool canBePlaced, TileBasement* tileOfBuilding)
SIGNAL(GameplayMobileEvent::OnZoneBlueprintShown, bool hidesHand)
SIGNAL(GameplayMobileEvent::StartBuildingPlacement, bool isDragged)
SIGNAL(GameplayMobileEvent::OnBuildingPlacementCameraLock, bool isDragged)
SIGNAL(GameplayMobileEvent::OnBuildingDragPlacementChange, TileBasement* tile)
SIGNAL(GameplayMobileEvent::OnBuildingConfirm, Vector3 place)
SIGNAL(GameplayMobileEvent::OnBuildingPlacementCompleted, BuildingEntity* building)
SIGNAL(GameplayMobileEvent::OnBuildingSelected, std::vector<Vector3> toSee, float leftOfPanel)
SIGNAL(GameplayMobileEvent::OnBuildingUpdated, EntityWithUpgrades* building)
SIGNAL(GameplayMobileEvent::OnBuildingDamageUpdated, float damageInThisRun)
SIGNAL(GameplayMobileEvent::OnInteractingWithUpgrades, bool isOpen)
SIGNAL(GameplayMobileEvent::OnInteractingWithThreatReport, bool isOpen)
SIGNAL(GameplayMobileEvent::ReduceHudOpacity, bool isReduced)
SIGNAL(GameplayMobileEvent::CenterCameraOnObject, Vector3 place, float seconds, bool showsBoard)
SIGNAL(GameplayMobileEvent::OnRotateCamera, float degrees)
SIGNAL(GameplayMobileEvent::FreezeCameraControls, bool isFrozen)

// What the tutorial hears. Those named tasks are awaited by whoever sends them.
ENUM(FtueEvent, RoundBeginTask, WaveBeginTask, OnZoneStartTask, OnZonePlace, OnZoneReroll, OnBuildingPlace,
     WaveEndTask, RoundEndTask, GameBeginTask, UpdateRandomSeed, InitGameTask, TitleScreen, OnZoneShown,
     OnZoneRotated, OnBuildingSelected, OnReinforcementShownTask, OnBuildingUpgradePanelDisplayed,
     OnBuildingUpgradeSelected, OnBuildingUpgradeConfirmed, OnZoneExpansionViewDisplayed,
     OnWaveIndicatorTapped, OnThreatTapped, OnGameOverViewDisplayed, OnReinforcementConfirmed,
     OnGameOverViewClosed, OnSendWaveviewDisplayed, OnActiveModsUpdateFinished, OnBuildingUpgradeClosed,
     OnThreatReportViewClosed,
     OnBuildingConfirmationBlockState)  // everybody hears this one

SIGNAL(FtueEvent::OnBuildingUpgradeSelected, bool canBeBought)
SIGNAL(FtueEvent::OnGameOverViewDisplayed, GameOverViewDataIn view)
SIGNAL(FtueEvent::OnBuildingConfirmationBlockState, bool isBlocked)

}  // namespace keepfront
