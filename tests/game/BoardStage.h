#pragma once

#include "game/Services.h"
#include "game/flow/BoardStandIn.h"
#include "game/flow/MouseCollisionManager.h"
#include "game/meta/ProgressDataService.h"
#include "game/meta/SaveComponents.h"
#include "tests/Stage.h"

namespace keepfront {

// A program with its saves and services.
class BoardStage : public Stage {
public:
    BoardStage() { Load(); }

    void Reopen() {
        Restart();
        Load();
    }

private:
    void Load() {
        SaveSystem::Initialize(CreateSaveComponents());
        for (auto create : Services::InOrder()) Routines::Start(create());
        Frames(2);
    }
};

}  // namespace keepfront
