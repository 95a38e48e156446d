/*
 * Wraps the engine's easing curves in functions with a start value, an end value and a duration.
 * Each one names a curve and leaves the work to EaseBetween, which limits the time and scales the
 * result.
 */
#pragma once

#include <algorithm>

#include "engine/anim/Easing.h"
#include "engine/core/Math.h"

// Functions that ease from `a` to `b` over the duration `d`, and return the value at time `t`: `a` before the start,
// `b` after the end.
namespace Easing {

// Evaluates the curve from 0 to 1 and scales the difference by it, so one template serves floats
// and vectors alike. `Value` needs only +, - and multiplication by a float.
template <class Value>
Value EaseBetween(engine::Easing easing, float t, const Value& a, const Value& b, float d) {
  // Returns `b` itself, free of rounding errors, so callers may compare for equality. With a
  // duration of 0 this also answers for t = 0, before the curve is evaluated.
  if (t >= d) return b;
  return a + (b - a) * engine::Ease(easing, std::max(t, 0.f), 0, 1, d);
}

inline float QuadEaseOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::QuadraticOut, t, a, b, d);
}
inline float CubicEaseIn(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::CubicIn, t, a, b, d);
}
inline float CubicEaseOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::CubicOut, t, a, b, d);
}
inline float CubicEaseInOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::CubicInOut, t, a, b, d);
}
inline float QuartEaseIn(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::QuarticIn, t, a, b, d);
}
inline float QuartEaseOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::QuarticOut, t, a, b, d);
}
inline float SineEaseOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::SinusoidalOut, t, a, b, d);
}
inline float ExpoEaseOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::ExponentialOut, t, a, b, d);
}
inline float CircEaseOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::CircularOut, t, a, b, d);
}
// Back curves overshoot: this one first moves away from `b`, and BackEaseOut passes `b` before
// returning to it. Values between start and end can thus lie outside `a` to `b`.
inline float BackEaseIn(float t, float a, float b, float d) { return EaseBetween(engine::Easing::BackIn, t, a, b, d); }
inline float BackEaseOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::BackOut, t, a, b, d);
}
inline float BounceEaseOut(float t, float a, float b, float d) {
  return EaseBetween(engine::Easing::BounceOut, t, a, b, d);
}

// The same factor applies to x, y and z, so the point travels on a straight line from `a` to `b`.
inline engine::Vector3 CubicEaseIn(float t, const engine::Vector3& a, const engine::Vector3& b, float d) {
  return EaseBetween(engine::Easing::CubicIn, t, a, b, d);
}
inline engine::Vector3 CubicEaseOut(float t, const engine::Vector3& a, const engine::Vector3& b, float d) {
  return EaseBetween(engine::Easing::CubicOut, t, a, b, d);
}

}  // namespace Easing
