/*
 * Builds small workbooks in memory, writes them to the stage's folder and compares what the reader
 * makes of them with texts. Zip packs named parts into archive bytes, Workbook supplies the parts
 * around the rows under test, and the fixture turns either the rows or the error into one string.
 * The same kind of bytes is then spoilt and cut to see how bad input ends.
 */
#include "dormant/data/ExcelImporterDefinitions.h"
#include "dormant/data/ExcelReader.h"
#include "dormant/data/ZipArchive.h"
#include "engine/core/Files.h"
#include "framework/util/Base64.h"
#include "tests/Stage.h"

#include <zlib.h>

namespace keepfront {
namespace {

using Parts = std::map<std::string, std::string>;

// A zip archive that packs nothing.
std::string Zip(const Parts& parts) {
    std::string files, contents;
    // Appends each number with its lowest byte first, in as many bytes as its length says: {20, 2}
    // becomes 20, 0. The zip format demands this order whatever the machine's own is.
    auto add = [](std::string& to, std::initializer_list<std::pair<size_t, int>> numbers) {
        for (auto [number, length] : numbers) {
            for (; length > 0; length--, number >>= 8) to += static_cast<char>(number);
        }
    };
    for (auto& [name, text] : parts) {
        // The offset has to be taken before the entry is appended, as the directory points to the
        // start of its local header.
        size_t at = files.size(), size = text.size();
        size_t check = crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(size));
        std::string facts;
        add(facts, {{20, 2}, {0, 4}, {0, 4}, {check, 4}, {size, 4}, {size, 4}, {name.size(), 2}, {0, 2}});
        files += "PK\3\4" + facts + name + text;
        // The length is given because this piece ends in a zero byte, which a plain C string would
        // lose.
        contents += std::string("PK\1\2\24\0", 6) + facts;
        add(contents, {{0, 2}, {0, 2}, {0, 2}, {0, 4}, {at, 4}});
        contents += name;
    }
    std::string end = "PK\5\6";
    add(end, {{0, 4}, {parts.size(), 2}, {parts.size(), 2}, {contents.size(), 4}, {files.size(), 4}, {0, 2}});
    return files + contents + end;
}

// Notes has a target from the archive's root and Prices one relative to xl, and the workbook's
// tags carry a prefix, so the reader has to resolve both kinds and look past prefixes. The second
// shared string is split into two runs that join to "Barrel & Co".
Parts Workbook(const std::string& rows) {
    return {{"xl/workbook.xml", R"(<?xml version="1.0"?><x:workbook xmlns:x="m" xmlns:r="o"><x:sheets>
                 <x:sheet name="Notes" sheetId="1" r:id="r1"/><x:sheet name="Prices" sheetId="2" r:id="r7"/>
             </x:sheets></x:workbook>)"},
            {"xl/_rels/workbook.xml.rels", R"(<Relationships>
                 <Relationship Id="r1" Target="/xl/notes.xml"/><Relationship Id="r7" Target="sheets/2.xml"/>
             </Relationships>)"},
            {"xl/sharedStrings.xml",
             "<sst><si><t>Tower</t></si><si><r><t>Barrel </t></r><r><t>&amp; Co</t></r></si></sst>"},
            {"xl/notes.xml", "<worksheet><sheetData/></worksheet>"},
            {"xl/sheets/2.xml", "<worksheet><sheetData>" + rows + "</sheetData></worksheet>"}};
}

class Spreadsheet : public Stage, public testing::Test {
protected:
    std::string Read(const std::string& bytes, std::vector<std::string> sheets = {"Notes", "Prices"}) {
        WriteFile(folder / "list.xlsx", bytes);
        std::string all;
        ExcelReader::ImportData(folder / "list.xlsx", sheets, [&](int32_t row, const auto& cells) {
            all += fmt::format("{}:{} ", row, fmt::join(cells, "|"));
        });
        return all;
    }
    // A successful read puts "read: " in front, which no expected message begins with, so input
    // that is wrongly accepted fails the comparison. Exceptions of other kinds pass through and
    // fail the test.
    std::string MistakeIn(const std::string& bytes, std::vector<std::string> sheets = {"Prices"}) {
        try {
            return "read: " + Read(bytes, std::move(sheets));
        } catch (const std::runtime_error& error) {
            return error.what();
        }
    }
};

TEST_F(Spreadsheet, GivesRowsOfTexts) {
    // Row numbers come out from zero, so r="9" gives 8, and the gap at B1 becomes an empty text.
    // Rows and cells without r count on from the one before.
    const std::pair<const char*, const char*> cases[] = {
        {R"(<row r="1"><c r="A1" t="s"><v>1</v></c><c r="C1"><v>2.50</v></c></row>
            <row r="9"><c r="A9" t="inlineStr"><is><t>far</t></is></c><c r="B9" s="3"/></row>)",
         "0:Barrel & Co||2.5 8:far| "},
        {R"(<row><c t="str"><v>a</v></c><c><v>1E3</v></c></row><row/><row><c t="s"><v>0</v></c></row>)",
         "0:a|1000 1: 2:Tower "},
    };
    for (auto& [rows, texts] : cases) EXPECT_EQ(Read(Zip(Workbook(rows))), texts);
    EXPECT_TRUE(errors.empty());

