#pragma once

#include <filesystem>

namespace keepfront {

class DirectoryUtils {
public:
    // With the folders above it. Raises nothing: whoever then writes there meets the reason.
    static void CreateIfNeeded(const std::filesystem::path& folder);

    // With all that it holds. Raises an error when something stays.
    static void RemoveDirectory(const std::filesystem::path& folder);

    // The copy holds what the source holds and nothing else. Without a source nothing happens.
    static void CopyDirectory(const std::filesystem::path& from, const std::filesystem::path& to);
};

}  // namespace keepfront
