#pragma once

#include <cstdint>
#include <optional>

#include "client/session/settings/SettingsUtils.h"
#include "client/world/render/EnvironmentInfo.h"
#include "client/world/render/TimeOfDaySettings.h"
#include "engine/render/Camera.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/Property.h"

// The lighting of a scene. Each frame, it turns the sun according to the time of day, and sets the values that all
// shaders share: sun, rim light, fog and shadows of clouds. Each scene with its own lighting has one. It also renders
// the ground decals, and holds the target frame rate.
class SceneHelper : public engine::Component {
 public:
  using Texture = engine::Texture;

  static SceneHelper* Instance();  // the latest scene's instance; may be null

  // ---- Frame rate
  static inline int FPS = 30;
  static void SetFPS(int fps) { FPS = fps; }
  static void ApplyFPS(bool checkPrefs);  // `checkPrefs`: first reads FPS from the settings

  // Keeps the lighting off while a scene loads: until Enable(), each new instance deactivates its object.
  static void Disable() { sDisabled = true; }
  static void Enable();
  void Reinit() { DoLocalInitialize(); }
  void ReloadLighting();

  // Where UpdateShaders writes: the global values of all shaders, or a block of the caller's.
  using IShaderPropertyContext = engine::PropertyBlock;
  void UpdateShaders(IShaderPropertyContext& propertyContext);  // only the first call in a frame has an effect

  static engine::DirectionalLight* FindKingLight();  // the scene's sun, or null
  static engine::Camera* FindKingCamera();           // the main game camera, or null
  static engine::DirectionalLight::Shadows ShadowsFor(eSHADOW_QUALITY quality);

  // ---- The time of day
  engine::Held<TimeOfDaySettings> DaySettingsUTC, NightSettingsUTC;
  bool todEditorIsDay = true;  // without a clock: true uses the day settings, false the night settings
  engine::Held<TimeOfDaySettings> timeOfDayOverride;  // without a clock: replaces the day and night settings
  // Replaces the scene's day and night settings, with a fade of `crossFadeDuration` seconds. Ignored until an earlier
  // override has faded out.
  static void SetTodOverride(const engine::Ref<TimeOfDaySettings>& day, const engine::Ref<TimeOfDaySettings>& night,
                             float crossFadeDuration);
  static void ExitTodOverride(float crossFadeDuration);  // fades back to the scene's settings
  void CleanupTodOverride() { override_.reset(); }       // ends the override without a fade
  // Returns a mix of `start` (`lerp` 0) and `end` (`lerp` 1); std::nullopt if either is missing.
  static std::optional<TimeOfDayValues> GetTodOverrideSettings(const engine::Held<TimeOfDaySettings>& start,
                                                               const engine::Held<TimeOfDaySettings>& end, float lerp);
  static bool IsTimeOfDayUsesUTC();                             // whether a VerdanceClock exists
  std::optional<TimeOfDayValues> GetTodSettingsUTC();           // by the clock; empty if there are no settings
  std::optional<TimeOfDayValues> GetTodSettingsEditor() const;  // without a clock

  // ---- Shader values
  engine::Ref<engine::DirectionalLight> KingLight;  // null: uses the light of the object "KingDirectionalLight"
  engine::Held<Texture> reflection;                 // reflections of the sky in water
  engine::Held<Texture> worldCustomCubemap;         // ambient light of the sky, by direction
  float VoxelShadingDarkestValue = 0, RimWrapLightGlobalIntensity = 1;
  engine::Held<Texture> environmentGradientTex;  // tints the ambient light by position
  engine::Vector2 scaleEnvironmentGradientTex{0};
  engine::Held<Texture> stageLightingTexture;  // tints all light, starting at `stageLightingOrigin`
  float stageLightingSize = 120;
  engine::Vector2 stageLightingOrigin{0};
  engine::Held<Texture> cookieTexture;  // moving shadows of clouds
  float cookieScale = 0.01f, cookieScrollSpeed = 0, cookieWindMultiplier = 0;
  engine::Vector2 cookieOffset{0};
  engine::Held<Texture> canopyTexture;         // shadows of leaves
  engine::Held<Texture> topperOverlayTexture;  // paint on surfaces that face up
  float topperOverlayScale = 0.01f;
  engine::Held<Texture> waterCausticTexture, waterNoiseTexture;
  engine::Vector4 WorldBounds{0, 0, 100, 100};              // of the ground: minimum x and z, maximum x and z
  engine::Vector3 UnfogSceneExtents{20.3f, 64.78f, 20.1f};  // FORCED_FOG materials are fogged as seen from here

  // ---- Ground decals: objects on the layer "DynamicDecals", seen from above
  static bool GetEnableDynamicDecals() { return enableDynamicDecals_; }
  static void SetEnableDynamicDecals(bool bArg);  // always off on weak devices
  engine::Ref<engine::Camera> playerCamera;       // decals are rendered where this camera looks
  bool overrideWithKingCamera = true;             // replaces `playerCamera` with the main game camera
  int RenderTargetResolution = 256;

  static void describe(auto& type) {
    using Helper = SceneHelper;
    Fields<&Helper::DaySettingsUTC, &Helper::NightSettingsUTC, &Helper::todEditorIsDay, &Helper::timeOfDayOverride,
           &Helper::KingLight, &Helper::reflection, &Helper::worldCustomCubemap, &Helper::VoxelShadingDarkestValue,
           &Helper::RimWrapLightGlobalIntensity, &Helper::environmentGradientTex, &Helper::scaleEnvironmentGradientTex,
           &Helper::stageLightingTexture, &Helper::stageLightingSize, &Helper::stageLightingOrigin,
           &Helper::cookieTexture, &Helper::cookieScale, &Helper::cookieOffset, &Helper::cookieScrollSpeed,
           &Helper::cookieWindMultiplier, &Helper::canopyTexture, &Helper::topperOverlayTexture,
           &Helper::topperOverlayScale, &Helper::waterCausticTexture, &Helper::waterNoiseTexture, &Helper::WorldBounds,
           &Helper::UnfogSceneExtents, &Helper::playerCamera, &Helper::overrideWithKingCamera,
           &Helper::RenderTargetResolution>(type);
  }

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void OnSettingsChanged(const SettingsUtils::SettingsChanged&) { ApplyFPS(true); }
  void DoLocalInitialize();
  engine::DirectionalLight* FindSun() const { return KingLight ? KingLight.Get() : FindKingLight(); }
  void SetSceneValues(IShaderPropertyContext& values) const;
  void SetShaderKeywords(bool on) const;
  void SetTimeOfDay(const TimeOfDayValues& tod, IShaderPropertyContext& values) const;
  void UpdateSun(const TimeOfDayValues& tod);
  float FogPushOut() const;

  void FollowPlayerCamera();
  void CreateCamera();
  void UpdateDecalCamera();
  void DestroyDynamicDecalSystem();

  static inline bool sDisabled = false;
  static inline bool enableDynamicDecals_ = false;

  engine::Ref<engine::DirectionalLight> kingDirLight_;
  float timeSinceInit_ = 0;
  std::int64_t lastUpdateFrame_ = -1;

  struct TodOverride {
    engine::Held<TimeOfDaySettings> day, night;
    float fadeStart = 0;  // game time at which it began to fade in or out
    float crossFadeDuration = 0;
    bool isFadingOut = false;
    float Strength() const;  // from 0 to 1
  };
  std::optional<TodOverride> override_;

  engine::Ref<engine::Camera> decalCamera_;
  engine::Vector3 previousPosition_{0};
  engine::Quaternion previousRotation_{0, 0, 0, 0};
};