    EXPECT_EQ(Read(Zip(Workbook(R"(<row r="3"><c r="A3" t="b"><v>1</v></c><c r="B3"><f>1+1</f><v>2</v></c>
                                   <c r="C3"><v>3</v></c></row>)"))),
              "2:||3 ")
        << "what isn't read shifts nothing";
    // The boolean and the formula are logged, one error each, and leave empty cells, so 3 stays in
    // the third column.
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_TRUE(errors[1].ends_with("list.xlsx | Prices | Row : 2 | Column 1")) << errors[1];
}

TEST_F(Spreadsheet, NamesFileAndPlaceOfWhatIsWrong) {
    // The row numbered 0 has none before it: taking one off wraps around to 4294967295, and that
    // is what its message shows.
    const std::pair<const char*, const char*> cells[] = {
        {R"(<row r="1"><c r="B1" t="s"><v>2</v></c></row>)", "Prices B1: 2 is beyond the end"},
        {R"(<row r="1"><c r="B1"><v>2x</v></c></row>)", "Prices B1: '2x' is no number"},
        {R"(<row r="1"><c r="ZZZZ1"><v>2</v></c></row>)", "Prices ZZZZ1: there is no such cell"},
        {R"(<row r="0"/>)", "xl/sheets/2.xml: 4294967295 is beyond the end"},
        {R"(<row r="1">)", "xl/sheets/2.xml: byte "},
    };
    const std::string file = (folder / "list.xlsx: ").string();
    for (auto& [rows, mistake] : cells)
        EXPECT_THAT(MistakeIn(Zip(Workbook(rows))), testing::StartsWith(file + mistake));
    EXPECT_EQ(MistakeIn(Zip(Workbook("")), {"Costs"}), file + "xl/workbook.xml: there is no sheet 'Costs'");
    EXPECT_EQ(MistakeIn(Zip({{"mimetype", "text"}})), file + "xl/workbook.xml: missing");
    EXPECT_EQ(MistakeIn("a,b,c"), file + "end: no zip archive");

    // Wherever a byte is wrong or the file ends, it is read or refused.
    const std::string whole = Zip(Workbook(R"(<row r="1"><c r="A1"><v>1</v></c></row>)"));
    // A flipped byte may still leave a readable file, so that result isn't compared; it only must
    // not crash or throw another kind of exception. A file cut short must be refused each time.
    for (size_t i = 0; i < whole.size() - 2; i += 3) {
        std::string spoilt = whole;
        spoilt[i] = static_cast<char>(~spoilt[i]);
        MistakeIn(spoilt);
        EXPECT_THAT(MistakeIn(whole.substr(0, i)), testing::StartsWith(file)) << i;
    }
}

TEST_F(Spreadsheet, ReadsPackedArchives) {
    // as another program packs it
    WriteFile(
        folder / "packed.zip",
        *FromBase64(
            "UEsDBBQAAAAIAAAAIQBAoUawFAAAACgAAAAIAAAAdGlkZS50eHTLyEzPUCjJTEnVUcjJL4eyMjAFAVBLAQIUAxQAAAAIAAAA"
            "IQBAoUawFAAAACgAAAAIAAAAAAAAAAAAAACAAQAAAAB0aWRlLnR4dFBLBQYAAAAAAQABADYAAAA6AAAAAAA="));
    EXPECT_EQ(ZipArchive(folder / "packed.zip").Read("tide.txt"), "high tide, low tide, high tide, low tide");
}

TEST(ExcelImporterDefinitions, StandInJson) {
    ExcelImporterDefinitionsSettings settings;
    const std::string text =
        R"({"excelImporterDefinitions":[{"verboseLogging":true,"importerTypeAsString":"Prices","allSheets":)"
        R"([{"SourceFilePath":"list.xlsx","SheetDefinitions":{"Prices":{"IsTargetACollection":true,)"
        R"("CollectionFieldNameOverride":"","ColumnDefinitions":{"cost":{}}}}}]}]})";
    ReadText(text, settings);
    EXPECT_EQ(WriteText(settings), text);
}

}  // namespace
}  // namespace keepfront
