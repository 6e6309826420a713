/*
 * Gives the whole game one typed way to its services, and the initializer the order to create them
 * in. A service must have been created through the table before its accessor is called. A new one
 * needs a declaration, an accessor and an entry in InOrder.
 */
#pragma once

#include "framework/services/ServicesInitializer.h"

namespace keepfront {

// Declarations are enough, because the accessors only return references. A service's source can
// therefore include this header without pulling in the others; who calls a method on a service
// includes that service's own header too.
class AchievementsService;
class AssetAddressService;
class AttributionHandlerService;
class BlueprintsService;
class CurrenciesService;
class EnemySwarmService;
class ExtendedLogSaveDataService;
class GameEffectsService;
class GamePlayContextService;
class GameRoundService;
class HighscoreService;
class NotificationService;
class PointOfInterestService;
class ProgressDataService;
class RandomService;
class RateThisAppService;
class SettingsDataService;
class SkillService;
class SpecialRewardService;
class UnlockablesService;
class WaveScoreService;

// The way to each of the game's services. One that isn't there yet raises an error.
class Services {
public:
    // All services in the order of their creation: each can reach those above it.
    static ServicesInitializer::Table InOrder();

    // Each method bears the name of its type and hides it within the class, hence the namespace
    // before the return types.
    static keepfront::RandomService& RandomService();
    static keepfront::GamePlayContextService& GamePlayContextService();
    static keepfront::EnemySwarmService& EnemySwarmService();
    static keepfront::CurrenciesService& CurrenciesService();
    static keepfront::GameRoundService& GameRoundService();
    static keepfront::GameEffectsService& GameEffectsService();
    static keepfront::BlueprintsService& BlueprintsService();
    static keepfront::SkillService& SkillService();
    static keepfront::SpecialRewardService& SpecialRewardService();
    static keepfront::ProgressDataService& ProgressDataService();
    static keepfront::SettingsDataService& SettingsDataService();
    static keepfront::ExtendedLogSaveDataService& ExtendedLogSaveDataService();
    static keepfront::NotificationService& NotificationService();
    static keepfront::PointOfInterestService& PointOfInterestService();
    static keepfront::WaveScoreService& WaveScoreService();
    static keepfront::HighscoreService& HighscoreService();
    // Grouped apart from the order of creation: in the table this one comes before the progress
    // data.
    static keepfront::UnlockablesService& UnlockablesService();
    static keepfront::AchievementsService& AchievementsService();
    static keepfront::RateThisAppService& RateThisAppService();
    static keepfront::AttributionHandlerService& AttributionHandlerService();
    // The game makes none.
    static keepfront::AssetAddressService& AssetAddressService();
};

}  // namespace keepfront
