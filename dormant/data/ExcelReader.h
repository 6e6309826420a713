#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace keepfront {

// Reads the sheets of an .xlsx file.
class ExcelReader {
public:
    // Rows count from 0; absent ones are left out. Formulas, dates and the like read as empty, with
    // a warning. A file that cannot be read raises an error that names the place.
    using Callback = std::function<void(int32_t row, const std::vector<std::string>& cells)>;
    static void ImportData(const std::filesystem::path& file, const std::vector<std::string>& sheetNames,
                           const Callback& callback);
};

}  // namespace keepfront
