#pragma once

#include "framework/util/MonoSingleton.h"

namespace keepfront {

struct IAndroidBackButtonBehavior {
    virtual ~IAndroidBackButtonBehavior() = default;
    virtual void OnAndroidBackButtonPressed() = 0;
};

// Tells one listener of the platform's back key, once a press. In the game, BackKey does.
class AndroidBackButtonManager final : public MonoSingleton<AndroidBackButtonManager> {
public:
    static constexpr std::string_view BACK_BUTTON_NAME = "Cancel";

    void SetAndroidBackButtonBehavior(IAndroidBackButtonBehavior* newBehavior) { behavior = newBehavior; }

protected:
    void OnInitialize() override {}
    void OnUpdate() override;

private:
    IAndroidBackButtonBehavior* behavior = nullptr;
    bool isBackButtonPressed = false;
};

}  // namespace keepfront
