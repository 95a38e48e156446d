/*
 * Tests the name search, the component helpers, the mesh builders and the locale suffix of Misc.
 * Scene objects and meshes are made while a local World exists, and the locale test steers the
 * country through the editor override of Version, which it clears at the end.
 */
#include "client/core/runtime/Misc.h"

#include <gtest/gtest.h>

#include "client/core/runtime/Version.h"
#include "engine/render/Mesh.h"
#include "engine/scene/World.h"

namespace {

struct Mark : engine::Component {};

TEST(Misc, SearchesDepthFirstFromTheObjectItself) {
  engine::World world;
  auto* root = engine::SceneObject::Create("Root");
  auto* a = engine::SceneObject::Create("A", root);
  auto* deep = engine::SceneObject::Create("X", a);
  // This second X is nearer to the root but comes after A, so a breadth-first search would return
  // it instead of `deep`.
  engine::SceneObject::Create("X", root);
  EXPECT_EQ(Misc::GetObjectExactMatch(root, "X"), deep);
  EXPECT_EQ(Misc::GetObjectExactMatch(root, "Root"), root);
  EXPECT_EQ(Misc::GetObject(root, "oo", true), nullptr);
  EXPECT_EQ(Misc::GetObject(root, "oo"), root);
  EXPECT_EQ(Misc::GetObject(nullptr, "X", true), nullptr);

  Mark* mark = Misc::FindOrAdd<Mark>(*deep);
  EXPECT_EQ(Misc::FindInTreeOrAdd<Mark>(*root), mark);
  a->SetActive(false);
  // With A inactive, the mark on `deep` no longer counts, so a new one is added to the root.
  EXPECT_EQ(&Misc::FindInTreeOrAdd<Mark>(*root)->Owner(), root);
}

TEST(Misc, MakesFlatMeshesThatFaceTheCamera) {
  engine::World world;
  const auto area = [](const engine::Mesh& mesh) {  // triangles that face away from the camera count as negative
    float sum = 0;
    for (std::size_t i = 0; i < mesh.Triangles().size(); i += 3) {
      const auto corner = [&](std::size_t k) { return mesh.Vertices()[mesh.Triangles()[i + k]]; };
      sum -= glm::cross(corner(1) - corner(0), corner(2) - corner(0)).z / 2;
    }
    return sum;
  };
  // The quad is 4 wide and 3 high. A triangle with the wrong winding would subtract its share of
  // the 12.
  EXPECT_FLOAT_EQ(area(*Misc::MakeQuadMesh(-1, 2, 3, 5)), 12);
  const engine::Mesh* circle = Misc::MakeCircleMesh(1, 4);
  // Four segments make a square with a diagonal of 2: four triangles of 0.5 each.
  EXPECT_FLOAT_EQ(area(*circle), 2);
  EXPECT_EQ(circle->Vertices().size(), 5u);
  // Vertex 1 lies at a quarter turn, where the computed cosine is only close to 0.
  EXPECT_TRUE(engine::Near(circle->Vertices()[1], {0, 1, 0}));
}

TEST(Misc, MapsCountryToLocaleSuffix) {
  Hux::Version::SetCountryCodeEditorOverride("PE");
  EXPECT_EQ(Misc::GetLocaleSuffix(), "SP_LATAM");
  Hux::Version::SetCountryCodeEditorOverride("CA");
  EXPECT_EQ(Misc::GetLocaleSuffix(), "ENG");
  Hux::Version::ClearEditorOverrides();
}

}  // namespace
