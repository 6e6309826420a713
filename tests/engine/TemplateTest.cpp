#include "engine/scene/Template.h"
#include "tests/Stage.h"

namespace keepfront {

struct Bell : Component {
    std::vector<float> rings;
    void Ring(float loudness) { rings.push_back(loudness); }
    ACTIONS(Ring)
};
COMPONENT(Bell)

class Keeper : public Component {
public:
    int years = 3;
    Ref<Bell> bell;
    std::vector<Ref<SceneObject>> rooms;
    Event<float> onAlarm;
    FIELDS(years, bell, rooms, onAlarm)
    bool sawBell = false;

private:
    void OnWake() override { sawBell = bell != nullptr; }
};
COMPONENT(Keeper)

const char* const lighthouse = R"({
    "name": "Lighthouse", "position": [1, 2, 3],
    "components": [{ "type": "Keeper", "years": 20, "bell": "Top/Gallery", "rooms": [".", "Top"],
                     "onAlarm": [{ "target": "Top/Gallery", "action": "Ring" },
                                 { "target": "Top/Gallery", "action": "Ring", "argument": 0.5 }] }],
    "children": [{ "name": "Top", "children": [{ "name": "Gallery", "components": [{ "type": "Bell" }] }] }]
})";

TEST(Template, MakesObjectsWithFieldsReferencesAndBindings) {
    Stage stage;
    auto made = Template::FromText(lighthouse, "lighthouse.json");
    SceneObject* first = made->Instantiate();
    Keeper* keeper = first->Get<Keeper>();
    EXPECT_EQ(first->transform.Position(), Vector3(1, 2, 3));
    EXPECT_EQ(keeper->years, 20);
    EXPECT_TRUE(keeper->sawBell) << "everything is linked before anybody wakes";
    EXPECT_EQ(keeper->rooms[0].Get(), first);

    int heard = 0;
    keeper->onAlarm += [&](float) { heard++; };
    keeper->onAlarm(2);
    EXPECT_EQ(keeper->bell->rings, (std::vector<float>{2, 0.5f}));

    SceneObject* copy = Clone(*first);
    Keeper* twin = copy->Get<Keeper>();
    EXPECT_NE(twin->bell, keeper->bell);
    twin->onAlarm(3);
    EXPECT_EQ(twin->bell->rings.size(), 2u);
    EXPECT_EQ(keeper->bell->rings.size(), 2u);
    EXPECT_EQ(heard, 1) << "who listens to the original doesn't hear the copy";

    keeper->onAlarm.RemoveAll();
    EXPECT_EQ(keeper->onAlarm.Count(), 2u) << "authored bindings stay";
    EXPECT_EQ(keeper->onAlarm.AuthoredCount(), 2u);
}

struct Seeker : Component {
    int found = 0;
    void OnWake() override { found = static_cast<int>(World::FindAll<Seeker>().size()); }
};
COMPONENT(Seeker)

TEST(Template, WhoWakesFindsTheWholeScene) {
    Stage stage;
    Assets::Put("scenes/Maze",
                Template::FromText(R"({"children": [{"components": [{"type": "Seeker"}]},
                    {"active": false, "components": [{"type": "Seeker"}]},
                    {"children": [{"components": [{"type": "Seeker"}]}]}]})",
                                   "maze.json"));
    World::LoadScene("Maze");
    for (Seeker* one : World::FindAll<Seeker>()) EXPECT_EQ(one->found, 2);
}

TEST(Template, NamesEveryMistakeWithItsPlace) {
    Stage stage;
    auto broken = Template::FromText(R"({"name": "X", "colour": 1, "components": [
        {"type": "Keeper", "years": "many", "bell": "Cellar", "rooms": ["."], "age": 3}, {"type": "Whale"}]})",
                                     "x.json");
    EXPECT_EQ(broken->Check(),
              (std::vector<std::string>{
                  "x.json: colour: no such field",
                  "x.json: components[0].years: expected a whole number in range, found \"many\"",
                  "x.json: components[0].age: Keeper has no such field",
                  "x.json: components[1].type: there is no component 'Whale'",
                  "x.json: components[0].bell: there is no object 'Cellar'"}));
    EXPECT_EQ(Template::FromText("{\n\"name\": }", "y.json"), nullptr);
    ASSERT_EQ(stage.errors.size(), 1u);
    EXPECT_TRUE(stage.errors[0].starts_with("y.json: line 2: "));
}

}  // namespace keepfront
