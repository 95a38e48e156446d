/*
 * Checks what all easings have in common, namely their ends, their limits and the absence of
 * jumps, and then compares single points with known values.
 */
#include "engine/anim/Easing.h"

#include <gmock/gmock.h>

#include "engine/core/Enum.h"

namespace engine {
namespace {

TEST(Easing, LeadsFromStartToEnd) {
  // Linear and Spring, plus ten families with four variants each.
  EXPECT_EQ(EnumMembers<Easing>().size(), 42u);
  for (const auto& [name, value] : EnumMembers<Easing>()) {
    const auto easing = static_cast<Easing>(value);
    const auto at = [=](float time) { return Ease(easing, time, 10, 20, 4); };
    EXPECT_NEAR(at(-1), 10, 1e-5) << name;
    EXPECT_NEAR(at(0), 10, 1e-5) << name;
    EXPECT_NEAR(at(4), 30, 1e-5) << name;
    EXPECT_NEAR(at(5), 30, 1e-5) << name;
    EXPECT_EQ(Ease(easing, 0, 10, 20, 0), 30) << name;
    // A step is 1/400 of the duration, so a jump where two halves or arcs meet would exceed 1.5 of
    // the total change of 20.
    for (float time = 0; time < 4; time += 0.01f) EXPECT_NEAR(at(time), at(time + 0.01f), 1.5f) << name << time;
  }
}

TEST(Easing, CurvesMatchKnownValues) {
  const struct {
    Easing easing;
    float time, value;
  } cases[] = {
      {Easing::Linear, 0.3f, 0.3f},
      {Easing::QuadraticIn, 0.5f, 0.25f},
      {Easing::CubicOut, 0.5f, 0.875f},
      {Easing::QuarticInOut, 0.25f, 0.03125f},
      {Easing::QuinticOutIn, 0.25f, 0.484375f},
      {Easing::SinusoidalIn, 0.5f, 0.292893f},
      {Easing::CircularOut, 0.5f, 0.866025f},
      {Easing::ExponentialIn, 0.5f, 0.03125f},
      {Easing::BackIn, 0.5f, -0.0876975f},
      {Easing::BackInOut, 0.25f, -0.0996818f},
      {Easing::BounceOut, 0.5f, 0.765625f},
      {Easing::BounceIn, 0.5f, 0.234375f},
      {Easing::ElasticOut, 0.5f, 1.015625f},
      {Easing::ElasticInOut, 0.25f, 0.0119696f},
  };
  for (const auto& [easing, time, value] : cases) {
    // QuinticOutIn at 0.25, for example, is half of Out at 0.5: (1 - 0.03125) / 2 = 0.484375.
    EXPECT_NEAR(Ease(easing, time, 0, 1, 1), value, 1e-4) << EnumName(easing);
  }
}

}  // namespace
}  // namespace engine
