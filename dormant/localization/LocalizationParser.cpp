/*
 * Turns comma-separated text into rows for a callback and keeps track of how a run of several
 * sheets went. The error flag and the counter carry over from sheet to sheet until Begin resets
 * them.
 */
#include "dormant/localization/LocalizationParser.h"

#include "engine/core/Log.h"
#include "engine/core/ProcessState.h"

namespace keepfront {

struct ParserState {
    bool errorWasThrown = false;
    int32_t sheetsProcessed = 0;
};
static ProcessState<ParserState> parser;

void LocalizationParser::Begin() { *parser = {}; }
bool LocalizationParser::ErrorWasThrown() { return parser->errorWasThrown; }
int32_t LocalizationParser::SheetsProcessed() { return parser->sheetsProcessed; }

void LocalizationParser::OnSheetRequestResolved(const std::optional<std::string>& data,
                                                const std::string& sheetID, const Row& onRow) {
    if (!data) {
        parser->errorWasThrown = true;
        return;
    }
    try {
        ParseDownloadedString(*data, sheetID, onRow);
        parser->sheetsProcessed++;
    } catch (const std::exception& error) {
        // The flag is set before the exception goes on to the caller, and the sheet isn't counted.
        // This covers exceptions from onRow too.
        parser->errorWasThrown = true;
        Log::Error("Exception thrown when parsing localization : {}", error.what());
        throw;
    }
}

void LocalizationParser::ParseDownloadedString(const std::string& data, const std::string& sheetID,
                                               const Row& onRow) {
    std::string field;
    std::vector<std::string> row;
    int32_t line = 0;
    bool inQuotes = false, wasQuoted = false;
    auto endField = [&] {
        // The outer quotes are still part of the field here: "a,b" has five characters, and
        // substr(1, 3) leaves a,b.
        if (wasQuoted && field.size() > 1) field = field.substr(1, field.size() - 2);
        row.push_back(std::exchange(field, {}));
        wasQuoted = false;
    };
    auto endRow = [&] {
        endField();
        onRow(sheetID, line++, std::exchange(row, {}));
    };
    for (size_t i = 0; i < data.size(); i++) {
        // Inside quotes a line break belongs to the field, as a comma does.
        if (data[i] == '\r' && !inQuotes) {
            endRow();
            i++;  // the line feed behind it
            continue;
        }
        if (data[i] == '"') {
            wasQuoted = true;
            inQuotes = !inQuotes;
        }
        if (data[i] == ',' && !inQuotes) {
            endField();
        } else {
            field += data[i];
        }
    }
    // The last row needs no line break behind it to be passed on; empty data gives no row at all.
    if (!data.empty()) endRow();
}

}  // namespace keepfront
