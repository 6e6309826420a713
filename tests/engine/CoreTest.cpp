/*
 * Tests the basic tools: reading and writing JSON, named colours, dates, hashes, random numbers,
 * an ordered map and files. ENUM and FIELDS describe the sample types Weather, Record and Logbook,
 * and ReadText and WriteText work on them by name. Logbook starts with some members already
 * filled, so a test can tell what reading replaces, what it merges and what it leaves alone.
 */
#include "engine/core/Colors.h"
#include "engine/core/DateTime.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Ordered.h"
#include "engine/core/Random.h"
#include "engine/core/TextHash.h"
#include "tests/Stage.h"

namespace keepfront {

// Fog has no number of its own and follows Gale as 5; the JSON texts below carry the name instead.
ENUM(Weather, Calm, Gale = 4, Fog)

struct Record : JsonDataClass {
    int a = 0;
    int b = 5;
    FIELDS(a, b)
};

struct Logbook {
    std::vector<int> miles{1, 2, 3};
    OrderedMap<std::string, int> stores{{"rope", 1}, {"oil", 2}};
    std::vector<Record> records{{{}, 1, 1}, {{}, 2, 2}};
    std::map<Weather, float> seen;
    Weather weather = Weather::Calm;
    float depth = 0;
    DateTime written;
    std::optional<Vector3> place;
    int64_t ticks = 0;
    FIELDS(miles, stores, records, seen, weather, depth, written, place, ticks)
};

TEST(Json, FillsWhatAnObjectHolds) {
    Logbook book;
    ReadText(R"({"miles": [7, 8], "stores": {"oil": 9, "tar": 3}, "records": [{"a": 10}, {"b": 20}, {}],
                 "weather": "Fog", "unknown": {"x": []}, "seen": {"Gale": 0.1}, "place": {"x": 1, "y": 2, "z": 3}})",
             book);
    // A list of plain numbers is replaced as a whole, while a map keeps the keys the text leaves
    // out: rope stays 1, oil becomes 9 and tar goes to the end.
    EXPECT_EQ(book.miles, (std::vector{7, 8}));
    EXPECT_EQ(book.stores, (OrderedMap<std::string, int>{{"rope", 1}, {"oil", 9}, {"tar", 3}}));
    ASSERT_EQ(book.records.size(), 3u);
    EXPECT_EQ(book.records[0].b, 1) << "records are merged by position";
    EXPECT_EQ(book.records[2].b, 5);
    EXPECT_EQ(book.weather, Weather::Fog);
    EXPECT_EQ(static_cast<int>(book.weather), 5);

    // JSON has no number for infinity, and the date has seven decimals, so these two show whether
    // anything is lost on the way out and back.
    book.depth = -std::numeric_limits<float>::infinity();
    book.written = DateTime::Parse("2024-05-01T10:22:33.1234567Z");
    Logbook again;
    ReadText(WriteText(book, true), again);
    EXPECT_EQ(WriteText(again), WriteText(book));
    EXPECT_EQ(again.seen[Weather::Gale], 0.1f);
    EXPECT_EQ(again.depth, book.depth);
    EXPECT_EQ(again.written.Text(), "2024-05-01T10:22:33.1234567Z");
}

TEST(Json, RaisesWrongKindsWithTheirPlace) {
    // Each message gives the path to the value. 4000000000 is beyond a 32-bit int, and
    // 9223372036854775808 is 2^63, one more than int64_t holds.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"miles": {"x": 1}})", "log: miles: expected a list, found an object"},
        {R"({"records": [{}, {"a": 1.5}]})",
         "log: records[1].a: expected a whole number in range, found 1.5"},
        {R"({"miles": [4000000000]})", "log: miles[0]: expected a whole number in range, found 4000000000"},
        {R"({"ticks": 9223372036854775808.0})",
         "log: ticks: expected a whole number in range, found 9.223372036854776e+18"},
        {R"({"weather": "Hail"})", "log: weather: 'Hail' is no known name"},
        {R"({"written": "soon"})", "log: written: expected a date, found \"soon\""},
    };
    for (auto& [text, mistake] : cases) {
        Logbook book;
        try {
            ReadText(text, book, "log");
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_STREQ(error.what(), mistake);
        }
    }
}

