#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace keepfront {

// Where the program finds what it ships, and where it keeps what it writes.
class Folders {
public:
    // KEEPFRONT_CONTENT, or "content" beside the program or in one of the folders above it.
    static const std::filesystem::path& Content();
    // KEEPFRONT_DATA, or "keepfront" in the player's own data folder.
    static const std::filesystem::path& Data();
    // What all programs keep for this player; empty if the system knows no place for it.
    static std::filesystem::path PlayersOwn();

    static void SetContent(std::filesystem::path folder);
    static void SetData(std::filesystem::path folder);
};

// The whole file, or nothing when it does not exist. A file that cannot be read raises an error.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// A file that ships with the program. One that lacks is an error, which names it.
std::string ReadContent(const std::string& file);

// What somebody has written in a folder of content, in order. What editors and systems leave there for
// themselves begins with a dot, or ends otherwise. None without a folder.
std::vector<std::filesystem::path> WrittenFiles(const std::filesystem::path& folder,
                                                std::string_view ending = ".json");
std::vector<std::filesystem::path> WrittenFilesBelow(const std::filesystem::path& folder);  // at any depth

// Writes beside the file first and then takes its place: whoever reads finds the old text or the new one,
// whole. Raises an error that names path and reason.
void WriteFile(const std::filesystem::path& path, std::string_view bytes);

// The names of its files are on the disk, too.
void FlushFolder(const std::filesystem::path& folder);

// Files that take their places together: whatever ends the program, whoever reads finds all of them or none.
// They are written beside the others, under a root. All of this raises errors that name path and reason.
class FileSet {
public:
    // Drops what was never whole, and finishes what was.
    explicit FileSet(std::filesystem::path root);
    // Unless they took their places, they are gone.
    ~FileSet();
    FileSet(const FileSet&) = delete;

    // Their places, as seen from the root.
    void Write(const std::filesystem::path& place, std::string_view bytes);
    // The file as it is now has a second place. False without a file.
    bool Keep(const std::filesystem::path& file, const std::filesystem::path& place);
    void TakePlaces();

    // Where to read a file. One that could not take its place yet is the newer one.
    static std::filesystem::path Find(const std::filesystem::path& root, const std::filesystem::path& place);

private:
    std::filesystem::path root, coming;

    std::filesystem::path Prepare(const std::filesystem::path& place) const;
    void Finish() const;
};

// Keeps a folder for one program, however that ends. Another one that asks for it gets an error.
class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int number;
};

}  // namespace keepfront
