/*
 * Tests ray casts against real colliders in a World that each test creates anew. Make places an
 * object with one collider, and Down casts at it from y = 100, so expected distances are 100 minus
 * the height of the surface. The cases cover transforms, changes between two casts, layers and
 * lengths, and meshes.
 */
#include "engine/physics/Rays.h"

#include <gmock/gmock.h>

#include "engine/physics/MeshCollider.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

MATCHER_P3(IsNear, x, y, z, "") { return glm::length(arg - Vector3(x, y, z)) < 1e-3f; }

struct RaysTest : testing::Test {
  World world;

  template <class T>
  static T* Make(const Vector3& position, const Quaternion& rotation = kNoRotation, const Vector3& scale = Vector3(1)) {
    SceneObject* object = SceneObject::Create("Object");
    object->SetLocalPosition(position);
    object->SetLocalRotation(rotation);
    object->SetLocalScale(scale);
    return object->Add<T>();
  }
  // Casts a ray downwards from high above (x, z).
  static std::optional<RayHit> Down(float x, float z, float maxLength = kInfiniteLength, LayerMask layers = {}) {
    // The direction has length 2 on purpose: distances and maxLength must still come out in world
    // units.
    return CastRay({{x, 100, z}, {0, -2, 0}}, maxLength, layers);
  }
};

// Turned by 45 degrees, the 2 x 2 cross-section reaches sqrt(2) = 1.414 up and sideways, so x =
// 11.5 misses. The top is 98.586 away, between the lengths 98 and 99. Along z the box ends at 4,
// between 3.9 and 4.1.
TEST_F(RaysTest, HitRotatedAndScaledBoxes) {
  BoxCollider* box = Make<BoxCollider>({10, 0, 0}, AngleAxis(45, {0, 0, 1}), {2, 2, 8});
  const auto edge = Down(10, 3.9f);
  ASSERT_TRUE(edge);
  EXPECT_EQ(edge->collider, box);
  EXPECT_THAT(edge->point, IsNear(10, std::sqrt(2.0f), 3.9f));
  EXPECT_NEAR(edge->distance, 100 - std::sqrt(2.0f), 1e-3);
  EXPECT_FALSE(Down(10, 4.1f));
  EXPECT_FALSE(Down(11.5f, 0));
  EXPECT_THAT(Down(10.5f, 0)->normal, IsNear(std::sqrt(0.5f), std::sqrt(0.5f), 0));
  EXPECT_FALSE(Down(10, 0, 98));
  EXPECT_TRUE(Down(10, 0, 99));
  EXPECT_FALSE(CastRay({{10, 0, 0}, {0, 1, 0}}));  // starts inside the box
  EXPECT_FALSE(CastRay({{10, 9, 0}, {0, 1, 0}}));  // points away from the box

  // The center is scaled as well: 1 * 8 puts the flat box at z = 8.
  box->SetCenter({0, 0, 1});
  box->SetSize({1, 1, 0});
  EXPECT_THAT(CastRay({{10, 0, -50}, {0, 0, 1}})->point, IsNear(10, 0, 8));  // a box without thickness can be hit, too
  box->Owner().SetLocalScale({2, 2, 0});
  EXPECT_THAT(CastRay({{12, 0, -50}, {-2, 0, 50}})->point, IsNear(10, 0, 0));
}

// No step or update runs between a change and the next cast, so each cast must notice the change
// by itself. The sphere's radius of 0.5 grows to 2 with its parent's scale of 4.
TEST_F(RaysTest, NoticeMovedAndDisabledCollidersAtOnce) {
  SphereCollider* sphere = Make<SphereCollider>({0, 0, 0});
  SceneObject* parent = SceneObject::Create("Parent");
  sphere->Owner().SetParent(parent);
  EXPECT_THAT(Down(0, 0)->point, IsNear(0, 0.5f, 0));
  parent->SetLocalPosition({20, 0, 0});
  parent->SetLocalScale({4, 4, 4});
  EXPECT_FALSE(Down(0, 0));
  EXPECT_THAT(Down(20, 0)->point, IsNear(20, 2, 0));
  EXPECT_THAT(sphere->WorldBounds().size, IsNear(4, 4, 4));

  parent->SetActive(false);
  EXPECT_FALSE(Down(20, 0));
  // A disabled collider must refuse a direct Hit too, not just be absent from the tree.
  EXPECT_FALSE(sphere->Hit({{20, 100, 0}, {0, -1, 0}}));
  parent->SetActive(true);
  EXPECT_TRUE(sphere->Hit({{20, 100, 0}, {0, -1, 0}}));
  sphere->SetEnabled(false);
  EXPECT_FALSE(Down(20, 0));
  sphere->SetEnabled(true);
  EXPECT_TRUE(Down(20, 0));
  DestroyNow(parent);
  EXPECT_FALSE(Down(20, 0));
}

TEST_F(RaysTest, FindTheNearestOrAllHitsOnTheGivenLayers) {
  std::vector<Collider*> stack;
  for (int i = 0; i < 5; ++i) stack.push_back(Make<BoxCollider>({0, 3 * i, 0}));
  stack[4]->Owner().SetLayer(layers::Find("World"));
  EXPECT_EQ(Down(0, 0)->collider, stack[4]);
  EXPECT_EQ(Down(0, 0, kInfiniteLength, layers::Mask({"Default", "UI"}))->collider, stack[3]);
  // Starts with nine entries to show that old contents are replaced.
  std::vector<RayHit> hits(9);
  // A length of 95 ends at y = 5. The boxes at 12, 9 and 6 are hit on top; the next one's top is
  // at 3.5, out of reach.
  CastRayThrough({{0, 100, 0}, {0, -1, 0}}, hits, 95);
  ASSERT_EQ(hits.size(), 3u);
  for (std::size_t i = 0; i < 3; ++i) EXPECT_EQ(hits[i].collider, stack[4 - i]);
}

struct Roof : Object, Surface {  // two slopes that meet above x = 0
  std::vector<Vector3> points = {{-1, 0, -1}, {-1, 0, 1}, {0, 1, -1}, {0, 1, 1}, {1, 0, -1}, {1, 0, 1}};
  std::vector<std::uint32_t> indices = {0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5};
  std::span<const Vector3> Points() const override { return points; }
  std::span<const std::uint32_t> Indices() const override { return indices; }
};

TEST_F(RaysTest, HitMeshesFromOutside) {
  Roof roof;
  MeshCollider* collider = Make<MeshCollider>({0, 0, 0}, kNoRotation, {10, 10, 10});
  EXPECT_FALSE(Down(0, 0));
  collider->SetMesh(&roof);
  // The copy is made before the loop starts. The original is destroyed at the end of the first
  // round, so the second round can only hit the copy, which needs a shape of its own.
  for (SceneObject* object : {&collider->Owner(), collider->Owner().Instantiate()}) {
    const auto hit = Down(5, 3);
    ASSERT_TRUE(hit);
    EXPECT_THAT(hit->point, IsNear(5, 5, 3));
    EXPECT_THAT(hit->normal, IsNear(std::sqrt(0.5f), std::sqrt(0.5f), 0));
    EXPECT_THAT(Down(-2, 0)->point, IsNear(-2, 8, 0));
    EXPECT_FALSE(Down(11, 0));
    // From below, the ray meets only the backs of the faces, which do not count.
    EXPECT_FALSE(CastRay({{5, -9, 0}, {0, 1, 0}}));
    DestroyNow(object);
  }
}

}  // namespace
}  // namespace engine
