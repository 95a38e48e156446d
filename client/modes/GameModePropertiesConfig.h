#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Math.h"
#include "engine/render/SceneSettings.h"

// How a mode of the game sees its scenes: the settings of its camera, and of the light around.
struct GameModePropertiesConfig : engine::Asset {
  using AmbientMode = engine::SceneSettings::AmbientMode;
  using ReflectionMode = engine::SceneSettings::ReflectionMode;
  using Color = engine::Color;

  // ---- Where the camera's object belongs; for who places it
  engine::Vector3 CamPosition{0}, CamRotation{0}, CamScale{1};

  bool CamOrthographic = false;
  float CamOrthographicSize = 5;
  float CamClippingPlaneNear = 0.3f, CamClippingPlaneFar = 1000;
  int CamDepth = -1;  // which camera draws first
  // What the renderer does not choose by camera yet
  int CamRenderingPath = 0;
  bool CamOcclusionCulling = true, CamHDR = false, CamMSAA = false;
  float CamStereoSeparation = 0.022f, CamStereoConvergence = 10;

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

  static void describe(auto& type) {
    using Config = GameModePropertiesConfig;
    type.field("CamPosition", &Config::CamPosition);
    type.field("CamRotation", &Config::CamRotation);
    type.field("CamScale", &Config::CamScale);
    type.field("CamOrthographic", &Config::CamOrthographic);
    type.field("CamOrthographicSize", &Config::CamOrthographicSize);
    type.field("CamClippingPlaneNear", &Config::CamClippingPlaneNear);
    type.field("CamClippingPlaneFar", &Config::CamClippingPlaneFar);
    type.field("CamDepth", &Config::CamDepth);
    type.field("CamRenderingPath", &Config::CamRenderingPath);
    type.field("CamOcclusionCulling", &Config::CamOcclusionCulling);
    type.field("CamHDR", &Config::CamHDR);
    type.field("CamMSAA", &Config::CamMSAA);
    type.field("CamStereoSeparation", &Config::CamStereoSeparation);
    type.field("CamStereoConvergence", &Config::CamStereoConvergence);
    type.field("RenderSettingsAmbientMode", &Config::RenderSettingsAmbientMode);
    type.field("RenderSettingsAmbientColor", &Config::RenderSettingsAmbientColor);
    type.field("RenderSettingsAmbientColorGradientSky", &Config::RenderSettingsAmbientColorGradientSky);
    type.field("RenderSettingsAmbientColorGradientEquatorColor",
               &Config::RenderSettingsAmbientColorGradientEquatorColor);
    type.field("RenderSettingsAmbientColorGradientGroundColor", &Config::RenderSettingsAmbientColorGradientGroundColor);
    type.field("RenderSettingsAmbientIntensity", &Config::RenderSettingsAmbientIntensity);
    type.field("RenderSettingsReflectionSource", &Config::RenderSettingsReflectionSource);
    type.field("RenderSettingsReflectionSourceSkyboxResolution",
               &Config::RenderSettingsReflectionSourceSkyboxResolution);
    type.field("RenderSettingsReflectionIntensity", &Config::RenderSettingsReflectionIntensity);
    type.field("RenderSettingsReflectionBounces", &Config::RenderSettingsReflectionBounces);
    type.field("QualityShadowDistance", &Config::QualityShadowDistance);
  }
};
