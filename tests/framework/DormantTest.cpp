/*
 * Drives a state machine, a request dispatcher, a view loader, the back button manager and an
 * address service through short scripts and compares what they did. The state and parcel types
 * append letters to a string, so a wrong order shows up as a wrong text. Where frames, seconds or
 * logged errors matter, the test holds a Stage and moves it on itself with Run or Frames.
 */
#include "dormant/services/AssetAddressService.h"
#include "dormant/services/BaseRequestDispatcher.h"
#include "dormant/ui/AndroidBackButtonManager.h"
#include "dormant/ui/ResourceViewLoader.h"
#include "dormant/util/StateMachine.h"
#include "engine/input/Input.h"
#include "tests/Stage.h"

namespace keepfront {
namespace {

struct Notes {
    std::string text;
};
struct Day : BaseState<Notes> {
    void OnStateEnter() override { ParameterData()->text += "d"; }
    void OnStateLateUpdate() override { ParameterData()->text += "."; }
};
struct Night : BaseState<Notes> {
    void OnStateEnter() override { ParameterData()->text += "n"; }
    // SetState with true changes at once, inside this very call: "x" and "d" are written before it
    // returns, and "<" comes after them. With the "n" of the entry and the dot of LateUpdate the
    // whole text is "nxd<.".
    void OnStateUpdate() override {
        std::string& text = ParameterData()->text;
        StateMachine().SetState<Day>(true);
        text += gone ? "?" : "<";  // it is still there until its step is over
    }
    void OnStateExit() override { ParameterData()->text += "x"; }
    ~Night() override { gone = true; }
    // Static, because it is read to learn whether the object itself is gone.
    static inline bool gone = false;
};

TEST(StateMachine, ChangesWithTheNextStepOrAtOnce) {
    StateMachine<Notes> machine;
    machine.SetState<Night>();
    // Without true the state is only noted; the FixedUpdate below makes the change.
    EXPECT_EQ(machine.CurrentState(), nullptr);
    machine.FixedUpdate();
    EXPECT_EQ(machine.ParameterData()->text, "n");
    machine.Update();
    machine.LateUpdate();
    EXPECT_EQ(machine.ParameterData()->text, "nxd<.");
}

struct Parcel : BaseRequestContainer {
    // Only post is a reference, to the string of the office, which must outlive its parcels;
    // content is a string of its own.
    std::string &post, content;
    Parcel(std::string& post, std::string content) : post(post), content(std::move(content)) {}
    bool IsUpdateable() const override { return content != "!"; }
    bool Equals(const BaseRequestContainer&) const override { return true; }
    void Dispatch() override { post += content + " "; }
};

// Up to three letters go into one parcel.
struct PostOffice : BaseRequestDispatcher {
    std::string post;
    float MinSecondsBetweenRequests() const override { return 0.9f; }
    float MinSecondsBetweenUpdates() const override { return 0.1f; }
    std::vector<Request> SplitRequest(BaseRequestContainer& request) override {
        // Gives back only the parts after the first, which stays in the request itself: "abcde"
        // yields "de" and shrinks to "abc". The parts have to be cut before the resize, which
        // drops the letters they are made of.
        std::string& content = static_cast<Parcel&>(request).content;
        std::vector<Request> parts;
        for (size_t i = 3; i < content.size(); i += 3)
            parts.push_back(std::make_shared<Parcel>(post, content.substr(i, 3)));
        content.resize(std::min<size_t>(content.size(), 3));
        return parts;
    }
    bool RequestHasSpace(const BaseRequestContainer& request) const override {
        return static_cast<const Parcel&>(request).content.size() < 3;
    }
    bool UpdateRequest(BaseRequestContainer& existing, BaseRequestContainer& request) override {
        static_cast<Parcel&>(existing).content += static_cast<Parcel&>(request).content;
        return false;
    }
    std::vector<uint32_t> Send(std::string content, bool force = false) {
        return Enqueue(std::make_shared<Parcel>(post, std::move(content)), force);
    }
};

TEST(RequestDispatcher, SendsOneAfterAnother) {
    Stage stage;
    PostOffice office;
    std::vector<uint32_t> sent;
    BaseRequestDispatcher::RequestSent() += [&](uint32_t id) { sent.push_back(id); };
    EXPECT_EQ(office.Send("abcde"), (std::vector<uint32_t>{0, 0}));
    EXPECT_EQ(office.Send("f"), std::vector<uint32_t>{1}) << "it joins the second part";
    MessageRelay::Dispatch(SaveEvent::Pause);
    EXPECT_TRUE(office.Send("lost").empty());
    EXPECT_THAT(stage.errors, testing::ElementsAre(testing::HasSubstr("request `Parcel` while")));
    // Forced, it is accepted even during the pause, and it goes out as a parcel of its own.
    EXPECT_EQ(office.Send("!", true).size(), 1u);
    MessageRelay::Dispatch(SaveEvent::Resume);
    stage.Run(0.8f);
    EXPECT_EQ(office.post, "");
    // Three parcels at least 0.9 seconds apart need 2.7 seconds, which fit into this run.
    stage.Run(3.5f);
    EXPECT_EQ(office.post, "abc def ! ");
    EXPECT_EQ(sent.size(), 3u);
    EXPECT_FALSE(office.IsRunning());
    office.Send("g");
    MessageRelay::Dispatch(DispatcherEvents::ClearQueue);
    stage.Run(2);
    EXPECT_EQ(sent.size(), 3u);
    EXPECT_TRUE(office.Enqueue(nullptr).empty());
    EXPECT_EQ(stage.errors.size(), 2u);
}

TEST(ResourceViewLoader, FindsTheTemplateByAProjectsPath) {
    // What follows the Resources folder is kept and only the last extension goes, so
    // "Menu.v2.json" becomes "Menu.v2" and the dot in "a.b" stays. A path without that folder
    // gives an empty text.
    for (auto [path, expected] : std::initializer_list<std::pair<const char*, const char*>>{
             {"Assets/UI/Resources/Views/PauseMenu.asset", "Views/PauseMenu"},
             {"Assets/Resources/a.b/Menu.v2.json", "a.b/Menu.v2"},
             {"Assets/Menu.asset", ""},
             {"", ""}}) {
        EXPECT_EQ(ResourceViewLoader::ConvertToResourcesPath(path), expected);
    }
    // The only dot stands before the folder, so there is no extension to cut off.
    EXPECT_THROW(ResourceViewLoader::ConvertToResourcesPath("A.b/Resources/Menu"), std::invalid_argument);
    Stage stage;
    ResourceViewLoader loader;
    int unloaded = 0;
    loader.unloadUnusedAssets = [&] { unloaded++; };
    ViewInfo info{.viewID = "Loading",
                  .view = "UI/Resources/views/LoadingView.json",
                  .unloadUnusedAssetsOnDestroy = true};
    Ref<BaseView> view = &loader.CreateView(info);
    EXPECT_EQ(view->ViewID(), info.ViewID());
    EXPECT_TRUE(loader.DestroyView(view.Get()));
    stage.Frames(1);
    EXPECT_FALSE(loader.DestroyView(view.Get()));
    EXPECT_EQ(unloaded, 1);
    info.view = "UI/Resources/views/Nowhere.json";
    EXPECT_THROW(loader.CreateView(info), std::runtime_error);
}

TEST(BackButton, IsToldOnceAPress) {
    struct Counter : IAndroidBackButtonBehavior {
        int count = 0;
        void OnAndroidBackButtonPressed() override { count++; }
    } counter;
    Stage stage;
    AndroidBackButtonManager::InstantiateAndInitialize();
    AndroidBackButtonManager::Instance()->SetAndroidBackButtonBehavior(&counter);
    // Down, up, down makes two presses; holding the key for three frames must not count again.
    for (bool isDown : {true, false, true}) {
        Input::Tell(Key::Escape, isDown);
        stage.Frames(3);
    }
    EXPECT_EQ(counter.count, 2);
}

TEST(AssetAddressService, KnowsTheTemplates) {
    Stage stage;
    AssetAddressService service;
    Routines::Start(service.Initialize({}));
    EXPECT_TRUE(service.IsKeyValid("scenes/Boot"));
    // The folder of a template is no key by itself.
    EXPECT_FALSE(service.IsKeyValid("scenes"));
}

}  // namespace
}  // namespace keepfront
