/*
 * Keeps the services by class, in the order in which they became ready. A service enters the map
 * after its Initialize has ended, so what is found there is set up, and Dispose goes backwards so
 * that a service ends before those it was built on.
 */
#include "framework/services/ServiceHub.h"

#include "engine/core/Ordered.h"
#include "engine/core/ProcessState.h"
#include "engine/core/TypeName.h"

namespace keepfront {

static ProcessState<OrderedMap<const std::type_info*, std::shared_ptr<IService>>> services;

Routine ServiceHub::CreateService(const std::type_info& type, std::shared_ptr<IService> service,
                                  Dependencies dependencies) {
    RoutineHandle initializing = Routines::Start(service->Initialize(dependencies));
    co_await initializing;
    if (!services->Add(&type, service))
        throw std::invalid_argument("There are two services of Type " + FullTypeName(type) + ".");
}

const std::shared_ptr<IService>& ServiceHub::GetService(const std::type_info& type) {
    if (auto* found = services->Find(&type)) return *found;
    throw std::logic_error("Cannot find service of Type " + FullTypeName(type) + ".");
}

IService* ServiceHub::FindService(const std::type_info& type) {
    auto* found = services->Find(&type);
    return found ? found->get() : nullptr;
}

void ServiceHub::Dispose() {
    // Disposing and erasing are separate passes, so a service can still look up another while it
    // is disposed. Erasing drops the hub's share alone: an object lives on while somebody else
    // holds a shared_ptr to it.
    for (auto service = services->end(); service != services->begin();) (--service)->second->Dispose();
    while (!services->empty()) services->erase(std::prev(services->end()));
}

}  // namespace keepfront
