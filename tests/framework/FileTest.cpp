/*
 * Checks that texts and bytes survive packing and storing, and that what cannot be written or read
 * is reported by a return value, a logged error or an exception. The disk tests work in the folder
 * of a Stage and mostly read files back with ReadFile, so that FileUtils does not judge its own
 * writing.
 */
#include "engine/core/Files.h"
#include "framework/util/Base64.h"
#include "framework/util/DirectoryUtils.h"
#include "framework/util/FileUtils.h"
#include "tests/Stage.h"

#include <fstream>

namespace keepfront {
namespace {

TEST(FileUtils, ReadsTheStoredFormAndPassesOnEverythingElse) {
    const std::string stored = FileUtils::CompressString(" {\"name\": \"Zoë\"}\n");
    // Half of the text, rounded down to whole groups of four, is still valid Base64, but the gzip
    // in it breaks off: 52 characters would give 26, then 24. Such a text has to come back
    // unchanged.
    const std::string cut = stored.substr(0, stored.size() / 2 / 4 * 4);
    const std::pair<std::string, std::string> cases[] = {
        {stored, "{\"name\": \"Zoë\"}"},
        {"\xEF\xBB\xBF  " + stored + "\r\n", "{\"name\": \"Zoë\"}"},
        {FileUtils::CompressString(""), ""},
        {cut, cut},
        {"{\"name\": 1}", "{\"name\": 1}"},
        {"abcd", "abcd"},  // Base64, but no gzip
        {"", ""},
        // as another program packs it
        {"H4sIAAAAAAACA8tIzcnJBwCGphA2BQAAAA==", "hello"},
    };
    for (auto& [text, plain] : cases) EXPECT_EQ(FileUtils::DecompressString(text), plain) << text;
}

TEST(Base64, KeepsEveryByte) {
    std::string bytes;
    // The checked text grows by a byte each round, from 0 to 255 bytes, so every remainder of a
    // division by three comes up, and with it every kind of padding.
    for (int i = 0; i < 256; i++) {
        EXPECT_EQ(FromBase64(ToBase64(bytes)), bytes) << i;
        bytes += static_cast<char>(i * 7);
    }
    EXPECT_EQ(ToBase64("any carnal pleas"), "YW55IGNhcm5hbCBwbGVhcw==");
    for (const char* text : {"YW5", "YW5!", "Y===", "YW=5", "YW55\n"}) EXPECT_FALSE(FromBase64(text)) << text;
}

TEST(FileUtils, ReportsWhatItCannotWrite) {
    Stage stage;
    EXPECT_TRUE(FileUtils::SaveRawDataToStorage(stage.folder / "a" / "b", "text", "one"));
    // The line before made a folder at a/b, so no file can be written there. The error has to name
    // the path but must not show the content.
    EXPECT_FALSE(FileUtils::SaveRawDataToStorage(stage.folder / "a", "b", "secret"));
    ASSERT_EQ(stage.errors.size(), 1u);
    EXPECT_THAT(stage.errors[0], testing::HasSubstr("a/b"));
    EXPECT_THAT(stage.errors[0], testing::Not(testing::HasSubstr("secret")));

    // A file that was in the target before must be gone after the copy.
    FileUtils::SaveRawDataToStorage(stage.folder / "copy", "old", "");
    DirectoryUtils::CopyDirectory(stage.folder / "a", stage.folder / "copy");
    EXPECT_EQ(ReadFile(stage.folder / "copy" / "b" / "text"), "one");
    EXPECT_FALSE(ReadFile(stage.folder / "copy" / "old"));
}

TEST(FileUtils, WritesWhatOthersRead) {
    Stage stage;
    const std::filesystem::path file = stage.folder / "out" / "text";
    const std::tuple<const char*, const char*, std::optional<std::string>> cases[] = {
        {"Zoë", "ISO-8859-1", "Zo\xEB"},
        {"ë", "UTF-16LE", std::string("\xEB\0", 2)},
        {"Zoë", "ASCII", {}},
        {"Zoë", "Morse", {}},
        {"", "UTF-8", ""},
    };
    for (auto& [text, encoding, written] : cases) {
        // Otherwise a refused encoding would find the text of the case before.
        std::filesystem::remove(file);
        EXPECT_EQ(FileUtils::WriteRawStringToStorage(file, text, encoding), written.has_value());
        EXPECT_EQ(ReadFile(file), written) << encoding;
    }
    EXPECT_EQ(stage.errors.size(), 2u);

    FileUtils::SaveByteArrayToStorage(stage.folder / "bytes", "two", std::array<uint8_t, 2>{0, 255});
    EXPECT_EQ(ReadFile(stage.folder / "bytes" / "two"), std::string("\0\xFF", 2));
    FileUtils::WriteJsonAsTextToStorage(stage.folder / "json", "list", std::vector{1});
    EXPECT_EQ(ReadFile(stage.folder / "json" / "list"), "[\n  1\n]");

    auto mayWrite = [&] {
        return (std::filesystem::status(file).permissions() & std::filesystem::perms::owner_write) !=
               std::filesystem::perms::none;
    };
    FileUtils::ChangeReadonlyAttribute(file, true);
    EXPECT_FALSE(mayWrite());
    FileUtils::ChangeReadonlyAttribute(file, false);
    EXPECT_TRUE(mayWrite());
    EXPECT_NO_THROW(FileUtils::ChangeReadonlyAttribute(stage.folder / "missing", true));
}

TEST(FileUtils, RefusesWhatIsFarTooLong) {
    Stage stage;
    std::ofstream(stage.folder / "long");
    // Stretches the empty file to one byte above the limit, without a text of that length in the
    // test.
    std::filesystem::resize_file(stage.folder / "long", FileUtils::LongestText + 1);
    EXPECT_THROW(FileUtils::LoadStringFromFile(stage.folder, "long", false), std::runtime_error);
}

}  // namespace
}  // namespace keepfront
