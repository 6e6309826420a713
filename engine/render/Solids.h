#pragma once

#include "engine/render/Mesh.h"

namespace keepfront {

// Plain shapes of size 1, white, that lines, trails and sparks are made of. They differ by place and tint,
// whose last value is how strongly they shine.
const Mesh* StickMesh();   // along z from 0 to 1, six sides, half a unit thick on every side
const Mesh* PebbleMesh();  // a ball with few faces
const Mesh* SignMesh();    // a square, from -0.5 to 0.5 in x and y

// The place of a stick that reaches from one point to another.
Matrix Span(const Vector3& from, const Vector3& to, float width);

// The place of a sign that always faces the main camera.
Matrix FacingCamera(const Vector3& at, const Vector2& size);

}  // namespace keepfront
