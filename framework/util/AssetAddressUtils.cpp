/*
 * Stands between the asset loader and the callers of Load: WhenOpen wraps the answer, Pass delays
 * it and checks that the caller still lives, and the handle goes into a map by the caller's id.
 * Release later gives back all handles found under that id.
 */
#include "framework/util/AssetAddressUtils.h"

#include "engine/core/ProcessState.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"
#include "framework/logging/LoggingExtensions.h"

namespace keepfront {

static ProcessState<std::unordered_map<int32_t, std::vector<AssetHandle>>> handles;  // by the caller's id

void AssetAddressUtils::ReportEmptyAddress(const std::type_info& type, const Object& caller) {
    LogError(AssetAddressUtils(), "Trying to load a {} for {} but path is null or empty", TypeName(type),
             caller.ClassName());
}

// The parameters are taken by value because the routine may outlive the call that started it. A
// failed load has no asset and is answered without the wait.
static Routine Pass(AssetHandle handle, Ref<Object> caller, std::function<void(Asset*)> answer,
                    double earliest) {
    while (handle.asset && Time::Now() < earliest) co_await NextFrame();
    // Nobody is left who could release the handle later, so it goes back here.
    if (!caller) {
        Assets::Release(handle);
        co_return;
    }
    // Recorded before the answer, so that a Release made inside the callback includes this handle.
    if (handle.asset) (*handles)[caller->InstanceId()].push_back(handle);
    answer(handle.asset);
}

std::function<void(AssetHandle)> AssetAddressUtils::WhenOpen(Object* caller, Answer answer,
                                                             float minimumLoadingTime) {
    // Counted from the request, so the time spent loading is part of the minimum.
    double earliest = Time::Now() + minimumLoadingTime;
    return [caller = Ref<Object>(caller), answer = std::move(answer), earliest](AssetHandle handle) {
        Routines::Start(Pass(handle, caller, answer, earliest));
    };
}

// Covers what has been answered so far; a load still under way is recorded when it arrives and
// needs another call.
void AssetAddressUtils::Release(Object* caller) {
    auto found = handles->find(caller->InstanceId());
    if (found == handles->end()) return;
    for (const AssetHandle& handle : found->second) Assets::Release(handle);
    handles->erase(found);
}

}  // namespace keepfront
