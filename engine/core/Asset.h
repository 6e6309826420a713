#pragma once

// Data that is loaded by its path, once: everybody gets the same instance. A class of assets says how:
//
//     static std::unique_ptr<Picture> LoadAsset(const std::string& path);   // nothing when there is none

#include "engine/core/Json.h"
#include "engine/core/Object.h"

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <typeindex>

namespace keepfront {

class Asset : public Object {};

// A load by address. It stays valid until it is released, or the program ends.
struct AssetHandle {
    Asset* asset = nullptr;  // nothing when the load failed
    int32_t load = 0;
};

class Assets {
public:
    template <class T>
    static T* Load(const std::string& path) {
        return static_cast<T*>(Load(typeid(T), path, [](const std::string& at) -> std::unique_ptr<Asset> {
            return T::LoadAsset(at);
        }));
    }

    // The answer comes inside the call today; callers must not rely on it.
    template <class T>
    static void Open(const std::string& address, const std::function<void(AssetHandle)>& answer) {
        answer(Opened(Load<T>(address)));
    }
    static bool IsOpen(const AssetHandle& handle);
    static void Release(const AssetHandle& handle);
    static int OpenCount();

    // An asset that was made rather than loaded. Replaces one of the same path.
    template <class T>
    static T* Put(const std::string& path, std::unique_ptr<T> asset) {
        T* made = asset.get();
        Put(typeid(T), path, std::move(asset));
        return made;
    }

private:
    using Loader = std::unique_ptr<Asset> (*)(const std::string& path);
    static Asset* Load(std::type_index type, const std::string& path, Loader load);
    static void Put(std::type_index type, const std::string& path, std::unique_ptr<Asset> asset);
    static AssetHandle Opened(Asset* asset);
};

// In templates and data, an asset stands as its path.
template <class T>
concept LoadedByPath = std::derived_from<T, Asset> && requires(const std::string& path) {
    T::LoadAsset(path);
};
template <LoadedByPath T>
void ReadJson(const JsonReader& from, Ref<T>& value) {
    value = nullptr;
    if (from.IsNull()) return;
    std::string path;
    from.Read(path);
    value = Assets::Load<T>(path);
    if (!value) from.Mistake("there is no asset '" + path + "'");
}

}  // namespace keepfront
