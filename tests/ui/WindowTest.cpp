/*
 * Registers a dialog and its template from text, opens it through the view manager and answers it
 * with a simulated mouse. View events and the result callback write into one log, so a test can
 * compare their whole order: opened, closed, then the answer.
 */
#include "engine/input/Input.h"
#include "engine/ui/Label.h"
#include "framework/messaging/MessageRelay.h"
#include "framework/services/ServiceHub.h"
#include "tests/Stage.h"
#include "ui/toolkit/UICamera.h"
#include "ui/toolkit/views/BasicWindow.h"
#include "ui/toolkit/views/ViewManager.h"
#include "ui/toolkit/views/ViewManagerEventService.h"
#include "ui/toolkit/views/ViewManagerInitialization.h"

namespace keepfront {
namespace {

// A question as screens are written, answered by the mouse.
struct Windows : testing::Test, IMessageObserver {
    Stage stage;
    std::vector<std::string> log;

    Windows() {
        ViewRegistrar registrar = ViewRegistrar::Load();
        registrar.views["Question"] = {.viewID = "Question", .isDialog = true, .persistent = true};
        Assets::Put("views/Question", Template::FromText(R"({
            "template": "kit/Question", "BasicWindow": {},
            "children": [{"name": "Window/Title", "text": "Sell it?"}]
        })",
                                                         "Question"));
        ViewManagerInitialization::Initialize(registrar);
        Routines::Start(ServiceHub::CreateService<ViewManagerEventService>({}));
        MessageRelay::Register<ViewEvent>(this);
        stage.Frames(2);
    }
    void HandleMessage(const Message& message, const std::vector<Boxed>& data) override {
        // An event of another view would be logged as "opened 0" or "closed 0", and the comparison
        // in the test would fail.
        bool isOurs = data.at(0).Get<int32_t>() == TextHash("Question");
        log.push_back((message == ViewEvent::ViewOpened ? "opened " : "closed ") + std::to_string(isOurs));
    }

    void Open() {
        ViewManager::Instance().AddView(TextHash("Question"), BasicWindowDataIn{[this](auto& result) {
                                            log.emplace_back(NameOf(result.CloseType));
                                        }});
        stage.Frames(10);
    }
    void Press(const char* button) {
        // Press and release go out in separate frames. The position is read anew for each, so the
        // pointer follows a button that has moved.
        for (int down : {1, 0}) {
            Input::TellMouse(UICamera::ToScreen(World::FindObject(button)->transform.Position()));
            Input::TellMouseButton(0, down);
            stage.Frames(1);
        }
    }
};

TEST_F(Windows, TellHowTheyWereClosed) {
    // "Yes" comes a second time to show that the dialog opens and answers again after it was
    // closed. Each word is both the name of the button and the name of the close type.
    for (const char* answer : {"Yes", "No", "Yes"}) {
        Open();
        EXPECT_EQ(World::FindObject("Title")->Get<Label>()->Text(), "Sell it?");
        Press(answer);
        stage.Frames(1);
        EXPECT_EQ(log, (std::vector<std::string>{"opened 1", "closed 1", answer}));
        log.clear();
    }
    EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

}  // namespace
}  // namespace keepfront
