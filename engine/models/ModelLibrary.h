#pragma once

#include "engine/models/Model.h"
#include "engine/models/ModelRecipe.h"

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <tuple>

namespace keepfront {

// The recipes and palettes of a folder, read when first asked for, and the models made of them.
class ModelLibrary {
public:
    explicit ModelLibrary(const std::filesystem::path& folder);

    const Model* Find(std::string_view name, std::string_view palette, int32_t seed = 0);

    // Null when there is no such file. A broken one is reported, and the substitute answers for it.
    const ModelRecipe* Recipe(std::string_view name);
    // Null when there is none, which is reported.
    const Palette* FindPalette(std::string_view name);

    // Each line once.
    void Report(const std::string& line);

private:
    std::map<std::string, std::filesystem::path, std::less<>> files;
    std::map<std::string, std::unique_ptr<const ModelRecipe>, std::less<>> recipes;
    std::map<std::string, Palette, std::less<>> palettes;
    std::map<std::tuple<std::string, std::string, int32_t>, Model> models;
    std::set<std::string> reported;

    void ReadPalettes(const std::filesystem::path& file);
};

}  // namespace keepfront
