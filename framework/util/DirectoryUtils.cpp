#include "framework/util/DirectoryUtils.h"

#include <fcntl.h>
#include <unistd.h>

namespace keepfront {

namespace fs = std::filesystem;

void DirectoryUtils::CreateIfNeeded(const fs::path& folder) {
    std::error_code ignored;
    fs::create_directories(folder, ignored);
}

void DirectoryUtils::RemoveDirectory(const fs::path& folder) { fs::remove_all(folder); }

void DirectoryUtils::Flush(const fs::path& folder) {
    int number = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (number < 0) return;
    ::fsync(number);
    ::close(number);
}

void DirectoryUtils::CopyDirectory(const fs::path& from, const fs::path& to) {
    if (!fs::exists(from)) return;
    fs::remove_all(to);
    fs::create_directories(to.parent_path());
    fs::copy(from, to, fs::copy_options::recursive);
}

}  // namespace keepfront
