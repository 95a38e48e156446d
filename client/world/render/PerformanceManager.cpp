/*
 * Turns a performance profile into settings for rendering, and passes the events of a level on to
 * the frame counter of the hub. New profile data and a change of scene both lead to the same step,
 * which picks the environment for the current scene and writes its values to the engine's global
 * settings, the scene helpers and the manager's own fields. One shared manager is created on first
 * access and lasts until it is deleted. A trigger component creates it when enabled and hands it a
 * camera on every update, which also drives the frame counter.
 */
#include "client/world/render/PerformanceManager.h"

#include <memory>

#include "client/fx/VFXManager.h"
#include "client/kernel/StringUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/services/PerformanceManager.h"
#include "client/world/render/SceneHelper.h"
#include "engine/assets/Resources.h"
#include "engine/platform/SystemInfo.h"
#include "engine/render/Device.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/Globals.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

using engine::DirectionalLight;
using engine::QualitySettings;

REGISTER_CLASS(PerformanceManagerTrigger, engine::Component);

// Holds the pointer apart from `Instance`, so that checking for the manager or deleting it doesn't
// create one.
static std::unique_ptr<PerformanceManager>& ThePerformanceManager() {
  static std::unique_ptr<PerformanceManager> manager;
  return manager;
}

PerformanceManager& PerformanceManager::Instance() {
  auto& manager = ThePerformanceManager();
  if (!manager) manager = std::make_unique<PerformanceManager>();
  return *manager;
}

bool PerformanceManager::IsInitialized() { return ThePerformanceManager() != nullptr; }
// References from `Instance` dangle after this, and the next call of it creates a new manager
// without the loaded profile.
void PerformanceManager::DeleteManager() { ThePerformanceManager().reset(); }

void PerformanceManager::DataLoaded(const engine::Json& data) {
  info_ = ::PerformanceInfo(data);
  engine::log::Info("PerformanceManager: Loaded profile {}", info_.ProfileName);
  ApplyWhenSceneChanges();
}

void PerformanceManager::SceneWillActivate(std::string_view name) {
  // Must be stored first, because the environment is chosen by this name.
  currentScene_ = name;
  ApplyWhenSceneChanges();
}

// ---- The settings

// Shows or hides small objects on the main camera.
static void ShowLayersOfKingCamera(eDYNAMICPROPS_QUALITY quality) {
  engine::Camera* camera = SceneHelper::FindKingCamera();
  if (!camera) return;
  const std::uint32_t fewLayers = engine::layers::Mask({"LODObjects"});
  const std::uint32_t allLayers = engine::layers::Mask({"LODObjects", "HighDetailOnly", "SANDbox"});
  // Clears all three layers first, so that a change from High to Med hides the two that Med lacks.
  // Any other quality leaves all three hidden; the camera's remaining layers are not touched.
  camera->cullingMask.bits &= ~allLayers;
  if (quality == eDYNAMICPROPS_QUALITY::High) camera->cullingMask.bits |= allLayers;
  if (quality == eDYNAMICPROPS_QUALITY::Med) camera->cullingMask.bits |= fewLayers;
}

// Limits the complexity of shaders: 1300 allows everything, 1100 only the minimum.
static void SetShaderLevel(int level) {
  auto& keywords = engine::render::GlobalKeywords();
  // Both keywords are set on each call, so the one from an earlier level is turned off: 1300 sets
  // neither, 1200 the first, 1100 the second.
  keywords.Set("TIER_2_OPTIMIZATIONS", level < 1300 && level >= 1200);
  keywords.Set("TIER_3_OPTIMIZATIONS", level < 1200);
  QualitySettings::Instance().maximumShaderLevel = level;
  engine::log::Info("<color=orange>PerformanceManager is setting globalMaximumLOD to:</color> {}", level);
}

