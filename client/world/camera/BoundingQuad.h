#pragma once

#include "engine/core/Math.h"
#include "engine/core/Screen.h"

// A convex area with four corners. They run clockwise from the bottom left one, if x points right and y up.
class BoundingQuad {
 public:
  engine::Vector2 m_p0{0}, m_p1{0}, m_p2{0}, m_p3{0};

  BoundingQuad() = default;
  BoundingQuad(float left, float right, float bottom, float top)
      : m_p0(left, bottom), m_p1(left, top), m_p2(right, top), m_p3(right, bottom) {}
  virtual ~BoundingQuad() = default;

  engine::Vector2 HorizVec() const { return m_p2 - m_p1; }
  engine::Vector2 VertVec() const { return m_p1 - m_p0; }

  static float CrossProduct(engine::Vector2 a, engine::Vector2 b, engine::Vector2 c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
  }
  static bool isLeft(engine::Vector2 p0, engine::Vector2 p1, engine::Vector2 pCheck) {
    return CrossProduct(p0, p1, pCheck) > 0;
  }

  virtual bool IsInBounds(engine::Vector2 pt) const {  // points on the border are inside
    return !isLeft(m_p0, m_p1, pt) && !isLeft(m_p1, m_p2, pt) && !isLeft(m_p2, m_p3, pt) && !isLeft(m_p3, m_p0, pt);
  }
};

// A rectangle in pixels, for the current size of the screen. Each side is given as a fraction of the screen.
class ScreenBoundingQuad : public BoundingQuad {
 public:
  ScreenBoundingQuad(float leftPct, float rightPct, float bottomPct, float topPct)
      : BoundingQuad(engine::screen::Width() * leftPct, engine::screen::Width() * rightPct,
                     engine::screen::Height() * bottomPct, engine::screen::Height() * topPct) {}
};
