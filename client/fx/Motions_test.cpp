/*
 * Checks movement components, and some neighboring effect and input helpers, in an engine without
 * a display. Every test gets a new engine with a parent and a child object, adds the component to
 * be tested and runs frames by hand. Since a frame lasts a sixtieth of a second, frame counts
 * stand for exact times. The touch test also uses a shared instance, which it must clear at its
 * end.
 */
#include "client/fx/Motions.h"

#include <gtest/gtest.h>

#include "client/fx/CharacterMotion.h"
#include "client/fx/LerpEnumerator.h"
#include "client/fx/PerlinAnimateMesh.h"
#include "client/fx/TouchBehavior.h"
#include "engine/app/Driver.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

struct MotionsTest : testing::Test {
  engine::Headless game;  // 60 frames a second
  SceneObject* parent = SceneObject::Create("Parent");
  SceneObject* object = SceneObject::Create("Object", parent);
};

void ExpectNear(const Vector3& a, const Vector3& b) {
  EXPECT_LT(glm::distance(a, b), 1e-3f) << a.x << " " << a.y << " " << a.z;
}

TEST_F(MotionsTest, RotateTurnsAroundAxisAndStopsWithoutOne) {
  object->SetLocalRotation(engine::FromEuler({10, 20, 30}));
  auto* rotate = object->Add<Rotate>();
  // The axis isn't of unit length and the object is already rotated. The result must still be a
  // plain quarter turn after one second, which shows that the axis is normalized and the old
  // rotation replaced.
  rotate->Axis = {0, 2, 0};
  rotate->DegreesPerSecond = 90;
  game.RunFrames(60);
  ExpectNear(object->Forward(), {1, 0, 0});

  auto* still = parent->Add<Rotate>();
  game.RunFrames(1);
  EXPECT_FALSE(still->IsEnabled());
}

TEST_F(MotionsTest, RandomTranslationStaysWithinRange) {
  // Moves the parent far from the origin, so that a mix-up of world and local positions would
  // break the range check below.
  parent->SetPosition({50, 5, 0});
  auto* wander = object->Add<RandomTranslation>();
  wander->Speed = 10;
  int moves = 0;
  for (int i = 0; i < 300; ++i) {
    const Vector3 before = object->LocalPosition();
    game.RunFrames(1);
    const Vector3 now = object->LocalPosition();
    EXPECT_TRUE(std::abs(now.x) <= 1 && now.y == 0 && std::abs(now.z) <= 1);
    moves += now != before;
  }
  // A step is 10 / 60 units, and with no WaitTime the object rests only one frame at each point,
  // so most frames must show movement.
  EXPECT_GT(moves, 200);
}

TEST_F(MotionsTest, LerpEnumeratorReportsProgress) {
  const auto run = [&](float duration) {
    std::vector<float> values;
    auto routine = LerpEnumerator::GetLerpEnumerator(duration, [&](float fraction) { values.push_back(fraction); });
    while (routine.Step()) game.RunFrames(1);
    return values;
  };
  // A negative duration reports nothing, while 0 goes straight to the final value.
  EXPECT_EQ(run(-1), std::vector<float>());
  EXPECT_EQ(run(0), std::vector<float>{1});
  const auto progress = run(0.5f);
  EXPECT_EQ(progress.front(), 0);
  EXPECT_EQ(progress.back(), 1);
  EXPECT_EQ(std::ranges::count(progress, 1.0f), 1);
  // Half a second is 30 frames and the first value is 0, so index 15 is halfway.
  EXPECT_NEAR(progress[15], 0.5f, 0.01f);
}

TEST_F(MotionsTest, WavesDoNotJumpWhenTheirSpeedChanges) {
  auto* waves = object->Add<PerlinAnimateMesh>();
  waves->mesh = engine::MakeAsset<engine::Mesh>();
  waves->mesh->SetVertices(std::vector<Vector3>{{0.3f, 0, 0.2f}, {0.7f, 0, 0.1f}});
  engine::time::RestartSceneTime();  // scene time is a float, so it is most precise near 0
  game.RunFrames(100);
  waves->AnimateMesh();
  const float before = waves->mesh->Vertices()[0].y;
  waves->SetWaveSpeed(7);
  waves->AnimateMesh();
  // No frame has passed since the last call, so only the new speed could have changed the height.
  EXPECT_NEAR(waves->mesh->Vertices()[0].y, before, 1e-3f);
  game.RunFrames(10);
  waves->AnimateMesh();
  EXPECT_NE(waves->mesh->Vertices()[0].y, before);
}

TEST_F(MotionsTest, FigureWalksOnlyAboveMinimumSpeed) {
  auto* animator = object->Add<engine::Animator>();
  MoveAnimationController controller(animator, /*hasRun=*/false);
  controller.SetSpeed(2);
  EXPECT_TRUE(animator->Bool("Move"));
  // A speed just above 0 must count as standing, so that tiny movements don't start the walk.
  controller.SetSpeed(0.005f);
  EXPECT_FALSE(animator->Bool("Move"));
}

TEST_F(MotionsTest, ReportsWherePointerHitsScene) {
  SceneObject* eye = SceneObject::Create("Eye");
  eye->tag = "MainCamera";
  eye->Add<engine::Camera>();
  eye->SetPosition({0, 0, -10});
  object->Add<engine::BoxCollider>();
  object->Add<TouchBehavior>();
  std::vector<Vector3> touched;
  int moves = 0, misses = 0;
  auto& events = TouchBehavior::Instance();
  events.OnTouch = [&](const Vector3& point) { touched.push_back(point); };
  events.OnTouchMove = [&](const Vector3&) { ++moves; };
  events.NoTouch = [&](const Vector3&) { ++misses; };
  game.Hover({667, 375});
  game.RunFrames(3);
  ASSERT_FALSE(touched.empty());
  // The camera is at z = -10, so the ray meets the near face of the box, half a unit before its
  // center.
  ExpectNear(touched.back(), {0, 0, -0.5f});
  // The pointer rested for three frames, yet only its arrival counts as a move.
  EXPECT_EQ(moves, 1);
  game.Hover({5, 5});
  EXPECT_GT(misses, 0);
  // The callbacks refer to local variables of this test, so they must not stay in the shared
  // instance.
  events = {};
}

}  // namespace
