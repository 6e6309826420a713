/*
 * Creates, removes and copies whole folders through std::filesystem; only creation swallows its
 * errors.
 */
#include "framework/util/DirectoryUtils.h"

namespace keepfront {

namespace fs = std::filesystem;

void DirectoryUtils::CreateIfNeeded(const fs::path& folder) {
    std::error_code ignored;
    fs::create_directories(folder, ignored);
}

void DirectoryUtils::RemoveDirectory(const fs::path& folder) { fs::remove_all(folder); }

void DirectoryUtils::CopyDirectory(const fs::path& from, const fs::path& to) {
    if (!fs::exists(from)) return;
    // Clears the target first, since a recursive copy would leave files there that the source
    // lacks.
    fs::remove_all(to);
    // Only the parent is made here; fs::copy creates the last folder itself.
    fs::create_directories(to.parent_path());
    fs::copy(from, to, fs::copy_options::recursive);
}

}  // namespace keepfront
