/*
 * Builds scene objects from JSON templates and checks fields, references, event bindings, nesting
 * and error messages. Text is parsed first, then objects are made from the template, with
 * references linked before any component wakes. Templates that take in others find them by name
 * among the assets, so the tests put those there first. Mistakes in the content are listed by
 * Check, while text that isn't valid JSON gives no template and logs an error.
 */
#include "engine/scene/Template.h"
#include "tests/Stage.h"

namespace keepfront {

struct Bell : Component {
    std::vector<float> rings;
    // Keeps each loudness in order, so a test sees which binding rang and with what value.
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
    // Names the members a template may set. `sawBell` isn't among them, as it is only a result for
    // the test.
    FIELDS(years, bell, rooms, onAlarm)
    bool sawBell = false;

private:
    // Notes whether the reference was already set at this moment. Looking later couldn't tell in
    // which order linking and waking came.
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
    // The path "." means the object that holds the component.
    EXPECT_EQ(keeper->rooms[0].Get(), first);

    int heard = 0;
    keeper->onAlarm += [&](float) { heard++; };
    keeper->onAlarm(2);
    // The first binding has no argument and hands on the event's 2, the second always gives its
    // own 0.5.
    EXPECT_EQ(keeper->bell->rings, (std::vector<float>{2, 0.5f}));

    SceneObject* copy = Clone(*first);
    Keeper* twin = copy->Get<Keeper>();
    // References within the copied tree point into the copy. So the twin's alarm rings its own
    // bell twice and leaves the first at two rings.
    EXPECT_NE(twin->bell, keeper->bell);
    twin->onAlarm(3);
    EXPECT_EQ(twin->bell->rings.size(), 2u);
    EXPECT_EQ(keeper->bell->rings.size(), 2u);
    EXPECT_EQ(heard, 1) << "who listens to the original doesn't hear the copy";

    // Takes away the listener added in code, but not the two bindings from the JSON.
    keeper->onAlarm.RemoveAll();
    EXPECT_EQ(keeper->onAlarm.Count(), 2u) << "authored bindings stay";
    EXPECT_EQ(keeper->onAlarm.AuthoredCount(), 2u);
}

TEST(Template, TakesOthersInAndChangesThem) {
    Stage stage;
    Assets::Put("lighthouse", Template::FromText(lighthouse, "lighthouse.json"));
    // An entry changes what the template already has and adds what it hasn't: South's Keeper and
    // its "Top/Gallery" are changed, the Bell and "Cellar" are new. References in a change start
    // at the harbour, so South's Keeper can name "North/Top".
    Assets::Put("harbour", Template::FromText(R"({"name": "Harbour", "children": [
        {"template": "lighthouse", "name": "North"},
        {"template": "lighthouse", "name": "South", "position": [9, 0, 0], "components": [
            {"type": "Keeper", "years": 7, "rooms": ["North/Top"],
             "onAlarm": [{"target": "North/Top/Gallery", "action": "Ring"}]}, {"type": "Bell"}],
         "children": [{"name": "Top/Gallery", "active": false}, {"name": "Cellar"}]}]})",
                                              "harbour.json"));
    // A second level: the bay changes North, which itself came into the harbour from the
    // lighthouse.
    auto bay = Template::FromText(
        R"({"template": "harbour", "name": "Bay", "children": [{"name": "North", "position": [0, 5, 0]}]})",
        "bay.json");
    EXPECT_EQ(bay->Check(), std::vector<std::string>());
    Transform& made = bay->Instantiate()->transform;
    EXPECT_EQ(made.object.name, "Bay");
    auto at = [&](const char* path) { return &made.Find(path)->object; };

    Keeper *north = at("North")->Get<Keeper>(), *south = at("South")->Get<Keeper>();
    EXPECT_EQ(north->GetTransform().Position(), Vector3(0, 5, 0));
    EXPECT_EQ(south->GetTransform().Position(), Vector3(9, 0, 0));
    EXPECT_EQ(north->years, 20);
    EXPECT_EQ(south->years, 7);
    EXPECT_EQ(south->GetObject().Components().size(), 2u) << "one changed, one added";
    EXPECT_EQ(south->bell, at("South/Top/Gallery")->Get<Bell>());
    // A list of references is replaced as a whole: "." and "Top" are gone.
    EXPECT_EQ(south->rooms, (std::vector<Ref<SceneObject>>{at("North/Top")}));
    EXPECT_FALSE(south->bell->GetObject().IsActive());
    EXPECT_NE(at("South/Cellar"), nullptr);

    // Bindings, however, are added to those taken in: two ring South's own bell, the third
    // North's. South's bell answers although its object is inactive.
    south->onAlarm(3);
    EXPECT_EQ(south->bell->rings.size(), 2u) << "its own bindings stay";
    EXPECT_EQ(north->bell->rings, std::vector<float>{3});
}

