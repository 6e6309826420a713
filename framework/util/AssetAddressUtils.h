#pragma once

#include "engine/core/Asset.h"
#include "framework/util/ActionExtensions.h"

#include <functional>

namespace keepfront {

// Loads assets by address, and remembers for whom: one call releases all that a caller has loaded.
class AssetAddressUtils {
public:
    // Answers with nothing when there is no such asset, and not at all when the caller is gone by then. The
    // answer may come inside the call or later, yet not before `minimumLoadingTime` seconds of game time.
    template <class T>
    static void Load(Object* caller, const std::string& address, std::function<void(T*)> callback,
                     float minimumLoadingTime = 0) {
        if (address.empty()) return ReportEmptyAddress(typeid(T), *caller);
        Answer answer = [callback = std::move(callback)](Asset* asset) {
            SafeInvoke(callback, static_cast<T*>(asset));
        };
        Assets::Open<T>(address, WhenOpen(caller, std::move(answer), minimumLoadingTime));
    }

    static void Release(Object* caller);

private:
    using Answer = std::function<void(Asset*)>;
    static void ReportEmptyAddress(const std::type_info& type, const Object& caller);
    static std::function<void(AssetHandle)> WhenOpen(Object* caller, Answer answer, float minimumLoadingTime);
};

}  // namespace keepfront
