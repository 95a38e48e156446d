#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/world/render/ContactShadow.h"
#include "client/world/render/EnvironmentInfo.h"
#include "engine/render/Camera.h"

namespace Hux::Zentro {
class PerformanceManager;  // the hub's class, which counts frames; not to be confused with the one below
}

// Adapts the graphics quality to the player's device. Each scene belongs to one of three environments, and the device's
// profile has settings for each environment. The announced scene determines which settings apply. Until the backend
// sends a profile, default settings apply, which suit most devices.
class PerformanceManager {
 public:
  static PerformanceManager& Instance();
  static bool IsInitialized();  // whether the instance exists
  static void DeleteManager();  // the next call of Instance creates a new one

  const ::PerformanceInfo& PerformanceInfo() const { return info_; }
  eENVIRONMENT Environment() const { return environment_; }
  const ::EnvironmentInfo& EnvironmentInfo() const {
    return info_.Environments[static_cast<std::size_t>(environment_)];
  }
  const std::string& CurrentScene() const { return currentScene_; }

  void DataLoaded(const engine::Json& data);  // applies a profile from the backend
  static int GetPlatform() { return static_cast<int>(ePLATFORM::Android); }

  // Game modes call these to announce a scene, and to report whether the player is in it.
  void SceneWillActivate(std::string_view name);
  void SceneActivated(std::string_view /*name*/) {}
  void SceneWillDeActivate() { currentScene_.clear(); }
  void LevelStarted();
  void LevelPaused();
  void LevelUnPaused();
  void LevelEnded();

  int GetTargetFPS() const { return EnvironmentInfo().fps == eTARGET_FPS::FPS60 ? 60 : 30; }
  eRENDER_RESOLUTION GetRenderResolution() const { return EnvironmentInfo().renderResolution; }
  int GetRenderResolutionPercentage() const { return EnvironmentInfo().renderResolutionPercent; }
  int GetRenderResolutionDPI() const { return EnvironmentInfo().renderResolutionDPI; }
  eMSAA GetMSAA() const { return EnvironmentInfo().msaa; }
  eMSAA GetPlanarReflectionMSAA() const { return EnvironmentInfo().reflectionMSAA; }
  engine::LayerMask GetMainCulling() const {
    return {~static_cast<std::uint32_t>(ComputeHiddenLayerMask(EnvironmentInfo().hiddenLayers))};
  }

  // ---- Current quality levels
  static inline ePARTICLE_QUALITY ParticleQuality = ePARTICLE_QUALITY::High;
  static inline eDYNAMICPROPS_QUALITY DynamicPropsQuality = eDYNAMICPROPS_QUALITY::High;
  static inline eDECAL_QUALITY DecalQuality = eDECAL_QUALITY::On;
  static inline eLUT_QUALITY LutQuality = eLUT_QUALITY::Off;
  static inline eTRAIL_QUALITY TrailQuality = eTRAIL_QUALITY::High;
  static inline eLENS_FLARE_QUALITY LensFlareQuality = eLENS_FLARE_QUALITY::Low;
  static inline eUI_QUALITY UIQuality = eUI_QUALITY::High;
  static inline auto ContactShadowQuality = ContactShadow::eSHADOW_QUALITY::TorsoAndFeet;
  static inline bool RagdollEnabled = true;
  static ePARTICLE_QUALITY GetParticlePalQuality() { return ParticleQuality; }
  static eTRAIL_QUALITY GetTrailQuality() { return TrailQuality; }
  static eLENS_FLARE_QUALITY GetLensFlareQuality() { return LensFlareQuality; }
  static eUI_QUALITY GetUIQuality() { return UIQuality; }
  static bool GetRagdollEnabled() { return RagdollEnabled; }

  // ---- Device capabilities
  static bool IsLowMemoryDevice();
  static bool CanDeviceRenderToRT();
  static bool CanDeviceRenderToMRT();  // whether shaders can draw into several targets at the same time
  static bool GetGPUInstancingSupported() { return true; }  // supported by every device that can run the game
  static bool CanDeviceRunDestruction() { return false; }   // not supported on any device
  static bool CanDeviceRunGPUParticles() { return false; }  // not supported on any device

