/*
 * Turns managed settings into JSON, packed if asked, and fills them from it again.
 */
#include "framework/data/ManagedDataRoot.h"

#include "framework/logging/LoggingExtensions.h"
#include "framework/util/FileUtils.h"

namespace keepfront {

void ManagedDataRoot::UpdateData(std::string_view json) {
    // No JSON means the present values count: they stay as they are and are marked settled.
    if (json.empty()) return UpdateData();
    try {
        JsonDocument document(FileUtils::DecompressString(json), saveKey);
        JsonReader::Options options{.file = saveKey};
        Populate(JsonReader(*document, options));
        // Reached only when Populate has not thrown, so a JsonError leaves initialized as it was.
        UpdateData();
    } catch (const JsonError& error) {
        LogError(
            *this,
            "Managed Data : Error when calling PopulateObject with save key {} and name {} with error : {}",
            saveKey, name, error.what());
    }
}

std::string ManagedDataRoot::GetDataAsJson() const {
    JsonDocument document;
    Serialize(*document);
    std::string json = JsonText(*document);
    return compressed ? FileUtils::CompressString(json) : json;
}

}  // namespace keepfront
