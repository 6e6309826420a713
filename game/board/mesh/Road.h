#pragma once

#include "game/board/mesh/FlatFaces.h"
#include "game/board/mesh/GroundMesh.h"

namespace keepfront {

// Paves a zone's road with loose hexagonal plates. Their joints are the road's bed. A held road shines.
void PaveRoad(const GroundPlan& plan, const GroundColors& colors, bool held, PlaceNoise noise,
              FlatFaces& faces);

}  // namespace keepfront
