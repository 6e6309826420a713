#pragma once

#include "engine/core/Json.h"
#include "engine/models/Model.h"
#include "engine/models/Palette.h"

#include <memory>
#include <string>
#include <string_view>

namespace keepfront {

class ModelLibrary;

// A model as designers write it: plain solids with places, bevels and colors, in groups that may move.
// content/models/README.md explains the words.
class ModelRecipe {
public:
    // Raises a JsonError when the text is no JSON.
    ModelRecipe(std::string_view text, std::string file);

    // A plain box, for whatever is missing.
    static const ModelRecipe& Substitute();

    // Mistakes are reported to the library, from which other recipes come as well.
    Model Build(ModelLibrary& library, std::string_view palette, int32_t seed) const;

    const std::string file;
    const std::shared_ptr<const Json> json;
};

}  // namespace keepfront
