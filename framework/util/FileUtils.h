#pragma once

#include "engine/core/Json.h"

#include <filesystem>
#include <string>
#include <string_view>

namespace keepfront {

// Texts as files. What is written takes the old file's place at once and whole.
class FileUtils {
public:
    // A text in its stored form: the Base64 of its gzip, without the white space at its ends.
    static std::string CompressString(std::string_view text);
    // A text that isn't in the stored form comes back as it is.
    static std::string DecompressString(std::string_view text);
    // Whether it is Base64 of anything.
    static bool IsStringCompressed(std::string_view text);

    // Far more than any text of the game has. What is longer is refused, as a file and as what one holds.
    static constexpr size_t LongestText = 256 << 20;

    // Empty when there is no such file. A file that cannot be read raises an error.
    static std::string LoadStringFromFile(const std::filesystem::path& folder, const std::string& fileName,
                                          bool shouldDecompress);

    // A name that stays in its folder.
    static bool IsPlainName(std::string_view fileName);

    // Those that are given a folder create it when it is missing. These raise an error that names path and
    // reason.
    static void SaveBinaryToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                    std::string_view contents);
    static void CopyBinaryFile(const std::filesystem::path& from, const std::filesystem::path& to,
                               const std::string& fileName, std::string_view contentsWhenMissing);
    static void SaveByteArrayToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                       std::span<const uint8_t> contents);
    static void WriteBytesToStorage(const std::filesystem::path& file, std::span<const uint8_t> contents);

    // These put the error into the log, and answer false.
    static bool SaveRawDataToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                     std::string_view contents);
    static bool WriteDataAsTextToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                         std::string_view contents);
    static bool WriteDataAsBinaryToStorage(const std::filesystem::path& file, std::string_view contents);
    // For other programs, in the encoding that they read: "UTF-16LE", "ISO-8859-1".
    static bool WriteRawStringToStorage(const std::filesystem::path& file, std::string_view contents,
                                        const std::string& encoding);
    template <class T>
    static bool WriteJsonAsTextToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                         const T& object) {
        return SaveRawDataToStorage(folder, fileName, ObjectToJSON(object));
    }

    // Whether other programs may write to the file. Without a file nothing happens.
    static void ChangeReadonlyAttribute(const std::filesystem::path& file, bool setReadonly);

    template <class T>
    static std::string ObjectToJSON(const T& object) {
        return WriteText(object, true);
    }
    // With a list, mistakes go there and their values keep their defaults; without, the first one is raised.
    template <class T>
    static T LoadFromJSON(std::string_view json, std::vector<std::string>* mistakes = nullptr) {
        T object;
        JsonDocument document(json);
        JsonReader::Options options{.mistakes = mistakes};
        Read(JsonReader(*document, options), object);
        return object;
    }
};

}  // namespace keepfront