static void ApplySun(const EnvironmentInfo& info) {
  using Update = QualitySettings::ShadowUpdate;
  auto& settings = QualitySettings::Instance();
  // Without a light, the global settings below still apply.
  if (DirectionalLight* light = SceneHelper::FindKingLight()) {
    light->shadows = SceneHelper::ShadowsFor(info.shadowQuality);
  }
  const bool isHigh = info.shadowQuality == eSHADOW_QUALITY::High;
  settings.shadows = isHigh ? QualitySettings::Shadows::All : QualitySettings::Shadows::HardOnly;
  settings.shadowMaps = static_cast<int>(info.shadowCount);
  settings.shadowUpdate = info.shadowUpdate == eSHADOW_UPDATE::Static         ? Update::Static
                          : info.shadowUpdate == eSHADOW_UPDATE::LastIsStatic ? Update::LastIsStatic
                                                                              : Update::Dynamic;
}

void PerformanceManager::ApplyWhenSceneChanges() {
  environment_ = ::PerformanceInfo::EnvironmentForScene(currentScene_);
  // The leading colons name the type; without them, the name is the member function called on the
  // right.
  const ::EnvironmentInfo& info = EnvironmentInfo();
  SceneHelper::SetFPS(GetTargetFPS());
  SceneHelper::ApplyFPS(/*checkPrefs=*/true);
  ParticleQuality = info.particleQuality;
  VFXManager::SetLOD(ParticleQuality == ePARTICLE_QUALITY::Low   ? VFXLOD::Low
                     : ParticleQuality == ePARTICLE_QUALITY::Med ? VFXLOD::Medium
                                                                 : VFXLOD::High);
  // Any result other than 1 turns ragdolls off.
  RagdollEnabled = RemapRagdollQuality(info.ragdoll) == 1;
  DynamicPropsQuality = info.dynamicPropsQuality;
  ShowLayersOfKingCamera(info.dynamicPropsQuality);
  DecalQuality = info.decalQuality;
  LutQuality = info.lutQuality;
  TrailQuality = info.trailQuality;
  LensFlareQuality = info.lensFlareQuality;
  UIQuality = info.uiQuality;
  ContactShadowQuality = RemapContactShadowQuality(info.contactShadowQuality);

  ApplySun(info);
  // Finds the word anywhere in the name and in any case. Such a profile gets level 1100 even if
  // its shadows are Med or High.
  const bool isMinimal = Extensions::CaseInsensitiveContains(info_.ProfileName, "minimal");
  const bool hasShadows = info.shadowQuality == eSHADOW_QUALITY::Med || info.shadowQuality == eSHADOW_QUALITY::High;
  const int shaderLevel = hasShadows ? 1300 : 1200;
  SetShaderLevel(isMinimal ? 1100 : shaderLevel);
  SceneHelper::SetEnableDynamicDecals(info.decalQuality == eDECAL_QUALITY::On);  // depends on the shader level

  auto& quality = QualitySettings::Instance();
  quality.bonesPerVertex = RemapSkinningQuality(info.skinningQuality);
  quality.textureLimit = RemapMasterTextureLimit(info.textureLimit);
  engine::log::Info("PerformanceManager: hdrLighting = {}", engine::EnumName(info.hdrLighting));
  quality.anisotropicTextures = RemapAnisotropicFiltering(info.anisotropic);
  quality.multisampling = static_cast<int>(GetMSAA());
}

ContactShadow::eSHADOW_QUALITY PerformanceManager::RemapContactShadowQuality(eCONTACT_SHADOW_QUALITY quality) {
  using enum ContactShadow::eSHADOW_QUALITY;
  // Any value besides Off and Torso includes the feet.
  return quality == eCONTACT_SHADOW_QUALITY::Off     ? Off
         : quality == eCONTACT_SHADOW_QUALITY::Torso ? Torso
                                                     : TorsoAndFeet;
}

int PerformanceManager::RemapSkinningQuality(eSKINNING_QUALITY quality) {
  return quality == eSKINNING_QUALITY::_1 ? 1 : quality == eSKINNING_QUALITY::_2 ? 2 : 4;
}

int PerformanceManager::RemapMasterTextureLimit(eTEXTURE_LIMIT limit) {
  // Values other than low and optimized set no limit, which is 0.
  return limit == eTEXTURE_LIMIT::low ? 2 : limit == eTEXTURE_LIMIT::optimized ? 1 : 0;
}

