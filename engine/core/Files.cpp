/*
 * Finds the folders of the program and reads and writes whole files so that a crash leaves no
 * half-written one in place. A single file is written under a second name, flushed and renamed. A
 * FileSet does the same for many: they gather in one folder, a single rename of that folder makes
 * them count, and Finish then moves each to its place. If that is interrupted, the next FileSet on
 * the same root completes it. Failed system calls mostly surface as system_error with the path.
 */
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

// The environment goes first, then the folders from the program upwards, then those from the
// working directory upwards. If none holds "content", the relative path is returned, and reading
// from it will tell the error.
static fs::path FindContent() {
    if (const char* given = std::getenv("KEEPFRONT_CONTENT")) return given;
    std::error_code none;
    for (fs::path start : {fs::read_symlink("/proc/self/exe", none).parent_path(), fs::current_path(none)}) {
        for (fs::path folder = start; !folder.empty(); folder = folder.parent_path()) {
            if (fs::is_directory(folder / "content")) return folder / "content";
            // The parent of the root is the root itself, so the walk up would not end without
            // this.
            if (folder == folder.root_path()) break;
        }
    }
    return "content";
}

fs::path Folders::PlayersOwn() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return data;
    const char* home = std::getenv("HOME");
    // The user database is asked only if HOME is unset or empty.
    if (const passwd* user = home && *home ? nullptr : ::getpwuid(::getuid())) home = user->pw_dir;
    return home && *home ? fs::path(home) / ".local/share" : fs::path();
}

static fs::path FindData() {
    if (const char* given = std::getenv("KEEPFRONT_DATA")) return given;
    const fs::path own = Folders::PlayersOwn();
    return own.empty() ? own : own / "keepfront";
}

struct FolderState {
    fs::path content = FindContent(), data = FindData();
};
static ProcessState<FolderState> folders;

const fs::path& Folders::Content() { return folders->content; }
const fs::path& Folders::Data() {
    // Complains when the folder is asked for rather than at the start, so that SetData can still
    // supply one.
    if (folders->data.empty())
        throw std::runtime_error("there is no place for saves: set HOME, or KEEPFRONT_DATA to a folder");
    return folders->data;
}
void Folders::SetContent(fs::path folder) { folders->content = std::move(folder); }
void Folders::SetData(fs::path folder) { folders->data = std::move(folder); }

// Closes the file on every way out of a scope, also when Fail throws.
struct Descriptor {
    int number;
    ~Descriptor() {
        if (number >= 0) ::close(number);
    }
};

// Has to follow the failed call directly, since any other call may change errno.
[[noreturn]] static void Fail(const fs::path& path) {
    throw std::system_error(errno, std::generic_category(), path.string());
}

