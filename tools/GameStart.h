#pragma once

#include "engine/Program.h"
#include "game/boot/SceneEnum.h"
#include "game/saved/ProgressSaveComponent.h"

namespace keepfront {

// Starts the game as somebody who has had his lessons; everybody else gets them now.
inline void StartAfterLessons() {
    LoadScene(SceneEnum::Boot);
    while (!SaveSystem::LoadComplete()) {
        if (std::string failure = Application::Failure(); !failure.empty()) throw std::runtime_error(failure);
        Program::Frame(1.0f / 30);
    }
    ProgressSaveData& player = ProgressSaveComponent::Run();
    player.FTUEProgress = FtueProgressType::Completed;
    player.OnBoardingProgress = 5;
    player.OnBoardingUpgrade = true;
}

}  // namespace keepfront
