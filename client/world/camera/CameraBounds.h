#pragma once

#include <span>

#include "client/world/camera/BoundingQuad.h"
#include "engine/scene/SceneObject.h"

// Limits the point that a camera looks at to a rotated rectangle on the ground with rounded corners. A point (x, y)
// here is (x, 0, y) in the world.
class CameraBounds : public BoundingQuad {
 public:
  engine::Vector2 m_r0{0}, m_r1{0}, m_r2{0}, m_r3{0};  // centers of the rounded corners
  float m_radius0 = 0, m_radius1 = 0, m_radius2 = 0, m_radius3 = 0;
  float Rotation = 0;             // degrees counter-clockwise about Position
  float XMin = -100, XMax = 100;  // relative to Position, along the rotated axes
  float YMin = -100, YMax = 100;
  engine::Vector2 Position{0};

  // Sets all values, and moves the markers that show the bounds in the scene: the first marker to `position`, the
  // others to the corners.
  void Render(std::span<const engine::Ref<engine::SceneObject>> markers, float xMin, float xMax, float yMin, float yMax,
              engine::Vector2 position, float rotation, float r0, float r1, float r2, float r3);
  void SetCornerRadii(float r0, float r1, float r2, float r3);  // limited to half of the shorter side
  void UpdateBounds();                                          // recalculates the corners after fields have changed

  engine::Vector2 Constrain(engine::Vector2 pt, bool& constrained) const;  // returns `pt` itself if it is inside
  engine::Vector2 Constrain(engine::Vector2 pt) const;
  bool IsInBounds(engine::Vector2 pt) const override;

  // Returns the point where the view ends up if a finger drags it to `pt`. Outside the bounds, the view lags behind
  // with growing resistance: if `pt` is `maxDelt` or more outside, the view is `elasticClampFactor * maxDelt` outside.
  engine::Vector2 ElasticClamp(engine::Vector2 pt, engine::Vector2& edgePoint, float maxDelt,
                               float elasticClampFactor) const;

  static void RoundCornerTest(float radius, engine::Vector2 pt, engine::Vector2 r, engine::Vector2 p, bool& constrained,
                              engine::Vector2& constrainedPoint);
  // Rotates a point counter-clockwise by an angle in radians.
  static engine::Vector2 RotateAboutPoint(engine::Vector2 origin, engine::Vector2 pt, float angle);
  static engine::Vector2 RotateAboutOrigin(engine::Vector2 pt, float angle);  // rotates about (0, 0)
};
