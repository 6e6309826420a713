#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace keepfront {

// Where the program finds what it ships, and where it keeps what it writes.
class Folders {
public:
    // KEEPFRONT_CONTENT, or "content" beside the program or in one of the folders above it.
    static const std::filesystem::path& Content();
    // KEEPFRONT_DATA, or "keepfront" in the player's own data folder.
    static const std::filesystem::path& Data();

    static void SetContent(std::filesystem::path folder);
    static void SetData(std::filesystem::path folder);
};

// The whole file, or nothing when it does not exist. A file that cannot be read raises an error.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Writes beside the file first and then takes its place: whoever reads finds the old text or the new one,
// whole. Raises an error that names path and reason.
void WriteFile(const std::filesystem::path& path, std::string_view bytes);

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
