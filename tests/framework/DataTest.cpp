/*
 * Checks how data objects are found, written, read and brought up to date, and how versions and
 * dictionaries are read from text. A registry put into Assets lists the root data and the sub data
 * that the handler searches. Almanac plays one program start after another over the same cache
 * folder, with Observatory as the server, so that the program's own, the kept and the published
 * version of one object can compete. The last tests compare version numbers and read dictionaries
 * in their two forms.
 */
#include "dormant/data/DataVersions.h"
#include "dormant/data/SubDataConverter.h"
#include "engine/Application.h"
#include "engine/core/Files.h"
#include "framework/save/SaveServer.h"
#include "framework/util/SerializableDictionary.h"
#include "tests/Stage.h"
#include "tests/framework/Lighthouse.h"

namespace keepfront {
namespace {

// The values given here are the program's own; a test that reads height 1 knows that nothing else
// was applied.
struct Tides : ManagedData<Tides> {
    int32_t height = 1;
    std::vector<int32_t> hours{6, 18};
    FIELDS(height, hours)
};
// Adds nothing to its base. It exists to show that a search for Tides doesn't take a derived
// class.
struct SpringTides : Tides {};
struct Lantern : ManagedSubData {
    int32_t range = 0;
    std::string color = "white";
    FIELDS(range, color)
};
struct StormLantern : Lantern {};

// Assets owns the item and the caller gets a plain pointer. Putting a second item under the same
// id destroys the first, so pointers to that one must not be used any more. Only sub data carries
// the id in itself.
template <class T>
static T* Author(const std::string& id) {
    auto item = std::make_unique<T>();
    if constexpr (std::is_base_of_v<ManagedSubData, T>) item->uniqueID = id;
    return Assets::Put("Data/" + id, std::move(item));
}

TEST(ManagedData, IsFoundByItsExactClassAndById) {
    Stage stage;
    EXPECT_EQ(ManagedDataHandler::GetSubDataFromUniqueID("red"), nullptr) << "no registry, no data";

    auto* registry = Assets::Put(ManagedDataHandler::RegistryPath, std::make_unique<ManagedDataResources>());
    registry->dataObjects = {Author<SpringTides>("spring")};
    registry->subDataObjects = {Author<Lantern>("red"), Author<StormLantern>("storm"),
                                Author<Lantern>("blue")};
    // SpringTides is a Tides for C++ but not for the registry, which wants the exact class. Of two
    // that fit, the first in the list counts, as the next lines show.
    EXPECT_EQ(registry->GetRootData<Tides>(), nullptr);
    Tides* tides = Author<Tides>("tides");
    registry->dataObjects.push_back(tides);
    registry->dataObjects.push_back(Author<Tides>("others"));
    EXPECT_EQ(registry->GetRootData<Tides>(), tides);

    auto lanterns = registry->GetSubDataOfType<Lantern>();
    ASSERT_EQ(lanterns.size(), 2u);
    EXPECT_EQ(lanterns[1], ManagedDataHandler::GetSubDataFromUniqueID("blue"));

    // Another one of the same id.
    auto* storm = Assets::Put("Data/blue storm", std::make_unique<StormLantern>());
    storm->uniqueID = "blue";
    // At the front, it comes before the lantern of the same id. A search by id alone takes the
    // first match; with a class the search goes on to the one whose class fits too.
    registry->subDataObjects.insert(registry->subDataObjects.begin(), storm);
    EXPECT_EQ(ManagedDataHandler::GetSubDataFromUniqueID("blue"), storm);
    EXPECT_EQ(ManagedDataHandler::GetSubDataFromUniqueID<Lantern>("blue"), lanterns[1]);
    EXPECT_EQ(ManagedDataHandler::GetSubDataFromUniqueID<Lantern>("storm"), nullptr);

    Author<Lantern>("red")->uniqueID = "green";  // takes the other's place, which is destroyed
    EXPECT_EQ(ManagedDataHandler::GetSubDataFromUniqueID("red"), nullptr);
    // There were four entries; the one whose lantern was destroyed has been taken out. The new
    // lantern "green" was never listed.
    EXPECT_EQ(registry->subDataObjects.size(), 3u);
}

struct Pier {
    Ref<Lantern> light;
    FIELDS(light)
};

TEST(ManagedData, IsReferredToByWhatItHolds) {
    Stage stage;
    auto* registry = Assets::Put(ManagedDataHandler::RegistryPath, std::make_unique<ManagedDataResources>());
    Lantern* red = Author<Lantern>("red");
    registry->subDataObjects = {red};
    Pier pier{red};
    red->range = 5;
    // The reference is written as a string that holds the JSON of the whole object, with its id at
    // the end, by which it is found again on reading.
    const std::string text = WriteText(pier);
    EXPECT_EQ(text, R"({"light":"{\"range\":5,\"color\":\"white\",\"uniqueID\":\"red\"}"})");

    red->range = 0;
    red->color = "red";
    Pier read;
    // Reading changes the shared lantern that has this id, not a copy. Only the fields that are
    // named change: range becomes 7, and color, which is missing, stays.
    ReadText(R"({"light": "{\"range\": 7, \"uniqueID\": \"red\"}"})", read);
    EXPECT_EQ(read.light, red);
    EXPECT_EQ(red->range, 7);
    EXPECT_EQ(red->color, "red");

    // The color stands before the range that fails, so it would already be changed if the fields
    // were set one by one.
    EXPECT_THROW(
        ReadText(R"({"light": "{\"color\": \"?\", \"range\": \"far\", \"uniqueID\": \"red\"}"})", read),
        JsonError);
    EXPECT_EQ(red->color, "red") << "a mistake changes nothing";
    // Nobody in the registry has this id, so the reference gets a new lantern of its own.
    ReadText(R"({"light": "{\"range\": 3, \"uniqueID\": \"green\"}"})", read);
    ASSERT_TRUE(read.light && read.light != red);
    EXPECT_EQ(read.light->range, 3);
    ReadText(R"({"light": null})", read);
    EXPECT_FALSE(read.light);
}

// A server with almanacs.
struct Observatory : IDataFeeder {
    // Shared by all instances, since each start makes a new feeder, which has to find what was
    // published before it.
    static inline StaticData files;
    bool UseThisFeeder() const override { return true; }
    std::string VersionsFileName() const override { return "index"; }
    void GetStaticData(const std::vector<std::string>&, std::function<void(const StaticData&)> onSuccess,
                       std::function<void()> onFailure) override {
        // Answers within the call, without a frame in between, and hands over all files whichever
        // were asked for. Having none counts as a failure, as if there were no server.
        files.empty() ? onFailure() : onSuccess(files);
    }
};

// One start of a program that has tides.
class Almanac : public Stage {
public:
    Tides* tides = nullptr;
    // The folder belongs to the base, which is made first. It outlasts Restart, so what one start
    // keeps the next one finds.
    std::filesystem::path cache = folder / "ManagedData";

