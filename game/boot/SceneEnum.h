#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/World.h"

namespace keepfront {

ENUM(SceneEnum, Boot, MainLoading, GameplayScene, VideoBumper)

inline void LoadScene(SceneEnum scene, SceneMode mode = SceneMode::Single) {
    World::LoadScene(std::string(NameOf(scene)), mode);
}

}  // namespace keepfront
