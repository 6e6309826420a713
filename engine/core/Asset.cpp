/*
 * Keeps each loaded asset under its type and path and owns it, handing out plain pointers. Handles
 * are counted apart from that: releasing one ends the load but leaves the asset in the cache.
 */
#include "engine/core/Asset.h"

#include "engine/core/ProcessState.h"

#include <map>
#include <set>

namespace keepfront {

struct AssetState {
    std::map<std::pair<std::type_index, std::string>, std::unique_ptr<Asset>> assets;
    std::set<int32_t> open;
    int32_t lastLoad = 0;
};
static ProcessState<AssetState> cache;

Asset* Assets::Load(std::type_index type, const std::string& path, Loader load) {
    auto found = cache->assets.find({type, path});
    if (found == cache->assets.end()) {
        auto made = load(path);
        // What is missing is looked for again: somebody may put it there.
        if (!made) return nullptr;
        // Without a slash, rfind gives npos and the added 1 wraps to 0, so the whole path is the
        // name.
        if (made->name.empty()) made->name = path.substr(path.rfind('/') + 1);
        found = cache->assets.try_emplace({type, path}, std::move(made)).first;
    }
    return found->second.get();
}

void Assets::Put(std::type_index type, const std::string& path, std::unique_ptr<Asset> asset) {
    // Replacing destroys the former asset, so plain pointers to it end here.
    cache->assets[{type, path}] = std::move(asset);
}

AssetHandle Assets::Opened(Asset* asset) {
    if (!asset) return {};
    // Numbers start at 1, so an empty handle is never open.
    cache->open.insert(++cache->lastLoad);
    return {asset, cache->lastLoad};
}

bool Assets::IsOpen(const AssetHandle& handle) { return cache->open.contains(handle.load); }
void Assets::Release(const AssetHandle& handle) { cache->open.erase(handle.load); }
int Assets::OpenCount() { return static_cast<int>(cache->open.size()); }

}  // namespace keepfront
