#pragma once

#include <span>
#include <vector>

#include "engine/render/Mesh.h"

// Simple meshes. Each fits into a box of size 1 around the origin, with y up.
namespace engine::shapes {

void MakePlane(Mesh& mesh);  // seen from above
void MakeCube(Mesh& mesh);
void MakeSphere(Mesh& mesh);
// Straight sides between a base and a top of the same form, which may be smaller, down to a point. Round ones have no
// edges between their sides.
void MakePrism(Mesh& mesh, int sides, float topScale = 1, bool isRound = false);
// Flat faces between points, each of which lists its corners clockwise as seen from the front. Throws what is wrong.
void MakeFaces(Mesh& mesh, std::span<const Vector3> points, std::span<const std::vector<int>> faces);

}  // namespace engine::shapes
