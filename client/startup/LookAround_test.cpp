/*
 * Plays touches and wheel turns on the "Island" scene and checks where the camera's targets end
 * up, and what the camera shows after gliding.
 */
#include "client/startup/LookAround.h"

#include <gtest/gtest.h>

#include "engine/app/Driver.h"

namespace Hux {
namespace {

using engine::Vector2;
using engine::Vector3;

// The first scene as the player finds it, small.
struct LookAroundTest : testing::Test {
  LookAroundTest() {
    game.Frames(2);
    look = engine::World::Instance().FindComponent<LookAround>();
  }

  Vector3 GroundAt(Vector2 point) const {
    const engine::Ray ray = engine::Camera::Main()->ScreenToRay(point);
    return ray.At(engine::Plane::Through(look->center, {0, 1, 0}).Meet(ray).distance);
  }

  engine::Headless game{{.scene = "Island", .width = 320, .height = 180}};
  LookAround* look = nullptr;
};

TEST_F(LookAroundTest, ADragTakesTheGroundAlong) {
  ASSERT_TRUE(look && engine::Camera::Main());
  const Vector3 grabbed = GroundAt({160, 90});
  game.Drag({160, 90}, {200, 70}, 30);
  // Gives the glide time to catch up, because GroundAt uses the camera as shown.
  game.Frames(60);
  EXPECT_LT(glm::distance(GroundAt({200, 70}), grabbed), 0.3f);

  // Two long, quick drags try to pass the reach. The limit is measured from the origin, with 1 as
  // tolerance.
  game.Drag({10, 90}, {310, 90}, 5);
  game.Drag({10, 90}, {310, 90}, 5);
  EXPECT_LE(glm::length(look->center), look->reach + 1) << "the player cannot lose the island";
}

TEST_F(LookAroundTest, APinchBringsTheGroundNearer) {
  ASSERT_TRUE(look);
  const float before = look->distance;
  game.Pinch({160, 90}, 50, 75);
  // The gap grows from 50 to 75, a factor of 1.5.
  EXPECT_NEAR(look->distance, before / 1.5f, 0.01f);
  game.Wheel(-5, {160, 90});
  // Five steps back double the distance, which makes each step 0.1 on the axis.
  EXPECT_NEAR(look->distance, before / 1.5f * 2, 0.01f);
}

}  // namespace
}  // namespace Hux
