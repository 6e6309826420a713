#include "engine/core/Files.h"
#include "framework/util/Base64.h"
#include "framework/util/DirectoryUtils.h"
#include "framework/util/FileUtils.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

TEST(FileUtils, ReadsTheStoredFormAndPassesOnEverythingElse) {
    const std::string stored = FileUtils::CompressString(" {\"name\": \"Zoë\"}\n");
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
    EXPECT_FALSE(FileUtils::SaveRawDataToStorage(stage.folder / "a", "b", "secret"));
    ASSERT_EQ(stage.errors.size(), 1u);
    EXPECT_THAT(stage.errors[0], testing::HasSubstr("a/b"));
    EXPECT_THAT(stage.errors[0], testing::Not(testing::HasSubstr("secret")));

    FileUtils::SaveRawDataToStorage(stage.folder / "copy", "old", "");
    DirectoryUtils::CopyDirectory(stage.folder / "a", stage.folder / "copy");
    EXPECT_EQ(ReadFile(stage.folder / "copy" / "b" / "text"), "one");
    EXPECT_FALSE(ReadFile(stage.folder / "copy" / "old"));
}

}  // namespace
}  // namespace keepfront
