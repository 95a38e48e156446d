#pragma once

#include <span>
#include <vector>

#include "engine/render/Mesh.h"

// Simple meshes. Each fits into a box of size 1 around the origin, with y up.
namespace engine::shapes {

void MakePlane(Mesh& mesh);  // faces up
void MakeCube(Mesh& mesh);
void MakeSphere(Mesh& mesh);
// Makes a prism. `topScale` is the size of its top relative to its base; 0 makes a pyramid. A round one has smooth
// sides without visible edges.
void MakePrism(Mesh& mesh, int sides, float topScale = 1, bool isRound = false);
// Makes flat faces. Each lists the indices of its points, clockwise as seen from the front. Throws if one is invalid.
void MakeFaces(Mesh& mesh, std::span<const Vector3> points, std::span<const std::vector<int>> faces);

}  // namespace engine::shapes
