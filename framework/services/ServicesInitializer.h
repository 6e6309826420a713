#pragma once

#include "engine/core/Enum.h"
#include "framework/services/ComponentInitialization.h"
#include "framework/services/ServiceHub.h"

namespace keepfront {

ENUM(ServicesEvent, OnAllServicesInitialized)

// The unit of the start-up that makes the game's services, each ready before the next is made, and then tells
// everybody.
class ServicesInitializer : public ComponentInitialization {
public:
    // A line of the game's table of services: the service's class, and what it asks for.
    //     ServicesInitializer::CreateService<AchievementsService, TelemetryFeeder>
    template <class T, class... Needed>
    static Routine CreateService() {
        Dependencies dependencies{Resolve<Needed>()...};
        Routine creating = ServiceHub::CreateService<T>(std::move(dependencies));
        co_await creating;
    }
    using Table = std::vector<Routine (*)()>;

    explicit ServicesInitializer(Table services) : services(std::move(services)) {}

private:
    Table services;

    template <class T>
    static std::shared_ptr<IDependency> Resolve() {
        if constexpr (std::is_base_of_v<IService, T>) {
            return ServiceHub::GetService(typeid(T));
        } else {
            return std::make_shared<T>();
        }
    }

    Routine RunInitializationSteps() override;
    static Routine SendAllServicesInitialized();
    bool MustReset() const override { return false; }
    void RunReset() override {}
};

}  // namespace keepfront
