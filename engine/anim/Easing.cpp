#include "engine/anim/Easing.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/core/Math.h"

namespace engine {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// The ease-in curve of a family, from 0 at 0 to 1 at 1. Out, InOut and OutIn are derived from it. `half` is true for
// the halves of InOut, for which Back and Elastic use other constants.
using EaseInCurve = float (*)(float t, bool half);

float Back(float t, bool half) {
  const float overshoot = half ? 1.70158f * 1.525f : 1.70158f;
  return t * t * ((overshoot + 1) * t - overshoot);
}
float Bounce(float t, bool) {
  struct Arc {
    float end, top, height;
  };
  static constexpr Arc kArcs[] = {{1, 0, 1}, {2, 1.5f, 0.25f}, {2.5f, 2.25f, 0.0625f}, {3, 2.625f, 0.015625f}};
  const float back = (1 - t) * 2.75f;  // time until the end, on the scale of kArcs, which lists the last arc first
  const Arc* arc = kArcs;
  while (back >= arc->end) ++arc;
  return arc->height - (back - arc->top) * (back - arc->top);
}
float Circular(float t, bool) { return 1 - std::sqrt(1 - t * t); }
float Cubic(float t, bool) { return t * t * t; }
float Elastic(float t, bool half) {
  if (t == 0 || t == 1) return t;
  const float period = half ? 0.45f : 0.3f;
  return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * kPi / period);
}
float Exponential(float t, bool) { return t == 0 ? 0 : std::exp2(10 * (t - 1)); }
float Quadratic(float t, bool) { return t * t; }
float Quartic(float t, bool) { return t * t * t * t; }
float Quintic(float t, bool) { return t * t * t * t * t; }
float Sinusoidal(float t, bool) { return 1 - std::cos(t * kPi / 2); }

constexpr std::array<EaseInCurve, 10> kFamilies = {Back,        Bounce,    Circular, Cubic,   Elastic,
                                                   Exponential, Quadratic, Quartic,  Quintic, Sinusoidal};

float In(EaseInCurve easeIn, float t, bool half = false) { return easeIn(t, half); }
float Out(EaseInCurve easeIn, float t, bool half = false) { return 1 - easeIn(1 - t, half); }

float Spring(float t) {
  const float rest = 1 - t;
  return (std::sin(t * kPi * (0.2f + 2.5f * t * t * t)) * std::pow(rest, 2.2f) + t) * (1 + 1.2f * rest);
}

// Maps time to progress, both from 0 to 1.
float Progress(Easing easing, float t) {
  if (easing == Easing::Linear) return t;
  if (easing >= Easing::Spring) return Spring(t);
  const int index = static_cast<int>(easing) - 1;
  const EaseInCurve easeIn = kFamilies[index / 4];
  const bool isFirstHalf = t < 0.5f;
  switch (index % 4) {
    case 0: return In(easeIn, t);
    case 1: return Out(easeIn, t);
    case 2:
      return isFirstHalf ? In(easeIn, 2 * t, /*half=*/true) / 2 : 0.5f + Out(easeIn, 2 * t - 1, /*half=*/true) / 2;
    default: return isFirstHalf ? Out(easeIn, 2 * t) / 2 : 0.5f + In(easeIn, 2 * t - 1) / 2;
  }
}

}  // namespace

float Ease(Easing easing, float time, float start, float change, float duration) {
  return start + change * (duration > 0 ? Progress(easing, Clamp01(time / duration)) : 1);
}

}  // namespace engine
