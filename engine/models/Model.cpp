/*
 * Answers questions about finished models and hands them out by name from one library that all
 * callers share.
 */
#include "engine/models/Model.h"

#include "engine/core/Files.h"
#include "engine/core/ProcessState.h"
#include "engine/models/ModelLibrary.h"

#include <glm/gtc/matrix_transform.hpp>

namespace keepfront {

// Turns first and moves afterwards, so the part's own turn leaves its pivot where it is.
Matrix ModelPart::Place() const { return glm::translate(Matrix(1), pivot) * glm::mat4_cast(rest); }

const ModelPart* Model::Find(std::string_view part) const {
    // Parts may share a name; the first in the list is found.
    auto found = std::ranges::find(parts, part, &ModelPart::name);
    return found == parts.end() ? nullptr : &*found;
}

size_t Model::Triangles() const {
    size_t sum = 0;
    for (const ModelPart& part : parts) sum += part.mesh.Triangles();
    return sum;
}

const Model* FindModel(std::string_view name, std::string_view palette, int32_t seed) {
    struct Content {
        ModelLibrary models{Folders::Content() / "models"};
    };
    static ProcessState<Content> content;
    return content->models.Find(name, palette, seed);
}

}  // namespace keepfront
