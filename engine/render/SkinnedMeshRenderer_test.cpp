/*
 * Poses an arm of three vertices with two bones and checks the rest pose, a turned hand, an
 * untouched source mesh, a cloned object and that posing allocates nothing. The steps build on
 * each other: the hand stays turned after the second one.
 */
#include "engine/render/SkinnedMeshRenderer.h"

#include <gtest/gtest.h>

#include "engine/core/CountAllocations.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

TEST(SkinnedMeshRenderer, VerticesFollowTheirBones) {
  World world;
  // An arm along x. Its end follows the hand, its middle follows shoulder and hand equally.
  auto* arm = MakeAsset<Mesh>();
  arm->SetVertices(std::vector<Vector3>{{0, 0, 0}, {1, 0, 0}, {2, 0, 0}});
  arm->SetNormals(std::vector<Vector3>(3, {0, 1, 0}));
  arm->SetTriangles(std::vector<std::uint32_t>{0, 1, 2});
  arm->SetWeights(std::vector<Mesh::BoneWeights>{{{0}, {1}}, {{0, 1}, {0.5f, 0.5f}}, {{1}, {1}}});
  // The hand rests at x = 1, so its bind pose shifts the mesh by -1.
  arm->SetBindPoses(std::vector<Matrix>{Matrix(1), Compose({-1, 0, 0}, kNoRotation, Vector3(1))});

  SceneObject* body = SceneObject::Create("Body");
  body->SetLocalPosition({10, 0, 0});
  SceneObject* shoulder = SceneObject::Create("Shoulder", body);
  SceneObject* hand = SceneObject::Create("Hand", shoulder);
  hand->SetLocalPosition({1, 0, 0});
  auto* renderer = body->Add<SkinnedMeshRenderer>();
  renderer->mesh = arm;
  renderer->bones = {shoulder, hand};
  EXPECT_TRUE(Near(renderer->DrawnMesh()->Vertices()[2], {2, 0, 0})) << "bones at rest must not deform the mesh";

  hand->SetLocalRotation(FromEuler({0, 0, 90}));
  // The tip lies 1 beyond the hand. The turn makes (0, 1, 0) of this, and the position of the hand
  // adds (1, 0, 0).
  EXPECT_TRUE(Near(renderer->DrawnMesh()->Vertices()[2], {1, 1, 0}));
  EXPECT_TRUE(Near(renderer->DrawnMesh()->Normals()[2], {-1, 0, 0}));
  EXPECT_TRUE(Near(renderer->WorldBounds().Max(), {11, 1, 0}));
  EXPECT_EQ(arm->Vertices()[2], Vector3(2, 0, 0)) << "the shared mesh must not be deformed";

  auto* copy = body->Instantiate()->Get<SkinnedMeshRenderer>();
  copy->bones[1]->SetLocalPosition({1, 5, 0});
  // Halfway between (1, 0, 0) from the shoulder and (1, 5, 0) from the copied hand.
  EXPECT_TRUE(Near(copy->DrawnMesh()->Vertices()[1], {1, 2.5f, 0}));
  EXPECT_TRUE(Near(renderer->DrawnMesh()->Vertices()[1], {1, 0, 0}));

  const auto move = [&] {
    hand->SetLocalPosition({2, 0, 0});
    renderer->DrawnMesh();
  };
  // The hand really moves here, so Pose runs again, in vectors that earlier calls have already
  // sized.
  EXPECT_EQ(CountAllocations(move), 0);
}

}  // namespace
}  // namespace engine
