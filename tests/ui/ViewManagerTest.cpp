/*
 * Checks the order in which the view manager opens, closes and replaces views. A test view writes
 * each call it gets into a log and doesn't finish leaving until the test tells it to, so the state
 * in between can be examined. The manager's own opened and closed events go into the same log,
 * which makes the order between the two visible. The fixture registers views that share a layer,
 * persistent ones, dialogs and one without a template.
 */
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "tests/Stage.h"
#include "ui/toolkit/views/BasicWindow.h"
#include "ui/toolkit/views/ViewManager.h"
#include "ui/toolkit/views/ViewManagerInitialization.h"

namespace keepfront {
namespace {

// What happened, in order: "A in", "A closed" ...
std::vector<std::string>* happened;

// Opens at once but leaves slowly: TransitionOut keeps the callback instead of calling it, and the
// manager has to wait until the test calls leave.
class SlowView : public BaseView, public IViewDataReceiver<std::string> {
public:
    // The callback of the latest TransitionOut; calling it reports that the view has finished
    // leaving.
    ViewActionComplete leave;
    // If false, the view reports at once that it has left, though the callback is still kept.
    bool isSlow = true;
    FIELDS(isSlow)

    void Tell(const std::string& what) { happened->push_back(GetObject().name + " " + what); }
    void OnEnable() override { happened->push_back("enabled"); }
    void SetViewData(const ViewData<std::string>& data) override { Tell("data " + data.TypedData); }
    void Initialize(ViewActionComplete complete) override {
        Tell("initialized");
        complete();
    }
    void TransitionIn() override { Tell("in"); }
    void TransitionOut(ViewActionComplete complete) override {
        Tell("out");
        leave = complete;
        if (!isSlow) complete();
    }
    void DestroyView() override { Tell("destroyed"); }
};
COMPONENT(SlowView)

struct Views : testing::Test {
    Stage stage;
    std::vector<std::string> log;
    ViewManager* views;

    Views() {
        // Views write through this pointer, so it has to lead to the log of the current test
        // before the first view opens.
        happened = &log;
        ViewRegistrar registrar;
        // These three share a layer, so opening one makes another leave.
        for (const char* name : {"A", "B", "C"}) registrar.views[name].layerID = LayerId::Menu;
        registrar.views["Kept"] = {.layerID = LayerId::GameHUD, .persistent = true};
        registrar.views["Dialog"].isDialog = registrar.views["Other"].isDialog = true;
        registrar.views["Last"] = {.isDialog = true, .isAlwaysLast = true};
        registrar.views["Missing"].layerID = LayerId::Pause;
        registrar.views["Glass"].layerID = LayerId::Ftues;
        registrar.layers[LayerId::Ftues].isRaycastTarget = false;
        // Runs after all entries exist, and gives each its key as its ID. Missing gets no
        // template, so opening it has to fail.
        for (auto& [name, info] : registrar.views) {
            info.viewID = name;
            if (name != "Missing")
                Assets::Put("views/" + name,
                            Template::FromText(R"({"components": [{"type": "SlowView"}]})", name));
        }
        // The registrar has to be complete by now; the manager is asked for only afterwards.
        ViewManagerInitialization::Initialize(registrar);
        views = &ViewManager::Instance();
        views->onViewOpened.Add([this](int32_t id) { log.push_back(Name(id) + " opened"); });
        views->onViewClosed.Add([this](int32_t id) { log.push_back(Name(id) + " closed"); });
    }

