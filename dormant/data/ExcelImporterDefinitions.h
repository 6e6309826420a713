#pragma once

#include "framework/util/SerializableDictionary.h"

namespace keepfront {

// What an import takes from which sheets, as designers write it. Sheets and columns stand by their names.
struct ExcelImporterColumnDefinition {
    FIELDS()
};

struct ExcelImporterSheetDefinition {
    bool IsTargetACollection = false;
    std::string CollectionFieldNameOverride;
    SerializableDictionary<std::string, ExcelImporterColumnDefinition> ColumnDefinitions;
    FIELDS(IsTargetACollection, CollectionFieldNameOverride, ColumnDefinitions)
};

struct ExcelImporterFileDefinition {
    std::string SourceFilePath;
    SerializableDictionary<std::string, ExcelImporterSheetDefinition> SheetDefinitions;
    FIELDS(SourceFilePath, SheetDefinitions)
};

struct ExcelImporterDefinition {
    bool verboseLogging = false;
    std::string importerTypeAsString;  // the class that takes the rows
    std::vector<ExcelImporterFileDefinition> allSheets;
    FIELDS(verboseLogging, importerTypeAsString, allSheets)
};

struct ExcelImporterDefinitionsSettings {
    std::vector<ExcelImporterDefinition> excelImporterDefinitions;
    FIELDS(excelImporterDefinitions)
};

}  // namespace keepfront