    // Login, save interface, feeder and registry have to be in place before Process starts. The
    // tides are made anew each time and begin with the program's own values, so whatever differs
    // afterwards came from the cache or the server.
    void Open(int32_t nativeVersion, std::string saveKey = "tides", bool isDeferred = false) {
        Restart();
        errors.clear();
        SaveServer::BindLogin({.isLoggedIn = [] { return true; }, .createSaveInterface = {}});
        SaveServer::BindSaveInterface<Lighthouse>();
        ManagedDataHandler::SetDataFeeder(std::make_unique<Observatory>());
        auto* registry =
            Assets::Put(ManagedDataHandler::RegistryPath, std::make_unique<ManagedDataResources>());
        tides = Author<Tides>("tides");
        tides->saveKey = std::move(saveKey);
        tides->nativeVersion = nativeVersion;
        tides->defferedServerLoading = isDeferred;
        registry->dataObjects = {tides, Author<MinimumDeviceVersions>("program")};
        Routines::Start(ManagedDataHandler::Process());
        Frames(3);
    }

    static void Publish(int32_t version, std::string json) {
        // The index bears the name that the feeder gives for its versions file, and its id "tides"
        // matches the save key.
        Observatory::files = {
            {"index", fmt::format(R"({{"versions": [{{"id": "tides", "version": {}}}]}})", version)},
            {"tides", std::move(json)}};
    }
};

TEST(ManagedData, TheNewestVersionCounts) {
    Almanac almanac;
    // The starts build on one another. The second leaves version 2 in the cache, which the third
    // uses without a server and the fourth passes over, as its program has 3. The fifth offers 4
    // with hours that aren't a list; the height before them isn't taken over either, and the sixth
    // can still load 4.
    struct {
        int32_t native, server;
        const char* json;
        int32_t height;
        const char* why;
    } const starts[] = {
        {1, 0, "", 1, "the program's own"},
        {1, 2, R"({"height": 2, "hours": [7]})", 2, "the server's"},
        {1, 0, "", 2, "the one that was kept"},
        {3, 2, R"({"height": 2})", 1, "a newer program's own"},
        {3, 4, R"({"height": 4, "hours": "noon"})", 1, "what doesn't fit changes nothing"},
        {3, 4, R"({"height": 4})", 4, "until it is mended"},
    };
    for (auto& [native, server, json, height, why] : starts) {
        SCOPED_TRACE(why);
        Observatory::files.clear();
        if (server > 0) Almanac::Publish(server, json);
        almanac.Open(native);
        EXPECT_EQ(almanac.tides->height, height);
        EXPECT_TRUE(almanac.tides->initialized && ManagedDataHandler::DataManagementComplete());
        // The comparison turns the search into 0 or 1: one error for the file with "noon", none
        // for the others.
        EXPECT_EQ(almanac.errors.size(), std::string_view(json).find("noon") != std::string_view::npos);
    }

    Observatory::files.clear();
    // A kept file that can't be read must not stop the start; the program's own values remain.
    WriteFile(almanac.cache / "tides.json", "broken");
    WriteFile(almanac.cache / "moon.json", "{}");
    almanac.Open(3);
    EXPECT_EQ(almanac.tides->height, 1);
    EXPECT_FALSE(std::filesystem::exists(almanac.cache / "moon.json")) << "nobody has this key";
    // Version 8 is newer than the program's 3 both times, so only the appVersion decides: what
    // another version of the program has kept isn't used.
    for (auto [version, height] : {std::pair("0.0.9", 1), std::pair(Application::Version(), 9)}) {
        WriteFile(almanac.cache / "tides.json", R"({"height": 9})");
        WriteFile(
            almanac.cache / "Versions.json",
            fmt::format(R"({{"versions": [{{"id": "tides", "version": 8}}], "appVersion": "{}"}})", version));
        almanac.Open(3);
        EXPECT_EQ(almanac.tides->height, height) << "kept by " << version;
    }

    ManagedDataHandler::DeleteAll();
    EXPECT_TRUE(std::filesystem::is_empty(almanac.cache));
    almanac.Open(1, "../tides");
    EXPECT_FALSE(std::filesystem::exists(almanac.folder / "tides.json"));
}

TEST(ManagedData, SomeWaitsUntilItIsAskedFor) {
    Almanac almanac;
    // The server may send its text compressed as well as plain.
    Almanac::Publish(2, FileUtils::CompressString(R"({"height": 2})"));
    almanac.Open(1, "tides", true);
    EXPECT_EQ(almanac.tides->height, 1);
    ASSERT_TRUE(ManagedDataHandler::RequiresDefferedServerLoading(*almanac.tides));
    int answers = 0;
    // The first routine loads within its start, as the server answers at once, so no frames are
    // needed. The second finds nothing left to load and doesn't call back.
    for (int i = 0; i < 2; i++)
        Routines::Start(ManagedDataHandler::LoadManualServerLoadingData(almanac.tides, [&] { answers++; }));
    EXPECT_EQ(almanac.tides->height, 2);
    EXPECT_EQ(answers, 1);
    Observatory::files.clear();
    almanac.Open(1);
    // What was loaded on request has been kept too, and serves the next start without a server.
    EXPECT_EQ(almanac.tides->height, 2);
}

TEST(MinimumDeviceVersions, ComparesPartByPart) {
    // Version, minimum, and whether it is enough. Parts are compared as numbers, so 10 is above 9,
    // and an equal version is enough despite the method's name. A part that isn't a number doesn't
    // make the version too low, and without a minimum any version will do.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"1.10.0", "1.9.5", true}, {"1.9.5", "1.10", false}, {"1.2", "1.2", true},
        {"1.x.3", "1.5.2", true},  {"2", "1.9", true},       {"0.1.0", "", true},
    };
    for (auto& [version, minimum, isEnough] : cases) {
        MinimumDeviceVersions versions;
        versions.minimumAndroidVersion = minimum;
        EXPECT_EQ(versions.IsVersionHigherThan(version), isEnough) << version << ", " << minimum;
    }

