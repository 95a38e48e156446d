#pragma once

#include <cstdint>

namespace engine {

// How a value changes over time: In starts gently, Out ends gently, InOut does both, OutIn lingers halfway.
// clang-format off
enum class Easing : std::uint8_t {
  Linear,
  BackIn, BackOut, BackInOut, BackOutIn,
  BounceIn, BounceOut, BounceInOut, BounceOutIn,
  CircularIn, CircularOut, CircularInOut, CircularOutIn,
  CubicIn, CubicOut, CubicInOut, CubicOutIn,
  ElasticIn, ElasticOut, ElasticInOut, ElasticOutIn,
  ExponentialIn, ExponentialOut, ExponentialInOut, ExponentialOutIn,
  QuadraticIn, QuadraticOut, QuadraticInOut, QuadraticOutIn,
  QuarticIn, QuarticOut, QuarticInOut, QuarticOutIn,
  QuinticIn, QuinticOut, QuinticInOut, QuinticOutIn,
  SinusoidalIn, SinusoidalOut, SinusoidalInOut, SinusoidalOutIn,
  Spring,
};
// clang-format on

// Returns the value at `time` of a change from `start` by `change` that takes `duration`. If `duration` is 0, the
// change is already complete. Back, Elastic and Spring overshoot on the way.
float Ease(Easing easing, float time, float start, float change, float duration);

}  // namespace engine