  // ---- Translate a profile's levels into those that the game uses
  static ePARTICLE_QUALITY RemapParticleQuality(ePARTICLE_QUALITY quality) { return quality; }
  static eTRAIL_QUALITY RemapTrailQuality(eTRAIL_QUALITY quality) { return quality; }
  static eLENS_FLARE_QUALITY RemapLensFlareQuality(eLENS_FLARE_QUALITY quality) { return quality; }
  static eREFLECTION_QUALITY RemapPlanarReflectionQuality(eREFLECTION_QUALITY quality) { return quality; }
  static ePOSTFX_QUALITY RemapPostFXQuality(ePOSTFX_QUALITY quality) { return quality; }
  static eSHADOW_QUALITY RemapShadowQuality(eSHADOW_QUALITY quality) { return quality; }
  static eSHADOW_COUNT RemapShadowCount(eSHADOW_COUNT count) { return count; }
  static eSHADOW_UPDATE RemapShadowUpdate(eSHADOW_UPDATE update) { return update; }
  static int ComputeHiddenLayerMask(int hiddenLayers) { return hiddenLayers; }
  static int RemapRagdollQuality(eRAGDOLL_QUALITY quality) { return quality == eRAGDOLL_QUALITY::On ? 1 : 0; }
  static ContactShadow::eSHADOW_QUALITY RemapContactShadowQuality(eCONTACT_SHADOW_QUALITY quality);
  static int RemapSkinningQuality(eSKINNING_QUALITY quality);   // bones per vertex
  static int RemapMasterTextureLimit(eTEXTURE_LIMIT limit);     // how many times textures are halved in size
  static bool RemapAnisotropicFiltering(eDEFAULT anisotropic);  // whether to use anisotropic filtering
  // Keeps the effects that the game supports.
  static std::vector<ePOSTFX> RemapPostFX(ePOSTFX_QUALITY quality, std::vector<ePOSTFX> effects);
  template <class Level>
  static std::string EnumArrayToString(const std::vector<Level>& levels) {  // "Bloom, Warp"
    std::string text;
    for (const Level level : levels) text.append(text.empty() ? "" : ", ").append(engine::EnumName(level));
    return text;
  }

  engine::Texture* LoadVignetteTexture();  // cached until UnloadVignetteTexture
  void UnloadVignetteTexture() { vignette_ = nullptr; }

  static bool GetDisableDynamicResolutionScaling() { return disableDynamicResolutionScaling_; }
  static void SetDisableDynamicResolutionScaling(bool disable) { disableDynamicResolutionScaling_ = disable; }

  // ---- For PerformanceManagerTrigger
  void Update(engine::Camera* camera);
  static inline engine::Ref<engine::Camera> CurrentCamera;
  static engine::Camera* GetCurrentCamera() { return CurrentCamera.Get(); }
  static void NotifyCameraDidCut(const engine::Camera* camera);  // call it after an abrupt change of the camera's view
  static inline bool NotifiedCameraDidCut = false;  // whether the current camera's view changed abruptly in this frame

 private:
  void ApplyWhenSceneChanges();

  ::PerformanceInfo info_{engine::Json()};
  std::string currentScene_;
  eENVIRONMENT environment_ = ::PerformanceInfo::EnvironmentForScene(currentScene_);
  engine::Held<engine::Texture> vignette_;
  static inline bool disableDynamicResolutionScaling_ = true;
};

// Belongs on the main camera; updates the frame rate statistics.
class PerformanceManagerTrigger : public engine::Component {
 public:
  engine::Ref<engine::Camera> Camera;  // null: the camera on the same object

  static void describe(auto& type) { Fields<&PerformanceManagerTrigger::Camera>(type); }

 protected:
  void OnEnable() override;
  void OnUpdate() override;
};