    VersionNumber number;
    ReadText(R"("1.10")", number);
    // VersionNumber is stricter: of two with equal beginnings the one with fewer parts is lower,
    // so 1.10 is below 1.10.0, and text that isn't made of numbers is refused.
    EXPECT_TRUE(number > VersionNumber("1.9.5") && number < VersionNumber("1.10.0"));
    EXPECT_EQ(WriteText(number), R"("1.10")");
    for (const char* wrong : {R"("1.x")", R"("1..2")", R"("-1")"})
        EXPECT_THROW(ReadText(wrong, number), JsonError);

    Stage stage;
    auto* registry = Assets::Put(ManagedDataHandler::RegistryPath, std::make_unique<ManagedDataResources>());
    auto* program = Author<MinimumDeviceVersions>("program");
    // Far above the program's own version, so Process tells the listener which one is needed and
    // doesn't complete.
    program->minimumAndroidVersion = "99.1";
    registry->dataObjects = {program};
    std::string needed;
    ManagedDataHandler::OnNewerVersionRequired() += [&](const std::string& version) { needed = version; };
    Routines::Start(ManagedDataHandler::Process());
    stage.Frames(3);
    EXPECT_EQ(needed, "99.1");
    EXPECT_FALSE(ManagedDataHandler::DataManagementComplete());
}

using Switches = SerializableDictionary<std::string, bool>;

TEST(SerializableDictionary, ReadsBothOfItsForms) {
    // The pairs are written in the order in which they were added, not sorted.
    Switches switches{{"nl", true}, {"en", false}};
    EXPECT_EQ(WriteText(switches), R"({"nl":true,"en":false})");
    EXPECT_EQ(WriteText(switches.ToLists()), R"({"keys":["nl","en"],"values":[true,false]})");
    EXPECT_EQ(WriteText(Switches().ToLists()), R"({"keys":[],"values":[]})");
    for (const std::string& text : {WriteText(switches), WriteText(switches.ToLists())}) {
        Switches read;
        ReadText(text, read);
        EXPECT_EQ(read, switches) << text;
    }

    SerializableDictionary<std::string, std::vector<int>> roads;
    // The names look like the form with two lists, but here the keys aren't strings and the values
    // aren't lists of numbers, so it is read as a plain table.
    ReadText(R"({"keys": [1], "values": [2, 3]})", roads);
    EXPECT_EQ(roads.At("values"), (std::vector{2, 3})) << "a table of lists may have such keys";
}

TEST(SerializableDictionary, RefusesListsThatDoNotMatch) {
    // The last number is how many entries are left after the failure. The old one is gone in both
    // cases. Lists of different length add nothing; with a key given twice the first "a" stays and
    // "b" is never reached.
    const std::tuple<const char*, const char*, size_t> cases[] = {
        {R"({"keys": ["a", "b"], "values": [true]})",
         "There are 2 keys and 1 values after deserialization. Make sure that both keys and values are of "
         "the "
         "same length.",
         0},
        {R"({"keys": ["a", "a", "b"], "values": [true, false, true]})",
         "An item with the same key has already been added: a", 1},
    };
    for (auto& [text, mistake, kept] : cases) {
        Switches switches{{"old", true}};
        try {
            ReadText(text, switches);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_STREQ(error.what(), mistake);
        }
        EXPECT_EQ(switches.size(), kept);
    }
}

}  // namespace
}  // namespace keepfront
