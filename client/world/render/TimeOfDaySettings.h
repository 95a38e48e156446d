#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"
#include "engine/render/Texture.h"

// The light and the fog of a scene at one time of the day. Lengths are in world units, angles in degrees.
struct TimeOfDayValues {
  using Color = engine::Color;

  engine::Vector3 sunDirection{0, -1, 0};  // Euler angles of the light
  Color sunColor;
  float sunIntensity = 1;
  float shadowStrength = 1, shadowDistance = 200;

  float reflectionIntensity = 1;
  Color reflectionTint;  // tints all ambient light
  engine::Held<engine::Texture> reflectionOverride;
  Color reflectionColor;
  float reflectionColorLerp = 0;  // how much `reflectionColor` covers the reflection, to hide a change of the sky
  float verticalLightBoostMultiplier = 1;  // factor on sunlight for surfaces that face up

  Color rimColor;
  engine::Vector3 rimUpDir{0, 1, 0};
  float rimLerpHeight = 1, rimNormalLift = 0;
  float rimFresnelMin = 0, rimFresnelMax = 1, rimFresnelExponent = 1;

  Color fogColor;
  float fogHeightStart = 10, fogHeightEnd = -30, fogHeightExponent = 2;
  float fogDepthNear = 0, fogDepthFar = 100, fogPushMaxRange = 100, fogDepthExponent = 1;

  float emissiveIntensity = 1;

  static TimeOfDayValues Lerp(const TimeOfDayValues& a, const TimeOfDayValues& b, float t);

  static void describeValues(auto& type) {
    using Values = TimeOfDayValues;
    Fields<&Values::sunDirection, &Values::sunColor, &Values::sunIntensity, &Values::shadowStrength,
           &Values::shadowDistance, &Values::reflectionIntensity, &Values::reflectionTint, &Values::reflectionOverride,
           &Values::reflectionColor, &Values::reflectionColorLerp, &Values::verticalLightBoostMultiplier,
           &Values::rimColor, &Values::rimUpDir, &Values::rimLerpHeight, &Values::rimNormalLift, &Values::rimFresnelMin,
           &Values::rimFresnelMax, &Values::rimFresnelExponent, &Values::fogColor, &Values::fogHeightStart,
           &Values::fogHeightEnd, &Values::fogHeightExponent, &Values::fogDepthNear, &Values::fogDepthFar,
           &Values::fogPushMaxRange, &Values::fogDepthExponent, &Values::emissiveIntensity>(type);
  }
};

// TimeOfDayValues as an asset.
struct TimeOfDaySettings : engine::Asset, TimeOfDayValues {
  static void describe(auto& type) { describeValues(type); }
};

struct TimeOfDay {
  engine::Held<TimeOfDaySettings> timeOfDay;
  float duration = 0;  // seconds
};
