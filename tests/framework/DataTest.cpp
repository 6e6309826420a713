#include "framework/data/ManagedDataHandler.h"
#include "framework/util/SerializableDictionary.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct Tides : ManagedDataRoot {};
struct SpringTides : Tides {};
struct Lantern : ManagedSubData {};
struct StormLantern : Lantern {};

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
    EXPECT_EQ(registry->GetRootData<Tides>(), nullptr);
    Tides* tides = Author<Tides>("tides");
    registry->dataObjects.push_back(tides);
    registry->dataObjects.push_back(Author<Tides>("others"));
    EXPECT_EQ(registry->GetRootData<Tides>(), tides);

    auto lanterns = registry->GetSubDataOfType<Lantern>();
    ASSERT_EQ(lanterns.size(), 2u);
    EXPECT_EQ(lanterns[1], ManagedDataHandler::GetSubDataFromUniqueID("blue"));

    Author<Lantern>("red")->uniqueID = "green";  // takes the other's place, which is destroyed
    EXPECT_EQ(ManagedDataHandler::GetSubDataFromUniqueID("red"), nullptr);
    EXPECT_EQ(registry->subDataObjects.size(), 2u);
}

using Switches = SerializableDictionary<std::string, bool>;

TEST(SerializableDictionary, ReadsBothOfItsForms) {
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
    ReadText(R"({"keys": [1], "values": [2, 3]})", roads);
    EXPECT_EQ(roads.At("values"), (std::vector{2, 3})) << "a table of lists may have such keys";
}

TEST(SerializableDictionary, RefusesListsThatDoNotMatch) {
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
