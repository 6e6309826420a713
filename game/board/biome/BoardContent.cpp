/*
 * Reads a JSON file from the content folder and resolves the references in it. For a reference,
 * the link function reads a path, Load picks the loader by its beginning, and an asset that
 * `accept` refuses is reported like one that is not there.
 */
#include "game/board/biome/BoardContent.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/render/Material.h"
#include "game/board/biome/PropsCollection.h"
#include "game/board/biome/TileSystem.h"

namespace keepfront {

static Asset* Load(const std::string& path) {
    if (path.starts_with("tiles/")) return Assets::Load<TileSystem>(path);
    if (path.starts_with("props/")) return Assets::Load<PropsCollection>(path);
    if (path.starts_with("materials/")) return Assets::Load<Material>(path);
    return Template::Load(path);
}

bool ReadBoardContent(const std::string& path, const std::function<void(const JsonReader&)>& read) {
    JsonReader::Options options{.file = path + ".json", .strict = true};
    options.link = [](const JsonReader& from, const std::function<bool(Object*)>& accept) {
        std::string target;
        from.Read(target);
        Asset* asset = Load(target);
        if (!asset || !accept(asset)) from.Mistake(fmt::format("there is no such thing as '{}'", target));
    };
    try {
        auto text = ReadFile(Folders::Content() / options.file);
        // A missing file is not logged here, unlike a mistake in one.
        if (!text) return false;
        JsonDocument document(*text, options.file);
        read(JsonReader(*document, options));
        return true;
    } catch (const JsonError& mistake) {
        Log::Error("{}", mistake.what());
        // `read` may have filled its target in part by now; the template overload drops it and
        // returns nullptr.
        return false;
    }
}

}  // namespace keepfront
