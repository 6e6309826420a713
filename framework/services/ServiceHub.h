#pragma once

#include "framework/services/IService.h"

#include <typeinfo>

namespace keepfront {

// One service of each class, in the order of their creation.
class ServiceHub {
public:
    // The service is found from the end of its Initialize on.
    template <class T>
    static Routine CreateService(Dependencies dependencies = {}) {
        return CreateService(typeid(T), std::make_shared<T>(), std::move(dependencies));
    }

    // A service that isn't there raises an error.
    template <class T>
    static T& GetService() {
        return static_cast<T&>(*GetService(typeid(T)));
    }
    static const std::shared_ptr<IService>& GetService(const std::type_info& type);
    // Nothing when it isn't there, for those who live before the services, too.
    template <class T>
    static T* FindService() {
        return static_cast<T*>(FindService(typeid(T)));
    }
    static IService* FindService(const std::type_info& type);

    // Disposes all, the last first. Until all are through, they still find each other.
    static void Dispose();

private:
    static Routine CreateService(const std::type_info& type, std::shared_ptr<IService> service,
                                 Dependencies dependencies);
};

}  // namespace keepfront