TEST(Template, NamesMistakesInWhatItTakesIn) {
    Stage stage;
    // The hall names the mirror before there is one, and the mirror leads back to the hall. Both
    // can be parsed, and the circle is reported by Check.
    Assets::Put("hall",
                Template::FromText(R"({"children": [{"name": "Door"}, {"template": "mirror"}]})", "h"));
    Assets::Put("mirror", Template::FromText(R"({"template": "hall"})", "m"));
    // A name with a slash must lead to an existing object, whereas a plain unknown name would add
    // a child. The entry without a name is reported by its index, 3.
    auto broken = Template::FromText(R"({"template": "hall", "children": [
        {"name": "Door", "layer": 1}, {"name": "Door"}, {"name": "Door/Knob"}, {"template": "cave"}]})",
                                     "x");
    EXPECT_EQ(broken->Check(),
              (std::vector<std::string>{"m: template: 'hall' would contain itself",
                                        "x: children[Door]: is changed already",
                                        "x: children[Door/Knob]: there is no such object to change",
                                        "x: children[3].template: there is no template 'cave'"}));
}

struct Seeker : Component {
    int found = 0;
    // Counts at the moment of waking, so a Seeker woken before the others were there would find
    // too few.
    void OnWake() override { found = static_cast<int>(World::FindAll<Seeker>().size()); }
};
COMPONENT(Seeker)

TEST(Template, WhoWakesFindsTheWholeScene) {
    Stage stage;
    Assets::Put("scenes/Maze", Template::FromText(R"({"children": [{"components": [{"type": "Seeker"}]},
                    {"active": false, "components": [{"type": "Seeker"}]},
                    {"children": [{"components": [{"type": "Seeker"}]}]}]})",
                                                  "maze.json"));
    World::LoadScene("Maze");
    // Three are written, but one is inactive and not found, so two remain.
    for (Seeker* one : World::FindAll<Seeker>()) EXPECT_EQ(one->found, 2);
}

TEST(Template, NamesEveryMistakeWithItsPlace) {
    Stage stage;
    auto broken = Template::FromText(R"({"name": "X", "colour": 1, "components": [
        {"type": "Keeper", "years": "many", "bell": "Cellar", "rooms": ["."], "age": 3}, {"type": "Whale"}]})",
                                     "x.json");
    // The missing "Cellar" comes last, though it stands before "age" in the text: references are
    // looked up after the fields of all components.
    EXPECT_EQ(broken->Check(),
              (std::vector<std::string>{
                  "x.json: colour: no such field",
                  "x.json: components[0].years: expected a whole number in range, found \"many\"",
                  "x.json: components[0].age: Keeper has no such field",
                  "x.json: components[1].type: there is no component 'Whale'",
                  "x.json: components[0].bell: there is no object 'Cellar'"}));
    EXPECT_EQ(Template::FromText("{\n\"name\": }", "y.json"), nullptr);
    // Stops here if nothing was logged, as the next line reads the first entry.
    ASSERT_EQ(stage.errors.size(), 1u);
    EXPECT_TRUE(stage.errors[0].starts_with("y.json: line 2: "));
}

}  // namespace keepfront
