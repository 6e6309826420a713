#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Json.h"

namespace keepfront {

// Hands content/<path>.json to `read`. References in it are paths: "tiles/…", "props/…", "materials/…", or
// those of templates. False when there is no such file, or a mistake in it, which is logged.
bool ReadBoardContent(const std::string& path, const std::function<void(const JsonReader&)>& read);

template <class T>
std::unique_ptr<T> ReadBoardContent(const std::string& path) {
    auto made = std::make_unique<T>();
    return ReadBoardContent(path, [&](const JsonReader& from) { Read(from, *made); }) ? std::move(made)
                                                                                      : nullptr;
}

}  // namespace keepfront
