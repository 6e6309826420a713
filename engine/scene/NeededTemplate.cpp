/*
 * Gathers the template paths that code names and loads a template by its path, with an exception
 * when there is none.
 */
#include "engine/scene/NeededTemplate.h"

#include <stdexcept>

namespace keepfront {

static std::vector<std::string>& Known() {
    // Made on first use, as Remember runs while globals are still being initialised.
    static std::vector<std::string> paths;
    return paths;
}
const std::vector<std::string>& NeededTemplate::Paths() { return Known(); }

bool NeededTemplate::Remember(const char* path) {
    Known().emplace_back(path);
    return true;
}

const Template& NeededTemplate::Find(const std::string& path) {
    if (const Template* found = Template::Load(path)) return *found;
    throw std::runtime_error("templates/" + path + ".json: no such file");
}

}  // namespace keepfront
