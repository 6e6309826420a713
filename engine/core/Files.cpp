#include "engine/core/Files.h"

#include "engine/core/ProcessState.h"

#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <system_error>
#include <unistd.h>

namespace keepfront {

namespace fs = std::filesystem;

static fs::path FindContent() {
    if (const char* given = std::getenv("KEEPFRONT_CONTENT")) return given;
    std::error_code none;
    for (fs::path start : {fs::read_symlink("/proc/self/exe", none).parent_path(), fs::current_path(none)}) {
        for (fs::path folder = start; !folder.empty(); folder = folder.parent_path()) {
            if (fs::is_directory(folder / "content")) return folder / "content";
            if (folder == folder.root_path()) break;
        }
    }
    return "content";
}

static fs::path FindData() {
    if (const char* given = std::getenv("KEEPFRONT_DATA")) return given;
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return fs::path(data) / "keepfront";
    const char* home = std::getenv("HOME");
    if (const passwd* user = home && *home ? nullptr : ::getpwuid(::getuid())) home = user->pw_dir;
    return home && *home ? fs::path(home) / ".local/share/keepfront" : fs::path();
}

struct FolderState {
    fs::path content = FindContent(), data = FindData();
};
static ProcessState<FolderState> folders;

const fs::path& Folders::Content() { return folders->content; }
const fs::path& Folders::Data() {
    if (folders->data.empty())
        throw std::runtime_error("there is no place for saves: set HOME, or KEEPFRONT_DATA to a folder");
    return folders->data;
}
void Folders::SetContent(fs::path folder) { folders->content = std::move(folder); }
void Folders::SetData(fs::path folder) { folders->data = std::move(folder); }

struct Descriptor {
    int number;
    ~Descriptor() {
        if (number >= 0) ::close(number);
    }
};

[[noreturn]] static void Fail(const fs::path& path) {
    throw std::system_error(errno, std::generic_category(), path.string());
}

std::optional<std::string> ReadFile(const fs::path& path) {
    Descriptor file{::open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if (file.number < 0 && errno == ENOENT) return {};
    if (file.number < 0) Fail(path);
    std::string text;
    char part[65536];
    while (ssize_t count = ::read(file.number, part, sizeof part)) {
        if (count < 0 && errno != EINTR) Fail(path);
        if (count > 0) text.append(part, static_cast<size_t>(count));
    }
    return text;
}

static void WriteAll(const fs::path& path, std::string_view bytes) {
    Descriptor file{::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
    if (file.number < 0) Fail(path);
    while (!bytes.empty()) {
        ssize_t written = ::write(file.number, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) Fail(path);
        bytes.remove_prefix(static_cast<size_t>(written));
    }
    if (::fsync(file.number) != 0) Fail(path);
}

void WriteFile(const fs::path& path, std::string_view bytes) {
    fs::path fresh = path;
    fresh += ".new";
    try {
        WriteAll(fresh, bytes);
        if (std::rename(fresh.c_str(), path.c_str()) != 0) Fail(path);
    } catch (...) {
        std::error_code none;
        fs::remove(fresh, none);
        throw;
    }
    // The rename itself must reach the disk as well.
    fs::path folder = path.has_parent_path() ? path.parent_path() : ".";
    if (Descriptor at{::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)}; at.number >= 0)
        ::fsync(at.number);
}

// Where the disk knows no locks, nobody is kept out.
FolderLock::FolderLock(const fs::path& folder)
    : number(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    if (number < 0 || ::flock(number, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    ::close(number);
    throw std::runtime_error(folder.string() + " is in use by another program");
}

FolderLock::~FolderLock() {
    if (number >= 0) ::close(number);
}

}  // namespace keepfront
