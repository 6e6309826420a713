#pragma once

#include "dormant/data/IDataFeeder.h"
#include "dormant/data/ManagedDataResources.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"

#include <string_view>

namespace keepfront {

// The way to the registry of what designers write, and to newer versions of it. The data folder's
// "ManagedData" keeps the newest version of each root that has a save key; a server, when there is one,
// brings others.
class ManagedDataHandler {
public:
    static constexpr const char* RegistryPath = "ManagedData/ManagedResources";

    // Nothing when the game has no registry.
    static ManagedDataResources* DataResources();

    // The first with this id.
    static ManagedSubData* GetSubDataFromUniqueID(std::string_view id);
    // The first of exactly this class: a tower and its weapon may share an id.
    template <class T>
    static T* GetSubDataFromUniqueID(std::string_view id) {
        ManagedDataResources* resources = DataResources();
        if (!resources) return nullptr;
        auto all = resources->GetSubDataOfType<T>();
        auto found = std::ranges::find(all, id, &T::uniqueID);
        return found == all.end() ? nullptr : *found;
    }

    // Settles which version of each root counts: the program's own, the one in the cache, or the server's.
    static Routine Process();
    static bool DataManagementComplete();
    static Event<>& OnDataManagementComplete();
    // The program is too old for its data, and the rest stays undone. Tells the version that is needed.
    static Event<const std::string&>& OnNewerVersionRequired();

    // Nothing takes the server away.
    static void SetDataFeeder(std::unique_ptr<IDataFeeder> feeder);

    // Whether the server has a newer version of a root that waits to be asked for, and the way to fetch it.
    static bool RequiresDefferedServerLoading(const ManagedDataRoot& root);
    static Routine LoadManualServerLoadingData(Ref<ManagedDataRoot> root, std::function<void()> done);

    // Empties the cache.
    static void DeleteAll();
};

}  // namespace keepfront