    // A hash can't be turned back, so the known names are tried one by one; an ID that fits none
    // of them gives "?".
    static std::string Name(int32_t id) {
        for (const char* name : {"A", "B", "C", "Kept", "Dialog", "Other", "Last"}) {
            if (TextHash(name) == id) return name;
        }
        return "?";
    }
    void Add(const char* name) { views->AddView(TextHash(name)); }
    bool IsOpen(const char* name) { return views->IsViewActive(TextHash(name)); }
    SlowView& Get(const char* name) { return *views->GetView<SlowView>(TextHash(name)); }
    // Hands over the log and empties it, so each expectation covers only what has happened since
    // the last call.
    std::vector<std::string> Log() { return std::exchange(log, {}); }
    using List = std::vector<std::string>;
};

TEST_F(Views, OpenWithTheirDataAndOneAfterTheOther) {
    views->AddView(TextHash("A"), std::string("x"));
    EXPECT_EQ(Log(), (List{"enabled", "A data x", "A initialized", "A in", "A opened"}));
    SlowView& a = Get("A");

    // While A is leaving, neither of the two counts as open; B isn't even created before A has
    // answered.
    Add("B");
    EXPECT_EQ(Log(), List{"A out"});
    EXPECT_FALSE(IsOpen("A"));
    EXPECT_FALSE(IsOpen("B"));
    a.leave();
    EXPECT_EQ(Log(), (List{"A destroyed", "A closed", "enabled", "B initialized", "B in", "B opened"}));
    // No frame has run since A was closed, so its object can still be addressed. It is expected to
    // be gone after the next frame.
    a.leave();
    EXPECT_TRUE(IsOpen("B")) << "a second answer counts for nothing";
    stage.Frames(1);
    EXPECT_EQ(World::FindObject("A"), nullptr);

    int count = static_cast<int>(log.size());
    // B is already open and C isn't, so both calls must do nothing; even the callback for C stays
    // silent.
    Add("B");
    views->RemoveView(TextHash("C"), [&] { log.push_back("never"); });
    EXPECT_EQ(log.size(), count);
}

// Whoever comes to a place that is being left waits, and only the last to come gets it.
TEST_F(Views, ComeInTheEndWhereverOthersAreLeaving) {
    Add("A");
    SlowView& a = Get("A");
    // This callback is due after A has closed and before the next view is created.
    views->RemoveView(TextHash("A"), [&] { log.push_back("told"); });
    Add("B");
    // Takes the waiting place from B, so B never appears in the log below.
    Add("C");
    Log();
    a.leave();
    EXPECT_EQ(Log(),
              (List{"A destroyed", "A closed", "told", "enabled", "C initialized", "C in", "C opened"}));
    Add("B");
    EXPECT_FALSE(IsOpen("B"));
    Add("C");  // is leaving for B, and stays away for good once a fresh one is there
    EXPECT_TRUE(IsOpen("C"));
    EXPECT_FALSE(views->IsViewPending(TextHash("B")));
    EXPECT_EQ(views->GetViewNameOnLayer(LayerId::Menu), "C");

    // Fetched anew, because this is the fresh C and not the one that was leaving.
    SlowView& c = Get("C");
    Add("B");
    views->RemoveView(TextHash("B"));
    c.leave();
    EXPECT_EQ(views->GetViewNameOnLayer(LayerId::Menu), "") << "who is sent away while he waits doesn't come";
}

// A persistent view is only switched off when removed, and the same object returns when it is
// added again. Only a forced removal destroys it.
TEST_F(Views, AreKeptUnlessForcedOut) {
    Add("Kept");
    SlowView* kept = &Get("Kept");
    views->RemoveView(TextHash("Kept"));
    kept->leave();
    stage.Frames(1);
    EXPECT_FALSE(kept->GetObject().IsActive());
    Add("Kept");
    EXPECT_EQ(&Get("Kept"), kept);

    // Cleared so that the call below can only reach a callback handed over by the second leaving.
    kept->leave = nullptr;
    views->RemoveView(TextHash("Kept"));
    kept->leave();
    Log();
    // The view is already switched off, so the manager goes through the whole leaving without
    // waiting for an answer.
    views->RemoveView(TextHash("Kept"));
    EXPECT_EQ(Log(), (List{"Kept out", "Kept destroyed", "Kept closed"}))
        << "nobody sees it: no time to lose";

    Add("Kept");
    Add("A");
    Add("Dialog");
    SlowView& a = Get("A");
    views->RemoveView(TextHash("Kept"));
    Add("B");
    // Forces out even the persistent view and drops B, which was waiting for A, but leaves dialogs
    // open. A's late answer must not bring B back.
    views->RemoveAllViews(true);
    EXPECT_EQ(views->GetViewIdOnLayer(LayerId::GameHUD), -1);
    a.leave();
    EXPECT_FALSE(IsOpen("B")) << "cancelled for good";
    EXPECT_TRUE(IsOpen("Dialog"));
    stage.Frames(1);
    EXPECT_EQ(World::FindObject("Kept"), nullptr);
    // After the old object is destroyed, the view must be creatable from its template again.
    Add("Kept");
    EXPECT_TRUE(IsOpen("Kept"));
}

TEST_F(Views, CanBeOpenedAgainAfterTheyHaveFailed) {
    // The second try must fail like the first: a failed opening may not leave the view marked as
    // open or waiting.
    for (int i = 0; i < 2; i++) EXPECT_THROW(Add("Missing"), std::runtime_error);
    EXPECT_TRUE(Log().empty());
    // Destroyed by somebody else.
    Add("A");
    // Takes the object away behind the manager's back. B then has to open at once, since A can no
    // longer answer that it has left.
    Destroy(&Get("A").GetObject());
    stage.Frames(1);
    Log();
    Add("B");
    EXPECT_TRUE(IsOpen("B"));
    Add("A");
    EXPECT_FALSE(IsOpen("A")) << "B is leaving";
}

TEST_F(Views, StandAboveEachOtherAsDialogs) {
    // Last is added first on purpose, so only its isAlwaysLast mark can put it at the end.
    for (const char* name : {"Last", "Dialog", "Other"}) Add(name);
    Transform* dialogs = Get("Last").GetTransform().Parent();
    std::vector<std::string> names;
    for (Transform* one : dialogs->Children()) {
        // Counts only children that carry a view, as the parent may hold other objects too.
        if (one->object.Get<BaseView>()) names.push_back(one->object.name);
    }
    EXPECT_EQ(names, (List{"Dialog", "Other", "Last"}));

    Add("Kept");
    Add("A");
    // Back takes A on the menu layer, not the persistent view. A view that has begun to leave no
    // longer counts as open, so no answer from A is needed for the check.
    EXPECT_TRUE(views->Back());
    EXPECT_FALSE(IsOpen("A")) << "the front one goes first";
    EXPECT_TRUE(IsOpen("Kept"));
    views->RemoveAllDialogs();
    EXPECT_FALSE(IsOpen("Dialog"));
    EXPECT_TRUE(IsOpen("Kept"));
}

// Both views come from the same kind of template; what differs is the layer, and only that of
// Glass was registered as no raycast target.
TEST_F(Views, LetThePointerThroughOnSomeLayers) {
    Add("A");
    Add("Glass");
    EXPECT_TRUE(CanvasGroup::Of(Get("A").GetTransform()).blocksRaycasts);
    EXPECT_FALSE(CanvasGroup::Of(Get("Glass").GetTransform()).blocksRaycasts);
}

}  // namespace
}  // namespace keepfront
