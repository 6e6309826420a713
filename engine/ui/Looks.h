#pragma once

#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"

namespace keepfront {

// Looks that content/ui keeps by name. A name that is missing is told once, and shown as a plain one.
template <class T>
class Looks {
public:
    explicit Looks(std::string file) : file(std::move(file)) {
        try {
            ReadText(ReadContent(this->file), looks, this->file);
        } catch (const std::exception& problem) {
            Log::Error("{}", problem.what());
        }
    }

    const T& Find(const std::string& name) {
        auto [found, isNew] = looks.try_emplace(name);
        if (isNew) Log::Error("{}: there is no '{}'", file, name);
        return found->second;
    }

private:
    std::string file;
    std::unordered_map<std::string, T> looks;
};

}  // namespace keepfront
