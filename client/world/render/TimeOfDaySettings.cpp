/*
 * Blends two sets of light and fog values for a moment between them. Numbers and colors are
 * interpolated member by member, the sun's angles as rotations, and the reflection texture is
 * switched halfway. A new field must be added to Lerp too, or the result keeps its default.
 */
#include "client/world/render/TimeOfDaySettings.h"

#include <cmath>

#include "engine/core/Class.h"

using engine::Quaternion;

REGISTER_CLASS(TimeOfDaySettings, engine::Asset);

// Normalized linear interpolation, which is accurate enough for light.
static engine::Vector3 LerpAngles(const engine::Vector3& from, const engine::Vector3& to, float t) {
  // Mixing the angles themselves could go the long way round: from 350 to 10 degrees it would pass
  // through 180 instead of 0.
  const Quaternion start = engine::FromEuler(from);
  const Quaternion end = engine::FromEuler(to);
  // A quaternion and its negative are the same rotation; flipping the sign picks the shorter way.
  const float side = glm::dot(start, end) < 0 ? -1.0f : 1.0f;
  return engine::ToEuler(glm::normalize(start * (1 - t) + end * (t * side)));
}

TimeOfDayValues TimeOfDayValues::Lerp(const TimeOfDayValues& a, const TimeOfDayValues& b, float t) {
  t = engine::Clamp01(t);
  TimeOfDayValues mixed;
  const auto mix = [&](auto... members) { ((mixed.*members = engine::Lerp(a.*members, b.*members, t)), ...); };
  using Values = TimeOfDayValues;
  mixed.sunDirection = LerpAngles(a.sunDirection, b.sunDirection, t);
  mix(&Values::sunColor, &Values::reflectionTint, &Values::reflectionColor, &Values::rimColor, &Values::fogColor,
      &Values::rimUpDir);
  mix(&Values::sunIntensity, &Values::shadowStrength, &Values::shadowDistance, &Values::reflectionIntensity,
      &Values::verticalLightBoostMultiplier, &Values::rimLerpHeight, &Values::rimNormalLift, &Values::rimFresnelMin,
      &Values::rimFresnelMax, &Values::rimFresnelExponent, &Values::fogHeightStart, &Values::fogHeightEnd,
      &Values::fogHeightExponent, &Values::fogDepthNear, &Values::fogDepthFar, &Values::fogPushMaxRange,
      &Values::fogDepthExponent, &Values::emissiveIntensity);
  mixed.reflectionOverride = t < 0.5f ? a.reflectionOverride : b.reflectionOverride;
  // Covers the switch of textures: the value is 0 at both ends, 0.5 at t = 0.25 and 1 at t = 0.5.
  // With equal textures it stays 0.
  if (a.reflectionOverride != b.reflectionOverride) mixed.reflectionColorLerp = 1 - std::abs((t - 0.5f) * 2);
  return mixed;
}