bool PerformanceManager::RemapAnisotropicFiltering(eDEFAULT anisotropic) { return anisotropic == eDEFAULT::ForceOn; }

std::vector<ePOSTFX> PerformanceManager::RemapPostFX(ePOSTFX_QUALITY /*quality*/, std::vector<ePOSTFX> effects) {
  // The quality has no influence: Warp and Bloom stay in their order and all else is dropped. The
  // list is a copy, so the caller's own is unchanged.
  std::erase_if(effects, [](ePOSTFX effect) { return effect != ePOSTFX::Warp && effect != ePOSTFX::Bloom; });
  return effects;
}

// ---- Device capabilities

bool PerformanceManager::IsLowMemoryDevice() {
  const int megabytes = engine::SystemInfo::Get().memoryMegabytes;
  // A size of 0 or less doesn't count as low memory. 1280 megabytes is the largest size that does.
  return megabytes > 0 && megabytes < 1281;
}

bool PerformanceManager::CanDeviceRenderToRT() { return engine::render::Device::Current() != nullptr; }

bool PerformanceManager::CanDeviceRenderToMRT() {
  const auto* device = engine::render::Device::Current();
  return device && device->MaxTargets() >= 1 && QualitySettings::Instance().maximumShaderLevel >= 0;
}

engine::Texture* PerformanceManager::LoadVignetteTexture() {
  // Loads on the first call and keeps the texture. If nothing was loaded, the next call tries
  // again.
  if (!vignette_) vignette_ = engine::resources::Load<engine::Texture>("Textures/VignetteMask");
  return vignette_.Get();
}

// ---- Frame rate statistics

static Hux::Zentro::PerformanceManager* FrameCounter() {
  const auto* hub = Hux::Zentro::Hub::Instance();
  // Null without a hub, or if the hub has no counter; each caller has to check.
  return hub ? hub->PerformanceManager : nullptr;
}

void PerformanceManager::LevelStarted() {
  if (auto* counter = FrameCounter()) counter->LevelStarted();
}

void PerformanceManager::LevelPaused() {
  if (auto* counter = FrameCounter()) counter->LevelPaused();
}

void PerformanceManager::LevelUnPaused() {
  if (auto* counter = FrameCounter()) counter->LevelUnPaused();
}

void PerformanceManager::LevelEnded() {
  // Comes before the checks, so that decals are turned off even if there is nothing to report.
  SceneHelper::SetEnableDynamicDecals(false);
  auto* counter = FrameCounter();
  if (!counter || currentScene_.empty()) return;
  counter->LevelEnded(currentScene_, info_.ProfileId, std::string(engine::EnumName(environment_)), /*reportStats=*/true,
                      {});
  // With the name cleared, a second call reports nothing until another scene is activated. The
  // name must stay until here, because the report uses it.
  currentScene_.clear();
}

void PerformanceManager::Update(engine::Camera* camera) {
  // A cut that was notified lasts until the next update with a camera. Updates without one keep
  // the previous camera and its flag, but still advance the counter.
  if (camera) {
    CurrentCamera = camera;
    NotifiedCameraDidCut = false;
  }
  if (auto* counter = FrameCounter()) counter->Update();
}

void PerformanceManager::NotifyCameraDidCut(const engine::Camera* camera) {
  // Without the check for null, a null argument would match while there is no current camera.
  const bool isCurrent = camera && camera == CurrentCamera.Get();
  engine::log::Info("Notified camera did cut: {}", isCurrent ? "True" : "False");
  if (isCurrent) NotifiedCameraDidCut = true;
}

void PerformanceManagerTrigger::OnEnable() {
  // Called just for its side effect of creating the manager.
  PerformanceManager::Instance();
  engine::log::Info("PerformanceTrigger initialized PerformanceManager");
}

void PerformanceManagerTrigger::OnUpdate() {
  // `Instance` would otherwise bring back a manager that has been deleted.
  if (!PerformanceManager::IsInitialized()) return;
  // Searches again on each update until the owner has a camera, then keeps it.
  if (!Camera) Camera = Owner().Get<engine::Camera>();
  PerformanceManager::Instance().Update(Camera.Get());
}
