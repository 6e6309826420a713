#include "game/Services.h"

#include "game/meta/ProgressDataService.h"

namespace keepfront {

ServicesInitializer::Table Services::InOrder() {
    return {ServicesInitializer::CreateService<keepfront::ProgressDataService>};
}

ProgressDataService& Services::ProgressDataService() {
    return ServiceHub::GetService<keepfront::ProgressDataService>();
}

}  // namespace keepfront