// Whoever counts how deep a text goes skips no more of it than whoever reads it.
TEST(Json, RefusesWhatIsTooDeepForTheStackAlsoBehindARemark) {
    const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
    // The length of 3 keeps the zero character in the last remark; without it the string would end
    // before that character.
    for (const std::string& remark : {std::string(), std::string("/* */"), std::string("/***/"),
                                      std::string("// \r"), std::string("//\0", 3)}) {
        EXPECT_THROW(JsonDocument(remark + deep), JsonError) << remark;
    }
    EXPECT_NO_THROW(JsonDocument("/* [[ */ [] // ]]"));
}

TEST(Colors, AMistakeIsNamedAndTheOthersAreThere) {
    Stage stage;
    std::filesystem::create_directory(stage.folder / "ui");
    WriteFile(stage.folder / "ui/colors.json", R"({"loss": "FF6B4F", "bone": "#FFFFFF"})");
    Folders::SetContent(stage.folder);
    EXPECT_EQ(NamedColor("bone 50%"), (Color{1, 1, 1, 0.5f}));
    ASSERT_EQ(stage.errors.size(), 1u);
    EXPECT_TRUE(stage.errors[0].starts_with("ui/colors.json: loss: expected a colour"));
}

TEST(DateTime, CountsFromTheFirstYear) {
    EXPECT_EQ(DateTime().Text(), "0001-01-01T00:00:00");
    // A tick is 100 nanoseconds: 719162 days of 864000000000 ticks each.
    EXPECT_EQ(DateTime::Of(1970, 1, 1).ticks, 621355968000000000);
    for (const char* text :
         {"2024-02-29T23:59:59.5", "2000-03-01T00:00:00Z", "1999-12-31T12:00:00.0000001"}) {
        EXPECT_EQ(DateTime::Parse(text).Text(), text);
    }
    EXPECT_EQ(DateTime::Parse("2024-01-01T01:30:00+02:00").Text(), "2023-12-31T23:30:00Z");
}

TEST(TextHash, IsTheSameEverywhere) {
    // Fixed numbers show a change of the algorithm; std::hash gives no promise to be the same in
    // another library.
    EXPECT_EQ(TextHash("SaveSystem"), -72416406);
    EXPECT_EQ(TextHash("PoolManager"), -1459929189);
    EXPECT_EQ(TextHash(""), 371857150);
}

TEST(Random, GoesOnFromTheStateThatWasReadBack) {
    Random random(12345);
    // One number is drawn first, so the state read back is not simply that of a fresh seed.
    random.Value();
    Random copy(random.State());
    for (int i = 0; i < 1000; i++) {
        float value = random.Value();
        EXPECT_EQ(value, copy.Value());
        EXPECT_GE(value, 0);
        EXPECT_LE(value, 1);
        int whole = random.Integer(6);
        EXPECT_EQ(whole, copy.Integer(6));
        EXPECT_TRUE(whole >= 0 && whole < 6);
    }
}

TEST(Ordered, KeepsOrderAndAddressesWhileItGrowsAndShrinks) {
    OrderedMap<int, std::string> map;
    // 7 and 100 share no factor, so i * 7 % 100 meets each key from 0 to 99 once, out of order.
    // Key 49 comes from i = 7. Key 0 is the first one in, but it goes with the even ones, which
    // leaves 7 in front.
    for (int i = 0; i < 100; i++) map[i * 7 % 100] = std::to_string(i);
    std::string* held = map.Find(49);
    for (int i = 0; i < 100; i += 2) map.Remove(i);
    EXPECT_EQ(map.Find(49), held);
    OrderedMap<int, std::string> copy = map;
    map.clear();
    EXPECT_EQ(copy.size(), 50u);
    EXPECT_EQ(copy.begin()->first, 7);
    EXPECT_EQ(copy.At(49), "7");
    EXPECT_THROW(copy.At(2), std::out_of_range);
}

TEST(Files, AFailedWriteLeavesTheOldFileWhole) {
    Stage stage;
    auto file = stage.folder / "log.txt";
    EXPECT_FALSE(ReadFile(file));
    WriteFile(file, "first");
    // A directory takes the name that WriteFile needs for its new text, so the write fails before
    // the old file is touched.
    std::filesystem::create_directory(stage.folder / "log.txt.new");
    EXPECT_THROW(WriteFile(file, "second"), std::system_error);
    EXPECT_EQ(ReadFile(file), "first");
    EXPECT_THROW(ReadFile(stage.folder), std::system_error);
}

}  // namespace keepfront
