/*
 * Names the scenes of the game and loads one by the text of its enumerator, so an enumerator must
 * be spelled like the scene in content; a failed load ends in Application::Fail.
 */
#pragma once

#include "engine/Application.h"
#include "engine/core/Enum.h"
#include "engine/core/Files.h"
#include "engine/scene/World.h"

#include <fmt/format.h>

namespace keepfront {

ENUM(SceneEnum, Boot, MainLoading, GameplayScene, VideoBumper)

inline void LoadScene(SceneEnum scene, SceneMode mode = SceneMode::Single) {
    if (!World::LoadScene(std::string(NameOf(scene)), mode))
        Application::Fail(
            fmt::format("there is no scene '{}' in {}.", NameOf(scene), Folders::Content().string()));
}

}  // namespace keepfront
