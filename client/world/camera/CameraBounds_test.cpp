/*
 * Checks the clamping of points to a rotated rectangle, and the elastic overshoot beyond its
 * border. Cases are written relative to an unrotated rectangle and turned into world coordinates
 * together with the bounds, so one table serves several rotations.
 */
#include "client/world/camera/CameraBounds.h"

#include <gtest/gtest.h>

#include "client/world/camera/CameraUtils.h"

using engine::Vector2;

// The rectangle is 200 by 100 around (10, 20). Without rotation, its right edge is at x = 110 and
// its upper right corner at (110, 70).
static CameraBounds BoundsOf(float rotation, float radius) {
  CameraBounds bounds;
  bounds.Render({}, -100, 100, -50, 50, {10, 20}, rotation, radius, radius, radius, radius);
  return bounds;
}

TEST(CameraBounds, MovesPointsFromOutsideToTheNearestPointOfTheBorder) {
  struct Case {
    const char* what;
    float radius;
    Vector2 from, to;  // relative to the rectangle
  };
  // For the round corner, the arc's center is (80, 30) and the point is (30, 40) away from it, a
  // distance of 50; scaled to the radius of 20 that is (12, 16). The radius of 900 is cut to 50,
  // half of the shorter side, which puts the center at (50, 0) and scales (60, 80) to (30, 40).
  const Case cases[] = {
      {"inside", 0, {30, 10}, {30, 10}},
      {"on the border", 0, {100, 10}, {100, 10}},
      {"past an edge", 0, {130, 10}, {100, 10}},
      {"past a sharp corner", 0, {-130, 80}, {-100, 50}},
      {"past a round corner", 20, {80 + 30, 30 + 40}, {80 + 12, 30 + 16}},
      {"past an edge beside a round corner", 20, {60, -90}, {60, -50}},
      {"rounder than the smaller side allows", 900, {50 + 60, 80}, {50 + 50 * 0.6f, 40}},
  };
  for (const float rotation : {0.f, 90.f, 205.f}) {
    for (const Case& one : cases) {
      const CameraBounds bounds = BoundsOf(rotation, one.radius);
      const auto inWorld = [&](Vector2 point) {
        return bounds.Position + CameraBounds::RotateAboutOrigin(point, glm::radians(rotation));
      };
      const Vector2 constrained = bounds.Constrain(inWorld(one.from));
      EXPECT_LT(glm::distance(constrained, inWorld(one.to)), 0.01f)
          << one.what << " with bounds turned by " << rotation;
    }
  }
  EXPECT_TRUE(BoundsOf(0, 0).IsInBounds({110, 70}));  // the corner itself
  EXPECT_FALSE(BoundsOf(0, 20).IsInBounds({110, 70}));
}

TEST(CameraBounds, ElasticClampHasALimit) {
  const CameraBounds bounds = BoundsOf(0, 0);
  Vector2 edge;
  // Moves straight out from the right edge at the height of the center, so only x changes.
  const auto overshoot = [&](float by) { return bounds.ElasticClamp({110 + by, 20}, edge, 100, 0.25f).x - 110; };
  EXPECT_NEAR(overshoot(1), 0.5f, 0.01f);  // near the border, the view moves half as far as the finger
  EXPECT_FLOAT_EQ(overshoot(100), 25);
  EXPECT_FLOAT_EQ(overshoot(900), 25);
  EXPECT_EQ(edge, Vector2(110, 20));
  EXPECT_EQ(bounds.ElasticClamp({500, 20}, edge, 0, 0.25f), edge);

  // The inverse function must return the fraction that ReducePercent started from.
  for (const float fraction : {0.f, 0.3f, 1.f}) {
    const float reducedFraction = CameraUtils::ReducePercent(0.25f, fraction);
    EXPECT_NEAR(CameraUtils::GetPercentFromPenAndReducedPercent(0.25f, reducedFraction), fraction, 0.001f);
  }
  // 9 is far more than the largest reduced value, 0.25, and gives the full fraction.
  EXPECT_EQ(CameraUtils::GetPercentFromPenAndReducedPercent(0.25f, 9), 1);
}
