/*
 * Hands out layer numbers by name: the built-in names have fixed ones, and a new name gets the
 * next free number from 8 to 31 and keeps it.
 */
#include "engine/scene/Layers.h"

#include "engine/core/ProcessState.h"

#include <stdexcept>
#include <unordered_map>

namespace keepfront {

struct LayerNames {
    std::unordered_map<std::string, int> numbers{
        {"Default", Layers::Default}, {"Ignore Raycast", Layers::IgnoreRays}, {"UI", Layers::UI}};
    int next = 8;
};
static ProcessState<LayerNames> names;

int Layers::Number(const std::string& name) {
    auto [found, isNew] = names->numbers.try_emplace(name, names->next);
    if (isNew && names->next++ == 32) throw std::length_error("There are no more than 32 layers.");
    return found->second;
}

}  // namespace keepfront
