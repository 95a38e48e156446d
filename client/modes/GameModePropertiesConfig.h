/*
 * Describes the look of a mode as plain data: camera values, ambient and reflection settings, and
 * a shadow distance. GameModePropertiesInitializer reads a loaded config and copies part of it to
 * a camera, to SceneSettings and to QualitySettings; the config changes nothing by itself. The
 * defaults apply to a config that is built in code.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"
#include "engine/render/SceneSettings.h"

// The camera and ambient light settings of a mode.
struct GameModePropertiesConfig : engine::Asset {
  using AmbientMode = engine::SceneSettings::AmbientMode;
  using ReflectionMode = engine::SceneSettings::ReflectionMode;
  using Color = engine::Color;

  // Transform of the camera object. GameModePropertiesInitializer does not apply it.
  engine::Vector3 CamPosition{0}, CamRotation{0}, CamScale{1};

  // SetUpCamera copies this value, the next three and CamDepth each time, so values set on that
  // camera by hand are lost when a mode begins.
  bool CamOrthographic = false;
  float CamOrthographicSize = 5;
  float CamClippingPlaneNear = 0.3f, CamClippingPlaneFar = 1000;
  // With the default of -1, a camera of depth 0 draws later and thus on top. SetUpCamera converts
  // the number to float.
  int CamDepth = -1;  // cameras draw in ascending order
  // Rendering path, culling, HDR, MSAA and stereo: the renderer does not support these per camera yet.
  int CamRenderingPath = 0;
  bool CamOcclusionCulling = true, CamHDR = false, CamMSAA = false;
  float CamStereoSeparation = 0.022f, CamStereoConvergence = 10;

  // From here to the bounces, each value replaces its counterpart in SceneSettings, so a default
  // also overwrites what the previous mode had set.
  AmbientMode RenderSettingsAmbientMode = AmbientMode::Flat;
  Color RenderSettingsAmbientColor{0, 0, 0, 1};
  Color RenderSettingsAmbientColorGradientSky{0.5f, 0.5f, 0.5f, 1};
  Color RenderSettingsAmbientColorGradientEquatorColor{0, 0, 0, 1};
  Color RenderSettingsAmbientColorGradientGroundColor{0, 0, 0, 1};
  float RenderSettingsAmbientIntensity = 1;
  ReflectionMode RenderSettingsReflectionSource = ReflectionMode::Skybox;
  int RenderSettingsReflectionSourceSkyboxResolution = 128;
  float RenderSettingsReflectionIntensity = 1;
  int RenderSettingsReflectionBounces = 1;

  float QualityShadowDistance = 0;

  // Lists each member once, in the order of declaration. A new member must be added here too, or
  // the type description will not know it.
  static void describe(auto& type) {
    using Config = GameModePropertiesConfig;
    Fields<&Config::CamPosition, &Config::CamRotation, &Config::CamScale, &Config::CamOrthographic,
           &Config::CamOrthographicSize, &Config::CamClippingPlaneNear, &Config::CamClippingPlaneFar, &Config::CamDepth,
           &Config::CamRenderingPath, &Config::CamOcclusionCulling, &Config::CamHDR, &Config::CamMSAA,
           &Config::CamStereoSeparation, &Config::CamStereoConvergence, &Config::RenderSettingsAmbientMode,
           &Config::RenderSettingsAmbientColor, &Config::RenderSettingsAmbientColorGradientSky>(type);
    // The name is spelled out, so renaming the member does not rename the field.
    type.field("RenderSettingsAmbientColorGradientEquatorColor",
               &Config::RenderSettingsAmbientColorGradientEquatorColor);
    Fields<&Config::RenderSettingsAmbientColorGradientGroundColor, &Config::RenderSettingsAmbientIntensity,
           &Config::RenderSettingsReflectionSource>(type);
    type.field("RenderSettingsReflectionSourceSkyboxResolution",
               &Config::RenderSettingsReflectionSourceSkyboxResolution);
    Fields<&Config::RenderSettingsReflectionIntensity, &Config::RenderSettingsReflectionBounces,
           &Config::QualityShadowDistance>(type);
  }
};