std::optional<std::string> ReadFile(const fs::path& path) {
    Descriptor file{::open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if (file.number < 0 && errno == ENOENT) return {};
    if (file.number < 0) Fail(path);
    std::string text;
    char part[65536];
    // A count of 0 is the end of the file. A failure is -1, which enters the loop too: there EINTR
    // leads to another try and anything else raises an error.
    while (ssize_t count = ::read(file.number, part, sizeof part)) {
        if (count < 0 && errno != EINTR) Fail(path);
        if (count > 0) text.append(part, static_cast<size_t>(count));
    }
    return text;
}

std::string ReadContent(const std::string& file) {
    if (auto text = ReadFile(Folders::Content() / file)) return std::move(*text);
    throw std::runtime_error("content/" + file + ": no such file");
}

template <class Walk>
static std::vector<fs::path> FilesOn(const fs::path& folder, std::string_view ending) {
    std::vector<fs::path> files;
    // With an error code passed in, a folder that cannot be opened gives an empty walk instead of
    // an exception.
    std::error_code none;
    for (const auto& entry : Walk(folder, fs::directory_options::skip_permission_denied, none)) {
        const fs::path& file = entry.path();
        // Looks at the parts below the folder, so a dot further up, as in "/home/me/.local", hides
        // nothing.
        const bool isHidden = std::ranges::any_of(file.lexically_relative(folder), [](const fs::path& part) {
            return part.native().starts_with('.');
        });
        if (!isHidden && file.native().ends_with(ending)) files.push_back(file);
    }
    // The system lists a folder in no particular order.
    std::ranges::sort(files);
    return files;
}

std::vector<fs::path> WrittenFiles(const fs::path& folder, std::string_view ending) {
    return FilesOn<fs::directory_iterator>(folder, ending);
}
std::vector<fs::path> WrittenFilesBelow(const fs::path& folder) {
    return FilesOn<fs::recursive_directory_iterator>(folder, ".json");
}

static void WriteAll(const fs::path& path, std::string_view bytes) {
    Descriptor file{::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
    if (file.number < 0) Fail(path);
    // A write may take fewer bytes than it was given, so the rest is offered again.
    while (!bytes.empty()) {
        ssize_t written = ::write(file.number, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) Fail(path);
        bytes.remove_prefix(static_cast<size_t>(written));
    }
    // The bytes must be on the disk before a rename gives them their final name, or a crash could
    // leave that name on an empty file.
    if (::fsync(file.number) != 0) Fail(path);
}

void WriteFile(const fs::path& path, std::string_view bytes) {
    fs::path fresh = path;
    // In the same folder, hence on the same disk, where a rename replaces the old file in one
    // step.
    fresh += ".new";
    try {
        WriteAll(fresh, bytes);
        if (std::rename(fresh.c_str(), path.c_str()) != 0) Fail(path);
    } catch (...) {
        std::error_code none;
        // An error here is dropped, so that the first one reaches the caller.
        fs::remove(fresh, none);
        throw;
    }
    FlushFolder(path.has_parent_path() ? path.parent_path() : ".");
}

void FlushFolder(const fs::path& folder) {
    if (Descriptor at{::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)}; at.number >= 0)
        ::fsync(at.number);
}

// -- files that belong together ------------------------------------------------------------

// A set is whole as soon as its folder has this name. From then on it counts, wherever its files are.
static constexpr const char *Whole = "next", *Unfinished = "next.part";

FileSet::FileSet(fs::path folder) : root(std::move(folder)), coming(root / Unfinished) {
    // Comes before anything new is gathered, because TakePlaces needs the name of the whole set to
    // be free.
    Finish();
    fs::remove_all(coming);
}

FileSet::~FileSet() {
    std::error_code none;
    fs::remove_all(coming, none);
}

fs::path FileSet::Prepare(const fs::path& place) const {
    fs::create_directories((coming / place).parent_path());
    return coming / place;
}

void FileSet::Write(const fs::path& place, std::string_view bytes) { WriteAll(Prepare(place), bytes); }

// It takes no room, unless the disk knows no second names.
bool FileSet::Keep(const fs::path& file, const fs::path& place) {
    if (!fs::exists(file)) return false;
    std::error_code isUnknown;
    // The second name keeps the old bytes even after WriteFile has put a new file under the first
    // one.
    fs::create_hard_link(file, Prepare(place), isUnknown);
    if (isUnknown) Write(place, ReadFile(file).value_or(""));
    return true;
}

// Lists a folder before those inside it, and in full before the callers start to move or flush
// anything.
static std::vector<fs::path> FoldersIn(const fs::path& folder) {
    std::vector<fs::path> all{folder};
    for (auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.is_directory()) all.push_back(entry.path());
    }
    return all;
}

void FileSet::TakePlaces() {
    for (const fs::path& folder : FoldersIn(coming)) FlushFolder(folder);
    // From this rename on the set counts. What it holds must be flushed before, and the root after
    // it, or a crash could leave a set that looks whole but lacks names.
    fs::rename(coming, root / Whole);
    FlushFolder(root);
    Finish();
}

// Also to another disk, where a player may have put his saves.
static void Move(const fs::path& from, const fs::path& to) {
    std::error_code isFar;
    fs::rename(from, to, isFar);
    if (isFar) WriteFile(to, ReadFile(from).value());
    fs::remove(from);  // a second name of the same file stays at a rename
}

// May be broken off and run again: files already moved are gone from the set, and the others still
// lie there for Find and the next run.
void FileSet::Finish() const {
    const fs::path whole = root / Whole;
    if (!fs::exists(whole)) return;
    for (const fs::path& folder : FoldersIn(whole)) {
        const fs::path place = root / folder.lexically_relative(whole);
        fs::create_directories(place);
        // Collected first, since Move takes entries out of the folder that is being walked.
        std::vector<fs::path> files;
        for (auto& entry : fs::directory_iterator(folder)) {
            if (!entry.is_directory()) files.push_back(entry.path());
        }
        for (const fs::path& file : files) Move(file, place / file.filename());
        FlushFolder(place);
    }
    // Only after every file is moved and each place is flushed, as until then this may be the one
    // lasting copy.
    fs::remove_all(whole);
}

fs::path FileSet::Find(const fs::path& root, const fs::path& place) {
    return fs::exists(root / Whole / place) ? root / Whole / place : root / place;
}

// Where the disk knows no locks, nobody is kept out.
FolderLock::FolderLock(const fs::path& folder)
    : number(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    // Of the failures, only a lock held elsewhere is an error. The destructor does not run when a
    // constructor throws, so the folder is closed by hand.
    if (number < 0 || ::flock(number, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    ::close(number);
    throw std::runtime_error(folder.string() + " is in use by another program");
}

FolderLock::~FolderLock() {
    // Closing gives up the lock; the system does the same when a program dies.
    if (number >= 0) ::close(number);
}

}  // namespace keepfront
