#include "game/Services.h"

#include "game/flow/EnemySwarmService.h"
#include "game/flow/GamePlayContextService.h"
#include "game/flow/GameRoundService.h"
#include "game/flow/WaveScoreService.h"
#include "game/meta/HighscoreService.h"
#include "game/meta/ProgressDataService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"
#include "ui/toolkit/views/ViewManagerEventService.h"

namespace keepfront {

ServicesInitializer::Table Services::InOrder() {
    return {
        ServicesInitializer::CreateService<keepfront::RandomService>,
        ServicesInitializer::CreateService<ViewManagerEventService>,
        ServicesInitializer::CreateService<keepfront::GamePlayContextService>,
        ServicesInitializer::CreateService<keepfront::EnemySwarmService>,
        ServicesInitializer::CreateService<keepfront::CurrenciesService>,
        ServicesInitializer::CreateService<keepfront::GameRoundService>,
        ServicesInitializer::CreateService<keepfront::GameEffectsService>,
        ServicesInitializer::CreateService<keepfront::ProgressDataService>,
        ServicesInitializer::CreateService<keepfront::WaveScoreService>,
        ServicesInitializer::CreateService<keepfront::HighscoreService>,
    };
}

RandomService& Services::RandomService() { return ServiceHub::GetService<keepfront::RandomService>(); }
GamePlayContextService& Services::GamePlayContextService() {
    return ServiceHub::GetService<keepfront::GamePlayContextService>();
}
EnemySwarmService& Services::EnemySwarmService() {
    return ServiceHub::GetService<keepfront::EnemySwarmService>();
}
CurrenciesService& Services::CurrenciesService() {
    return ServiceHub::GetService<keepfront::CurrenciesService>();
}
GameRoundService& Services::GameRoundService() {
    return ServiceHub::GetService<keepfront::GameRoundService>();
}
GameEffectsService& Services::GameEffectsService() {
    return ServiceHub::GetService<keepfront::GameEffectsService>();
}
ProgressDataService& Services::ProgressDataService() {
    return ServiceHub::GetService<keepfront::ProgressDataService>();
}

WaveScoreService& Services::WaveScoreService() {
    return ServiceHub::GetService<keepfront::WaveScoreService>();
}
HighscoreService& Services::HighscoreService() {
    return ServiceHub::GetService<keepfront::HighscoreService>();
}

}  // namespace keepfront
