/*
 * Lists how each of the game's services is created, and hands them out by reference. InOrder gives
 * the initializer a table of creating functions, and their order decides what a service can reach
 * while it is being made. After that each accessor asks ServiceHub by type on every call and keeps
 * nothing itself. The services' own headers are included here, so that those who include
 * Services.h don't depend on all of them.
 */
#include "game/Services.h"

#include "device/analytics/AttributionHandlerService.h"
#include "device/notifications/NotificationService.h"
#include "device/rating/RateThisAppService.h"
#include "game/flow/EnemySwarmService.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/WaveScoreService.h"
#include "game/meta/ExtendedLogSaveDataService.h"
#include "game/meta/HighscoreService.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SettingsDataService.h"
#include "game/meta/achievements/AchievementsService.h"
#include "game/meta/unlockables/UnlockablesService.h"
#include "game/rewards/BlueprintsService.h"
#include "game/rewards/SkillService.h"
#include "game/rewards/SpecialRewardService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "ui/toolkit/lessons/PointOfInterestService.h"
#include "ui/toolkit/views/ViewManagerEventService.h"

namespace keepfront {

// The entries are functions, not objects: building the table creates no service. A new service
// belongs below all those it uses while it is being made. ViewManagerEventService is the only one
// here without an accessor in this class.
ServicesInitializer::Table Services::InOrder() {
    return {
        ServicesInitializer::CreateService<keepfront::RandomService>,
        ServicesInitializer::CreateService<ViewManagerEventService>,
        ServicesInitializer::CreateService<keepfront::GamePlayContextService>,
        ServicesInitializer::CreateService<keepfront::EnemySwarmService>,
        ServicesInitializer::CreateService<keepfront::CurrenciesService>,
        ServicesInitializer::CreateService<keepfront::GameRoundService>,
        ServicesInitializer::CreateService<keepfront::GameEffectsService>,
        ServicesInitializer::CreateService<keepfront::BlueprintsService>,
        ServicesInitializer::CreateService<keepfront::SkillService>,
        ServicesInitializer::CreateService<keepfront::SpecialRewardService>,
        ServicesInitializer::CreateService<keepfront::UnlockablesService>,
        ServicesInitializer::CreateService<keepfront::ProgressDataService>,
        ServicesInitializer::CreateService<keepfront::SettingsDataService>,
        ServicesInitializer::CreateService<keepfront::ExtendedLogSaveDataService>,
        ServicesInitializer::CreateService<keepfront::NotificationService>,
        ServicesInitializer::CreateService<keepfront::PointOfInterestService>,
        ServicesInitializer::CreateService<keepfront::AttributionHandlerService>,
        ServicesInitializer::CreateService<keepfront::WaveScoreService>,
        ServicesInitializer::CreateService<keepfront::HighscoreService>,
        ServicesInitializer::CreateService<keepfront::AchievementsService, TelemetryFeeder>,
        ServicesInitializer::CreateService<keepfront::RateThisAppService, RateAppHandler>,
    };
}

// Inside the class the plain name means this method, so the type needs its namespace in front. The
// return type stands before the class name and does without.
RandomService& Services::RandomService() { return ServiceHub::GetService<keepfront::RandomService>(); }
GamePlayContextService& Services::GamePlayContextService() {
    return ServiceHub::GetService<keepfront::GamePlayContextService>();
}
// Made before the currencies and the game round, so it can reach neither during its own creation.
EnemySwarmService& Services::EnemySwarmService() {
    return ServiceHub::GetService<keepfront::EnemySwarmService>();
}
CurrenciesService& Services::CurrenciesService() {
    return ServiceHub::GetService<keepfront::CurrenciesService>();
}
// Made after the random numbers, the context, the swarm and the currencies, so all four are within
// its reach from the start.
GameRoundService& Services::GameRoundService() {
    return ServiceHub::GetService<keepfront::GameRoundService>();
}
GameEffectsService& Services::GameEffectsService() {
    return ServiceHub::GetService<keepfront::GameEffectsService>();
}
// The first of the reward services to be made; the skills and special rewards follow and can build
// on it.
BlueprintsService& Services::BlueprintsService() {
    return ServiceHub::GetService<keepfront::BlueprintsService>();
}
SkillService& Services::SkillService() { return ServiceHub::GetService<keepfront::SkillService>(); }
SpecialRewardService& Services::SpecialRewardService() {
    return ServiceHub::GetService<keepfront::SpecialRewardService>();
}
// Made after the blueprints, skills, special rewards and unlockables. Those four can't ask for
// progress while they are being made, only later.
ProgressDataService& Services::ProgressDataService() {
    return ServiceHub::GetService<keepfront::ProgressDataService>();
}
// Follows the progress data directly, so the services above it in the table can't read settings
// during their creation.
SettingsDataService& Services::SettingsDataService() {
    return ServiceHub::GetService<keepfront::SettingsDataService>();
}
ExtendedLogSaveDataService& Services::ExtendedLogSaveDataService() {
    return ServiceHub::GetService<keepfront::ExtendedLogSaveDataService>();
}
// Settings and progress are there before it and can be read from its creation on.
NotificationService& Services::NotificationService() {
    return ServiceHub::GetService<keepfront::NotificationService>();
}
PointOfInterestService& Services::PointOfInterestService() {
    return ServiceHub::GetService<keepfront::PointOfInterestService>();
}

// Stands just above the highscores in the table: they can reach it while being made, but not the
// other way round.
WaveScoreService& Services::WaveScoreService() {
    return ServiceHub::GetService<keepfront::WaveScoreService>();
}
HighscoreService& Services::HighscoreService() {
    return ServiceHub::GetService<keepfront::HighscoreService>();
}

// Made much earlier than its place here suggests, before the progress data. Only the table sets
// the order; that of the accessors has no effect.
UnlockablesService& Services::UnlockablesService() {
    return ServiceHub::GetService<keepfront::UnlockablesService>();
}
// Last but one in the table, so only RateThisAppService is out of its reach during creation.
AchievementsService& Services::AchievementsService() {
    return ServiceHub::GetService<keepfront::AchievementsService>();
}
// Made last: it can reach all the others at once, while none of them may ask for it before the
// table is worked off.
RateThisAppService& Services::RateThisAppService() {
    return ServiceHub::GetService<keepfront::RateThisAppService>();
}
// Made before the scores, the achievements and the rating, so it must leave those until later.
AttributionHandlerService& Services::AttributionHandlerService() {
    return ServiceHub::GetService<keepfront::AttributionHandlerService>();
}

}  // namespace keepfront
