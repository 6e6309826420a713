#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace keepfront {

// Cuts the text of a sheet, with commas between its fields, into rows: for tools that import texts.
class LocalizationParser {
public:
    using Row =
        std::function<void(const std::string& sheetID, int32_t line, std::vector<std::string> fields)>;

    static void Begin();
    // What a download has brought; nothing if it failed.
    static void OnSheetRequestResolved(const std::optional<std::string>& data, const std::string& sheetID,
                                       const Row& onRow);
    static void ParseDownloadedString(const std::string& data, const std::string& sheetID, const Row& onRow);

    static bool ErrorWasThrown();
    static int32_t SheetsProcessed();
};

}  // namespace keepfront
