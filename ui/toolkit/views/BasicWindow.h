#pragma once

#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"
#include "ui/toolkit/views/BasicView.h"

#include <memory>

namespace keepfront {

ENUM(BasicWindowCloseType, Unknown, Close, Yes, No)

// How a window was closed. Windows that have more to tell derive from it.
class BasicWindowDataOut {
public:
    explicit BasicWindowDataOut(BasicWindowCloseType closeType) : CloseType(closeType) {}
    virtual ~BasicWindowDataOut() = default;

    BasicWindowCloseType CloseType;
};

using WindowAnswer = std::function<void(const BasicWindowDataOut&)>;

// What the opener of a window hands it: whom to tell how it was closed.
struct BasicWindowDataIn {
    WindowAnswer OnWindowClose;
};

// A view with buttons that close it, and an opener who hears of it:
//
//     Open(ViewId::ForfeitConfirmView, [this](auto& answer) {
//         if (answer.CloseType == BasicWindowCloseType::Yes) Forfeit();
//     });
class BasicWindow : public BasicView, public IViewDataReceiver<BasicWindowDataIn> {
public:
    // Any may be absent. Nothing named: the buttons below that are called Close, Yes and No.
    Ref<Button> closeButton, yesButton, noButton;
    FIELDS_OF(BasicView, closeButton, yesButton, noButton)

    void SetViewData(const ViewData<BasicWindowDataIn>& viewData) override { windowDataIn = viewData; }
    void Initialize(ViewActionComplete onInitializationComplete) override;
    void TransitionOutComplete() override;
    bool Back() override;  // as if by its own key: No, or else Close

    // The one way in which a window closes itself.
    void CloseWindow(BasicWindowCloseType closeType);

    // Another view that belongs to this one, as a question does. It goes with it, and whoever has gone hears
    // no answer.
    void Open(int32_t view, WindowAnswer onClose = nullptr);

protected:
    virtual void OnCloseButtonPress() { CloseWindow(BasicWindowCloseType::Close); }
    virtual void OnYesButtonPress() { CloseWindow(BasicWindowCloseType::Yes); }
    virtual void OnNoButtonPress() { CloseWindow(BasicWindowCloseType::No); }

    // Those who have something to do or to wait for do it first and then await this one.
    virtual Routine CloseWindowCoroutine(BasicWindowCloseType closeType);
    virtual void CreateWindowDataOut(BasicWindowCloseType closeType);

    BasicWindowDataIn windowDataIn;
    std::shared_ptr<BasicWindowDataOut> windowDataOut;

private:
    RoutineHandle closing;

    void Bind(Ref<Button>& button, std::string_view name, void (BasicWindow::*press)());
};

}  // namespace keepfront
