#pragma once

#include "ui/toolkit/controls/StyledControls.h"

namespace keepfront {

// Folds groups of the codex that belong together.
class CodexFoldoutUI : public UiBehaviour {
public:
    Ref<SceneObject> foldoutImage;  // points down when it is opened
    Ref<StyledButton> button;
    Ref<SceneObject> objectToActivate;
    bool isOpened = false;
    FIELDS(foldoutImage, button, objectToActivate, isOpened)

    void Interact();

protected:
    void OnStart() override;

private:
    void ShowState();
};

}  // namespace keepfront
