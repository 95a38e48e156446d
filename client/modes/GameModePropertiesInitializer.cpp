/*
 * Applies a GameModePropertiesConfig when a mode begins. OnCreate publishes the component through
 * Instance and keeps its object across scenes, so that later modes reach the same one. Initialize
 * chooses the camera, copies the camera values to it, and then overwrites the skybox, the scene
 * settings and the shadow distance, which belong to the game as a whole and stay until something
 * sets them again.
 */
#include "client/modes/GameModePropertiesInitializer.h"

#include "engine/render/QualitySettings.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(GameModePropertiesConfig, engine::Asset);
REGISTER_CLASS(GameModePropertiesInitializer, engine::Component);

// Set by OnCreate, so Instance() returns null before that. If a second component is created, it
// takes over.
static engine::Ref<GameModePropertiesInitializer> propertiesInitializer;

GameModePropertiesInitializer* GameModePropertiesInitializer::Instance() { return propertiesInitializer.Get(); }

void GameModePropertiesInitializer::OnCreate() {
  propertiesInitializer = this;
  GameCamera = engine::Camera::Main();
  Owner().KeepAcrossScenes();
}

static void SetUpCamera(const GameModePropertiesConfig& config, engine::Camera& camera) {
  camera.isOrthographic = config.CamOrthographic;
  camera.orthographicSize = config.CamOrthographicSize;
  camera.nearClip = config.CamClippingPlaneNear;
  camera.farClip = config.CamClippingPlaneFar;
  camera.order = static_cast<float>(config.CamDepth);
}

static void SetUpScene(const GameModePropertiesConfig& config) {
  auto& scene = engine::SceneSettings::Instance();
  scene.ambientMode = config.RenderSettingsAmbientMode;
  scene.ambientLight = config.RenderSettingsAmbientColor;
  scene.ambientSky = config.RenderSettingsAmbientColorGradientSky;
  scene.ambientEquator = config.RenderSettingsAmbientColorGradientEquatorColor;
  scene.ambientGround = config.RenderSettingsAmbientColorGradientGroundColor;
  scene.ambientIntensity = config.RenderSettingsAmbientIntensity;
  scene.reflectionMode = config.RenderSettingsReflectionSource;
  scene.reflectionResolution = config.RenderSettingsReflectionSourceSkyboxResolution;
  scene.reflectionIntensity = config.RenderSettingsReflectionIntensity;
  scene.reflectionBounces = config.RenderSettingsReflectionBounces;
}

void GameModePropertiesInitializer::Initialize(const GameModePropertiesConfig& config,
                                               const engine::Held<engine::Material>& skybox, engine::Camera* camera) {
  // Looks up the main camera again, because it may have changed since OnCreate. The result may be
  // null.
  GameCamera = camera ? camera : engine::Camera::Main();
  // Without a camera, the skybox, scene settings and shadow distance are still applied.
  if (GameCamera) SetUpCamera(config, *GameCamera);
  engine::SceneSettings::Instance().skybox = skybox;
  SetUpScene(config);
  engine::QualitySettings::Instance().shadowDistance = config.QualityShadowDistance;
}
