#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace keepfront {

// A zip file, read into memory and never unpacked to the disk. Errors name the file and the place in it.
class ZipArchive {
public:
    explicit ZipArchive(const std::filesystem::path& file);

    bool Has(const std::string& name) const { return entries.contains(name); }
    std::string Read(const std::string& name) const;

    [[noreturn]] void Fail(std::string_view place, std::string_view why) const;

private:
    std::filesystem::path file;
    std::string bytes;
    std::map<std::string, size_t> entries;  // where the list of contents tells of them

    uint32_t Number(size_t at, int length) const;
};

}  // namespace keepfront
