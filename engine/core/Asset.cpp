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
static ProcessState<AssetState> state;

Asset* Assets::Load(std::type_index type, const std::string& path, Loader load) {
    auto found = state->assets.find({type, path});
    if (found == state->assets.end()) {
        auto made = load(path);
        // What is missing is looked for again: somebody may put it there.
        if (!made) return nullptr;
        if (made->name.empty()) made->name = path.substr(path.rfind('/') + 1);
        found = state->assets.try_emplace({type, path}, std::move(made)).first;
    }
    return found->second.get();
}

void Assets::Put(std::type_index type, const std::string& path, std::unique_ptr<Asset> asset) {
    state->assets[{type, path}] = std::move(asset);
}

AssetHandle Assets::Opened(Asset* asset) {
    if (!asset) return {};
    state->open.insert(++state->lastLoad);
    return {asset, state->lastLoad};
}

bool Assets::IsOpen(const AssetHandle& handle) { return state->open.contains(handle.load); }
void Assets::Release(const AssetHandle& handle) { state->open.erase(handle.load); }
int Assets::OpenCount() { return static_cast<int>(state->open.size()); }

}  // namespace keepfront
