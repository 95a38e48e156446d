/*
 * Checks how meshes store, combine and order their triangles, both through direct calls and
 * through mesh files. The file tests write JSON under meshes/, load it by its bare name, and then
 * compare the geometry or search the log for the reason of a failure. Expected numbers follow from
 * the shapes' sizes and the matrices given here.
 */
#include "engine/render/Mesh.h"

#include <gmock/gmock.h>

#include "engine/assets/ContentTest.h"
#include "engine/render/Shapes.h"

namespace engine {
namespace {

using testing::ElementsAre;
using Indices = std::vector<std::uint32_t>;

// Submeshes share one index list, so replacing one must shift those behind it. Submesh 0 grows
// from 3 to 6 indices and then shrinks to none, while submesh 2 keeps 3, 4, 5.
TEST(Mesh, KeepsTheTrianglesOfEachSubmesh) {
  Mesh mesh;
  mesh.SetSubmeshCount(3);
  mesh.SetTriangles(Indices{0, 1, 2}, 0);
  mesh.SetTriangles(Indices{3, 4, 5}, 2);
  mesh.SetTriangles(Indices{6, 7, 8, 9, 10, 11}, 0);
  EXPECT_THAT(mesh.Triangles(2), ElementsAre(3, 4, 5));
  mesh.SetTriangles(Indices{}, 0);
  mesh.SetTriangles(Indices{1, 1, 1}, 1);
  EXPECT_THAT(mesh.Indices(), ElementsAre(1, 1, 1, 3, 4, 5));
}

using MeshFileTest = ContentTest;

TEST_F(MeshFileTest, RejectsFilesWithTooManyVertices) {
  std::string shapes = R"({"shape": "Sphere"})";
  Write("meshes/Ball.json", "[" + shapes + "]");
  // Each round turns n shapes into 2n, so ten rounds give 1024 spheres. Together they pass the
  // limit of 200,000 vertices, which one sphere alone does not reach.
  for (int i = 0; i < 10; ++i) shapes += "," + shapes;
  Write("meshes/Balls.json", "[" + shapes + "]");
  EXPECT_TRUE(resources::Load<Mesh>("Ball"));
  EXPECT_FALSE(resources::Load<Mesh>("Balls"));
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("/meshes/Balls.json: it has more than"));
}

TEST_F(MeshFileTest, CombinesFacesAndOtherMeshes) {
  Write("meshes/Roof.json", R"([{"shape": "Faces", "points": [[0, 0, 0], [0, 0, 2], [2, 0, 2], [2, 0, 0]],
                                 "faces": [[0, 1, 2, 3]], "color": [1, 0.5, 0]}])");
  // The roof's third point (2, 0, 2) is raised by 1, and its color (1, 0.5, 0) is halved by the
  // hut's. The square roof gives 2 triangles, and the cube without its underside gives 5 sides of
  // 2.
  Write("meshes/Hut.json", R"([{"mesh": "Roof", "pos": [0, 1, 0], "color": [0.5, 0.5, 0.5]},
                               {"shape": "Cube", "open": true}])");
  Write("meshes/Torn.json", R"([{"shape": "Faces", "points": [[0, 0, 0]], "faces": [[0, 1, 2]]}])");
  Write("meshes/Ring.json", R"([{"mesh": "Ring"}])");
  const Mesh* hut = resources::Load<Mesh>("Hut");
  ASSERT_TRUE(hut);
  EXPECT_EQ(hut->Vertices()[2], Vector3(2, 1, 2));
  EXPECT_EQ(hut->Normals()[2], Vector3(0, 1, 0));
  EXPECT_EQ(hut->Colors()[0], Color(0.5f, 0.25f, 0, 1));
  EXPECT_EQ(hut->Triangles().size(), (2u + 5 * 2) * 3);
  // The second file is loaded only if the first fails, and the log must name both failures.
  EXPECT_FALSE(resources::Load<Mesh>("Torn") || resources::Load<Mesh>("Ring"));
  EXPECT_THAT(log.TakeText(),
              testing::AllOf(testing::HasSubstr("outside the list of points"), testing::HasSubstr("refers back")));
}

TEST_F(MeshFileTest, ClothStoresTheDistanceFromItsHem) {
  // The hem runs along x = 1, so the distance of a vertex from it is x - 1. The alphas are 3, 3
  // and 6.
  Write("meshes/Flag.json", R"([{"shape": "Faces", "points": [[1, 0, 0], [1, 2, 0], [4, 2, 0]], "faces": [[0, 1, 2]],
                                 "hem": [[1, 0, 0], [1, 2, 0]]}])");
  const Mesh* flag = resources::Load<Mesh>("Flag");
  ASSERT_TRUE(flag);
  for (std::size_t i = 0; i < 3; ++i) EXPECT_FLOAT_EQ(flag->Colors()[i].a, 3 + flag->Vertices()[i].x - 1);
}

TEST_F(MeshFileTest, DrawsHighestTrianglesFirstExceptInFlatSigns) {
  const std::string layers = R"({"shape": "Plane"}, {"shape": "Plane", "pos": [0, 0.1, 0]})";
  Write("meshes/Sign.json", "[" + layers + "]");
  // The cube reaches from y = -2 to 2, which makes the yard thicker than a sign. A triangle's
  // height is that of its lowest corner, at least 0, so the cube's top comes first with 2 while
  // its sides count as 0.
  Write("meshes/Yard.json", "[" + layers + R"(, {"shape": "Cube", "scale": [2, 4, 2], "open": true}])");
  const Mesh* sign = resources::Load<Mesh>("Sign");
  const Mesh* yard = resources::Load<Mesh>("Yard");
  ASSERT_TRUE(sign && yard);
  EXPECT_FLOAT_EQ(sign->Vertices()[sign->Triangles()[0]].y, 0);
  EXPECT_FLOAT_EQ(yard->Vertices()[yard->Triangles()[0]].y, 2);
}

TEST(Mesh, CombinesTransformedPieces) {
  Mesh cube, both;
  shapes::MakeCube(cube);
  const Matrix aside = Compose({3, 0, 0}, kNoRotation, {1, 2, 1});
  // A negative scale on one axis reverses the order of corners as seen from outside, so Combine
  // has to turn these triangles around again.
  const Matrix mirrored = Compose({0, 0, 0}, kNoRotation, {-1, 1, 1});
  both.Combine(std::vector<Mesh::Piece>{{&cube, 0, aside}, {&cube, 0, mirrored}}, /*intoOneSubmesh=*/false);
  EXPECT_EQ(both.SubmeshCount(), 2);
  EXPECT_EQ(both.GetBounds().Max(), Vector3(3.5f, 1, 0.5f));
  EXPECT_EQ(both.GetBounds().Min(), Vector3(-0.5f, -1, -0.5f));

  // All triangles still face outwards.
  Mesh anew;
  // The new normals come from the order of the corners alone. If the mirrored cube's triangles
  // faced inwards, they would point against the normals that Combine transformed.
  anew.Combine(std::vector<Mesh::Piece>{{&both, 0, Matrix(1)}, {&both, 1, Matrix(1)}});
  anew.RecalculateNormals();
  ASSERT_EQ(anew.Normals().size(), 48u);
  for (std::size_t i = 0; i < 48; ++i) EXPECT_GT(glm::dot(anew.Normals()[i], both.Normals()[i]), 0.9f) << i;
}

}  // namespace
}  // namespace engine
