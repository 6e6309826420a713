/*
 * Fills the set of keys by walking the templates folder once: units/knight.json in it becomes the
 * key units/knight, with forward slashes on every platform.
 */
#include "dormant/services/AssetAddressService.h"

#include "engine/core/Files.h"
#include "framework/services/ServiceHub.h"
#include "game/Services.h"

namespace keepfront {

Routine AssetAddressService::Initialize(const Dependencies&) {
    std::filesystem::path folder = Folders::Content() / "templates";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() == ".json")
            keys.insert(file.path().lexically_relative(folder).replace_extension().generic_string());
    }
    isInitialized = true;
    co_return;
}

AssetAddressService& Services::AssetAddressService() {
    // In here the bare name means this function, so the class needs its namespace.
    return ServiceHub::GetService<keepfront::AssetAddressService>();
}

}  // namespace keepfront
