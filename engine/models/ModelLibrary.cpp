/*
 * Finds recipes and palettes by file name and keeps the models built from them. The constructor
 * lists the files and reads the palettes; recipes are parsed when Find, or a recipe under
 * construction, asks for them. Failures end in Report and a substitute instead of an exception.
 */
#include "engine/models/ModelLibrary.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"

#include <nlohmann/json.hpp>

namespace keepfront {

static constexpr std::string_view Palettes = "palettes";

ModelLibrary::ModelLibrary(const std::filesystem::path& folder) {
    // The key is the bare name without folder and extension, so of two files with the same name
    // the later one stays.
    for (const auto& file : WrittenFilesBelow(folder)) files[file.stem().string()] = file;
    if (files.empty()) Report(folder.string() + ": no models");
    if (auto found = files.find(Palettes); found != files.end()) {
        ReadPalettes(found->second);
        // Taken out so that nobody can ask for the palettes as a model.
        files.erase(found);
    }
}

// Words that begin with # are colors, others the shapes that stand for them.
void ModelLibrary::ReadPalettes(const std::filesystem::path& file) {
    // An exception ends the reading of the whole file, but the entries read before it stay.
    try {
        Json all = ParseJson(ReadFile(file).value_or(""), file.string());
        for (const auto& [name, words] : all.items()) {
            Palette& palette = palettes[name];
            for (const auto& [word, meaning] : words.items()) {
                std::string text = meaning.get<std::string>();
                if (!text.starts_with('#')) {
                    palette.shapes[word] = text;
                } else if (auto color = LinearColor(text)) {
                    palette.colors[word] = *color;
                } else {
                    Report(fmt::format("{}: {}.{}: \"{}\" is no color", file.string(), name, word, text));
                }
            }
        }
    } catch (const std::exception& error) {
        Report(error.what());
    }
}

const Model* ModelLibrary::Find(std::string_view name, std::string_view palette, int32_t seed) {
    // Entries of a std::map don't move, so the pointer handed out stays good while others are
    // added. A substitute is kept under the key as well, so a missing recipe isn't looked up again
    // for the same name, palette and seed.
    auto [place, isNew] = models.try_emplace({std::string(name), std::string(palette), seed});
    if (isNew) {
        const ModelRecipe* recipe = Recipe(name);
        if (!recipe) Report(fmt::format("there is no model \"{}\"", name));
        place->second = (recipe ? *recipe : ModelRecipe::Substitute()).Build(*this, palette, seed);
    }
    return &place->second;
}

const ModelRecipe* ModelLibrary::Recipe(std::string_view name) {
    auto known = recipes.find(name);
    if (known != recipes.end()) return known->second.get();
    auto file = files.find(name);
    if (file == files.end()) return nullptr;
    try {
        auto recipe =
            std::make_unique<ModelRecipe>(ReadFile(file->second).value_or(""), file->second.string());
        // Stored after parsing has succeeded, so a broken file leaves no empty entry behind. It is
        // read again at the next request, and Report keeps its message from repeating.
        return (recipes[std::string(name)] = std::move(recipe)).get();
    } catch (const std::exception& error) {
        Report(error.what());
        return &ModelRecipe::Substitute();
    }
}

const Palette* ModelLibrary::FindPalette(std::string_view name) {
    auto found = palettes.find(name);
    if (found != palettes.end()) return &found->second;
    Report(fmt::format("there is no palette \"{}\"", name));
    return nullptr;
}

void ModelLibrary::Report(const std::string& line) {
    if (reported.insert(line).second) Log::Error("{}", line);
}

}  // namespace keepfront
