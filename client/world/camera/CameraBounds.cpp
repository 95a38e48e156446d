/*
 * Keeps a point inside a rotated rectangle whose corners may be rounded. Render stores the
 * extents, caps the corner radii and lets UpdateBounds turn both into corner points and arc
 * centers in world coordinates. Constrain, and through it IsInBounds and ElasticClamp, works on
 * those stored points only, so a changed field has no effect on them until UpdateBounds has run
 * again.
 */
#include "client/world/camera/CameraBounds.h"

#include <algorithm>
#include <array>

#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/VectorAlgebra.h"

using engine::Vector2;

void CameraBounds::Render(std::span<const engine::Ref<engine::SceneObject>> markers, float xMin, float xMax, float yMin,
                          float yMax, Vector2 position, float rotation, float r0, float r1, float r2, float r3) {
  // The extents come first because SetCornerRadii derives its limit from them, and UpdateBounds
  // then needs both.
  XMin = xMin, XMax = xMax, YMin = yMin, YMax = yMax;
  Position = position;
  Rotation = rotation;
  SetCornerRadii(r0, r1, r2, r3);
  UpdateBounds();

  const std::array positions{Position, m_p0, m_p1, m_p2, m_p3};
  // Stops at the shorter list, so an empty span is allowed and markers after the fifth stay where
  // they are.
  for (std::size_t i = 0; i < std::min(markers.size(), positions.size()); ++i) {
    if (markers[i]) markers[i]->SetPosition({positions[i].x, 0, positions[i].y});
  }
}

void CameraBounds::SetCornerRadii(float r0, float r1, float r2, float r3) {
  const float maxRadius = std::min(XMax - XMin, YMax - YMin) / 2;
  m_radius0 = std::min(r0, maxRadius);
  m_radius1 = std::min(r1, maxRadius);
  m_radius2 = std::min(r2, maxRadius);
  m_radius3 = std::min(r3, maxRadius);
}

// The corners run p0 (min, min), p1 (min, max), p2 (max, max), p3 (max, min). In this order the
// inside is to the right of each edge, which is why Constrain treats "left of an edge" as outside.
void CameraBounds::UpdateBounds() {
  const float angle = glm::radians(Rotation);
  const auto corner = [&](float x, float y) { return RotateAboutPoint(Position, Position + Vector2(x, y), angle); };
  m_p0 = corner(XMin, YMin);
  m_p1 = corner(XMin, YMax);
  m_p2 = corner(XMax, YMax);
  m_p3 = corner(XMax, YMin);
  m_r0 = corner(XMin + m_radius0, YMin + m_radius0);
  m_r1 = corner(XMin + m_radius1, YMax - m_radius1);
  m_r2 = corner(XMax - m_radius2, YMax - m_radius2);
  m_r3 = corner(XMax - m_radius3, YMin + m_radius3);
}

void CameraBounds::RoundCornerTest(float radius, Vector2 pt, Vector2 r, Vector2 p, bool& constrained,
                                   Vector2& constrainedPoint) {
  constrained = false;
  constrainedPoint = Vector2(0);
  // A radius of 0 leaves the corner to the edge tests. The distance check also returns when `pt`
  // equals `r`, which could not be normalized below.
  if (radius <= 0 || glm::distance(r, pt) <= radius) return;
  // The line from the arc's center to the corner halves the quarter arc, so the arc covers 45
  // degrees on both sides of it. With a radius of 20, the corner (100, -50) has its center at (80,
  // -30); the point (60, -90) is about 63 degrees off and belongs to the edge.
  if (glm::degrees(VectorAlgebra::AngleBetweenPoints(pt, r, p)) >= 45) return;  // not past this corner
  constrained = true;
  constrainedPoint = r + glm::normalize(pt - r) * radius;
}

Vector2 CameraBounds::Constrain(Vector2 pt, bool& constrained) const {
  Vector2 onArc;
  const auto isPastCorner = [&](float radius, Vector2 r, Vector2 p) {
    RoundCornerTest(radius, pt, r, p, constrained, onArc);
    return constrained;
  };
  // Corners are tested before edges, because a point between an arc and its corner is inside all
  // four edges and would pass unnoticed. Each test resets `constrained`, so it is false when the
  // edges are reached.
  if (isPastCorner(m_radius0, m_r0, m_p0) || isPastCorner(m_radius1, m_r1, m_p1) ||
      isPastCorner(m_radius2, m_r2, m_p2) || isPastCorner(m_radius3, m_r3, m_p3)) {
    return onArc;
  }

  const auto bringBack = [&](Vector2 from, Vector2 to) {
    if (!isLeft(from, to, pt)) return false;
    pt = VectorAlgebra::Projection(pt, from, to);
    constrained = true;
    return true;
  };
  // A point can be beyond only one of two opposite edges, hence the pairs. The second pair sees
  // the point as moved by the first: (-130, 80) in a rectangle of ±100 by ±50 ends at (-100, 50).
  if (!bringBack(m_p0, m_p1)) bringBack(m_p2, m_p3);
  if (!bringBack(m_p1, m_p2)) bringBack(m_p3, m_p0);
  return pt;
}

Vector2 CameraBounds::Constrain(Vector2 pt) const {
  bool constrained;
  return Constrain(pt, constrained);
}

bool CameraBounds::IsInBounds(Vector2 pt) const {
  bool constrained;
  Constrain(pt, constrained);
  return !constrained;
}

Vector2 CameraBounds::ElasticClamp(Vector2 pt, Vector2& edgePoint, float maxDelt, float elasticClampFactor) const {
  edgePoint = Constrain(pt);
  const Vector2 overshoot = pt - edgePoint;
  const float length = glm::length(overshoot);
  // Without an elastic range this is a hard clamp. The check also prevents both divisions by zero
  // below.
  if (maxDelt <= 0 || length <= 0) return edgePoint;
  // Capped at 1, so the overshoot stops growing at `maxDelt`: with a range of 100 and a factor of
  // 0.25, points 100 and 900 outside both end up 25 outside.
  const float fraction = engine::Clamp01(length / maxDelt);
  return edgePoint + overshoot / length * (maxDelt * CameraUtils::ReducePercent(elasticClampFactor, fraction));
}

Vector2 CameraBounds::RotateAboutPoint(Vector2 origin, Vector2 pt, float angle) {
  return origin + RotateAboutOrigin(pt - origin, angle);
}

Vector2 CameraBounds::RotateAboutOrigin(Vector2 pt, float angle) {
  const float c = std::cos(angle), s = std::sin(angle);
  return {pt.x * c - pt.y * s, pt.y * c + pt.x * s};
}
