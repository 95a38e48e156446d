/*
 * Checks hulls and triangulations mainly by their total area, which doesn't depend on how a shape
 * is cut into triangles.
 */
#include "client/world/render/JarvisMarchAlgorithm.h"

#include <gtest/gtest.h>

using engine::Vector3;
using Rendering::JarvisMarchAlgorithm;

namespace {

float Area(const std::vector<Rendering::Triangle>& triangles) {
  float area = 0;
  // Half the length of the cross product is the area in either winding.
  for (const auto& it : triangles) area += glm::length(glm::cross(it.v2 - it.v1, it.v3 - it.v1)) / 2;
  return area;
}

TEST(JarvisMarchAlgorithm, HullEnclosesAllPoints) {
  std::vector<Vector3> grid;
  // 4 by 4 points span a square of 3 by 3, with 12 points on its border and 4 inside.
  for (int i = 0; i < 16; ++i) grid.emplace_back(i % 4, 0, i / 4);
  const auto hull = JarvisMarchAlgorithm::GetConvexHull(grid);
  EXPECT_EQ(hull.size(), 12u);  // points between the corners are kept
  EXPECT_FLOAT_EQ(Area(JarvisMarchAlgorithm::TriangulateConvexPolygon(hull)), 9);
  EXPECT_FLOAT_EQ(Area(JarvisMarchAlgorithm::TriangulatePoints(grid)), 9);
  EXPECT_TRUE(JarvisMarchAlgorithm::GetConvexHull(std::span(grid).first(2)).empty());
}

TEST(JarvisMarchAlgorithm, TriangulatesConcaveOutlines) {
  // The outer triangle has 8 * 10 / 2 = 40, and the notch takes away 8 * 4 / 2 = 16.
  std::vector<Vector3> arrow{{0, 0, 0}, {4, 0, 4}, {8, 0, 0}, {4, 0, 10}};
  for (int i = 0; i < 2; ++i) {  // in both windings
    const auto triangles = JarvisMarchAlgorithm::TriangulateConcavePolygon(arrow);
    EXPECT_EQ(triangles.size(), 2u);
    EXPECT_FLOAT_EQ(Area(triangles), 24);
    std::ranges::reverse(arrow);
  }
}

}  // namespace
