#pragma once

#include "game/board/biome/Biome.h"

namespace keepfront {

// What grows or lies about on a tile of the board: trees, stones, a pool. It stands on the parent's origin
// and is to go when something is built there. Nothing on most tiles; the same tile always bears the same.
SceneObject* Grow(const Biome& biome, const glm::ivec2& tile, int height, Transform& parent);

}  // namespace keepfront
