/*
 * Unpacks a workbook and hands the rows of the wanted sheets to a callback, with each cell as
 * text. A Workbook first loads the shared texts, as cells refer to them by index; Read then finds
 * the sheet's part by way of the workbook and its relationships. The parts take turns in one XML
 * document, so nodes are good only until the next Load. Rows are delivered while reading, so an
 * error may come after some have already gone out.
 */
#include "dormant/data/ExcelReader.h"

#include "dormant/data/ZipArchive.h"
#include "framework/logging/LoggingExtensions.h"
#include "framework/util/ActionExtensions.h"

#include <charconv>
#include <pugixml.hpp>

namespace keepfront {

using Xml = pugi::xml_node;
using Cells = std::vector<std::string>;

// The size of a sheet in this format. The limits also keep a bad reference from asking for a giant
// row.
static constexpr size_t ColumnLimit = 16384, RowLimit = 1048576;

// Some programs write "x:row" for "row".
template <class Named>
static bool Is(const Named& one, std::string_view name) {
    // Without a colon find gives npos, and npos + 1 is 0, so the whole name is compared.
    std::string_view full = one.name();
    return full.substr(full.find(':') + 1) == name;
}

static std::vector<Xml> All(const Xml& parent, std::string_view name) {
    std::vector<Xml> found;
    std::ranges::copy_if(parent, std::back_inserter(found), [&](const Xml& one) { return Is(one, name); });
    return found;
}

// An empty node when there is none. pugixml answers questions to such a node with empty values, so
// the calls can be chained without checks.
static Xml First(const Xml& parent, std::string_view name) {
    return parent.find_child([&](const Xml& one) { return Is(one, name); });
}

static std::string Attribute(const Xml& node, std::string_view name) {
    return node.find_attribute([&](const pugi::xml_attribute& one) { return Is(one, name); }).value();
}

// A text may consist of several runs, each in a style of its own.
static std::string TextOf(const Xml& node) {
    // Only direct children named "t" and "r" count, which leaves phonetic hints out.
    std::string text = First(node, "t").text().get();
    for (const Xml& run : All(node, "r")) text += First(run, "t").text().get();
    return text;
}

class Workbook {
public:
    explicit Workbook(const std::filesystem::path& file) : file(file), archive(file) {
        // A workbook without shared texts may lack this part.
        if (!archive.Has("xl/sharedStrings.xml")) return;
        Load("xl/sharedStrings.xml");
        for (const Xml& item : All(part.document_element(), "si")) sharedTexts.push_back(TextOf(item));
    }

    void Read(const std::string& sheet, const ExcelReader::Callback& callback) {
        Load(PartOf(sheet));
        size_t next = 0;
        for (const Xml& row : All(First(part.document_element(), "sheetData"), "row")) {
            std::string number = Attribute(row, "r");
            // Rows are numbered from 1 in the file; one without a number follows the row before
            // it. A number of 0 wraps round to 4294967295 and is refused by Within.
            size_t index = Within(number.empty() ? next : NumberOf<uint32_t>(number) - 1, RowLimit);
            next = index + 1;
            SafeInvoke(callback, static_cast<int32_t>(index), CellsOf(row, sheet, index));
        }
    }

private:
    std::filesystem::path file;
    ZipArchive archive;
    pugi::xml_document part;
    std::string place;  // in the file, for errors
    Cells sharedTexts;

    void Load(const std::string& name) {
        // Set before reading, so that later errors name this part.
        place = name;
        std::string text = archive.Read(name);
        // The parser keeps a copy of the text, so the local string may go. The whitespace option
        // preserves a text that consists of nothing but blanks.
        auto result =
            part.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
        if (!result) archive.Fail(name, fmt::format("byte {}: {}", result.offset, result.description()));
    }

    std::string PartOf(const std::string& sheet) {
        Load("xl/workbook.xml");
        std::string id;
        for (const Xml& one : All(First(part.document_element(), "sheets"), "sheet")) {
            // Is drops the prefix, so this finds "r:id". It is copied into a string because the
            // next Load discards these nodes.
            if (Attribute(one, "name") == sheet) id = Attribute(one, "id");
        }
        if (id.empty()) archive.Fail(place, "there is no sheet '" + sheet + "'");
        Load("xl/_rels/workbook.xml.rels");
        std::string target;
        for (const Xml& one : All(part.document_element(), "Relationship")) {
            if (Attribute(one, "Id") == id) target = Attribute(one, "Target");
        }
        // A leading slash counts from the root of the archive; other targets are relative to "xl",
        // so "worksheets/sheet1.xml" becomes "xl/worksheets/sheet1.xml".
        return target.starts_with('/') ? target.substr(1) : "xl/" + target;
    }

    template <class T>
    T NumberOf(std::string_view text) const {
        T number = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error != std::errc() || end != text.data() + text.size())
            archive.Fail(place, fmt::format("'{}' is no number", text));
        return number;
    }

    size_t Within(size_t number, size_t limit) const {
        if (number >= limit) archive.Fail(place, fmt::format("{} is beyond the end", number));
        return number;
    }

    // "AB12" is the cell 27 of its row.
    size_t ColumnOf(const std::string& reference) const {
        size_t column = 0;
        for (char letter : reference) {
            // Stops at the first digit, and also once past the limit, before a long row of letters
            // could overflow the sum. For "AB" it runs 1, then 1 * 26 + 2 = 28, which is 27
            // counted from 0.
            if (letter < 'A' || letter > 'Z' || column > ColumnLimit) break;
            column = column * 26 + letter - 'A' + 1;
        }
        if (column < 1 || column > ColumnLimit) archive.Fail(place, "there is no such cell");
        return column - 1;
    }

    Cells CellsOf(const Xml& row, const std::string& sheet, size_t index) {
        Cells cells;
        for (const Xml& cell : All(row, "c")) {
            std::string reference = Attribute(cell, "r");
            place = sheet + " " + reference;
            size_t column = reference.empty() ? cells.size() : ColumnOf(reference);
            // Gaps are filled with empty texts: a row with only A and C gives three cells. A kind
            // that isn't read keeps its empty place too, so the columns behind it don't shift.
            if (column >= cells.size()) cells.resize(column + 1);
            if (auto text = ValueOf(cell)) {
                cells[column] = *text;
            } else {
                LogWarning(ExcelReader(),
                           "Type of cell data not handled by the parser {} | {} | Row : {} | Column {}",
                           file.string(), sheet, index, column);
            }
        }
        return cells;
    }

    // Nothing for a kind that isn't read.
    std::optional<std::string> ValueOf(const Xml& cell) const {
        std::string type = Attribute(cell, "t"), value = First(cell, "v").text().get();
        // Comes before the look at the value, since a formula cell may also carry its last result.
        if (First(cell, "f")) return {};
        if (type == "inlineStr") return TextOf(First(cell, "is"));
        if (value.empty()) return "";
        // The value is an index into the shared texts, checked because it comes from the file.
        if (type == "s") return sharedTexts[Within(NumberOf<uint32_t>(value), sharedTexts.size())];
        if (type == "str") return value;
        if (!type.empty() && type != "n") return {};
        // The way through a double gives the shortest text for the number: "0.10000000000000001"
        // becomes "0.1".
        return fmt::format("{}", NumberOf<double>(value));
    }
};

void ExcelReader::ImportData(const std::filesystem::path& file, const std::vector<std::string>& sheetNames,
                             const Callback& callback) {
    Workbook workbook(file);
    for (const std::string& sheet : sheetNames) workbook.Read(sheet, callback);
}

}  // namespace keepfront
