#include "game/Services.h"

#include "game/meta/ProgressDataService.h"
#include "game/rules/CurrenciesService.h"
#include "game/rules/GameEffectsService.h"
#include "game/rules/RandomService.h"

namespace keepfront {

ServicesInitializer::Table Services::InOrder() {
    return {
        ServicesInitializer::CreateService<keepfront::CurrenciesService>,
        ServicesInitializer::CreateService<keepfront::GameEffectsService>,
        ServicesInitializer::CreateService<keepfront::ProgressDataService>,
    };
}

RandomService& Services::RandomService() { return ServiceHub::GetService<keepfront::RandomService>(); }
CurrenciesService& Services::CurrenciesService() {
    return ServiceHub::GetService<keepfront::CurrenciesService>();
}
GameEffectsService& Services::GameEffectsService() {
    return ServiceHub::GetService<keepfront::GameEffectsService>();
}
ProgressDataService& Services::ProgressDataService() {
    return ServiceHub::GetService<keepfront::ProgressDataService>();
}

}  // namespace keepfront
