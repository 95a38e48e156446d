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
  float Rotation = 0;             // about Position, counter-clockwise
  float XMin = -100, XMax = 100;  // relative to Position, along the rotated axes
  float YMin = -100, YMax = 100;
  engine::Vector2 Position{0};

  // Sets everything and moves the markers, which show the bounds in the scene: the first to the position, the others to
  // the corners.
  void Render(std::span<const engine::Ref<engine::SceneObject>> markers, float xMin, float xMax, float yMin, float yMax,
              engine::Vector2 position, float rotation, float r0, float r1, float r2, float r3);
  void SetCornerRadii(float r0, float r1, float r2, float r3);  // limited to half of the shorter side
  void UpdateBounds();                                          // after a change of the fields above

  engine::Vector2 Constrain(engine::Vector2 pt, bool& constrained) const;  // returns `pt` itself if it is inside
  engine::Vector2 Constrain(engine::Vector2 pt) const;
  bool IsInBounds(engine::Vector2 pt) const override;

  // Lets a point leave the bounds with growing resistance, by at most `elasticClampFactor * maxDelt`. It gets that far
  // when `pt` is `maxDelt` outside.
  engine::Vector2 ElasticClamp(engine::Vector2 pt, engine::Vector2& edgePoint, float maxDelt,
                               float elasticClampFactor) const;

  static void RoundCornerTest(float radius, engine::Vector2 pt, engine::Vector2 r, engine::Vector2 p, bool& constrained,
                              engine::Vector2& constrainedPoint);
  // Rotates a point counter-clockwise by an angle in radians.
  static engine::Vector2 RotateAboutPoint(engine::Vector2 origin, engine::Vector2 pt, float angle);
  static engine::Vector2 RotateAboutOrigin(engine::Vector2 pt, float angle);  // the same about (0, 0)
};
