#pragma once

#include "engine/render/Mesh.h"

// Simple meshes. Each fits into a box of size 1 around the origin, with y up.
namespace engine::shapes {

void MakePlane(Mesh& mesh);  // seen from above
void MakeCube(Mesh& mesh);
void MakeSphere(Mesh& mesh);
// Straight sides between a base and a top of the same form, which may be smaller, down to a point. Round ones have no
// edges between their sides.
void MakePrism(Mesh& mesh, int sides, float topScale = 1, bool isRound = false);

}  // namespace engine::shapes
