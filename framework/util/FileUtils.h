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

    // Empty when there is no such file. A file that cannot be read raises an error.
    static std::string LoadStringFromFile(const std::filesystem::path& folder, const std::string& fileName,
                                          bool shouldDecompress);

    // These raise an error that names path and reason.
    static void SaveBinaryToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                    std::string_view contents);
    static void CopyBinaryFile(const std::filesystem::path& from, const std::filesystem::path& to,
                               const std::string& fileName, std::string_view contentsWhenMissing);

    // This one puts the error into the log, and answers false.
    static bool SaveRawDataToStorage(const std::filesystem::path& folder, const std::string& fileName,
                                     std::string_view contents);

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
