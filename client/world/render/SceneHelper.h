#pragma once

#include <optional>

#include "client/session/settings/SettingsUtils.h"
#include "client/world/render/EnvironmentInfo.h"
#include "client/world/render/TimeOfDaySettings.h"
#include "engine/render/Camera.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/Property.h"

// The light of a scene. Each frame it turns the sun as the time of day wants it, and gives all shaders their common
// values: sun, rim light, fog, the shadows of clouds. Each scene with a light of its own has one; it also draws the
// marks that lie on the ground, and knows how many frames a second the game wants.
class SceneHelper : public engine::Component {
 public:
  using Texture = engine::Texture;

  static SceneHelper* Instance();  // of the scene that came last; null without one

  // ---- Frames a second
  static inline int FPS = 30;
  static void SetFPS(int fps) { FPS = fps; }
  static void ApplyFPS(bool checkPrefs);  // with `checkPrefs` as the player has chosen

  // While a scene loads its light stays off: between these two calls each new one switches its object off.
  static void Disable() { sDisabled = true; }
  static void Enable();
  void Reinit() { DoLocalInitialize(); }
  void ReloadLighting();

  // Where the values go: to all shaders at once, or into a block that somebody keeps for later.
  using IShaderPropertyContext = engine::PropertyBlock;
  void UpdateShaders(IShaderPropertyContext& propertyContext);  // once a frame, whoever asks first

  // The sun of the scene, and the main game camera. Null without one.
  static engine::DirectionalLight* FindKingLight();
  static engine::Camera* FindKingCamera();
  static engine::DirectionalLight::Shadows ShadowsFor(eSHADOW_QUALITY quality);

  // ---- The time of day
  engine::Held<TimeOfDaySettings> DaySettingsUTC, NightSettingsUTC;
  engine::Held<TimeOfDaySettings> DuskSettingsUTC;    // halfway between them, at dawn too; may be left out
  bool todEditorIsDay = true;                         // which of them holds while no clock runs
  engine::Held<TimeOfDaySettings> timeOfDayOverride;  // or else this one
  // Another day and night in place of the scene's, faded in and out within so many seconds. One at a time: while one is
  // on its way out, others are turned down.
  static void SetTodOverride(const engine::Ref<TimeOfDaySettings>& day, const engine::Ref<TimeOfDaySettings>& night,
                             float crossFadeDuration);
  static void ExitTodOverride(float crossFadeDuration);
  std::optional<TimeOfDayValues> GetTodSettingsUTC();           // by the clock; nothing without a record
  std::optional<TimeOfDayValues> GetTodSettingsEditor() const;  // without it

  // ---- What shaders see
  engine::Ref<engine::DirectionalLight> KingLight;  // null: that of the object "KingDirectionalLight"
  engine::Held<Texture> reflection, worldCustomCubemap;  // of the sky: what water mirrors, and light by where it comes from
  float VoxelShadingDarkestValue = 0, RimWrapLightGlobalIntensity = 1;
  engine::Held<Texture> environmentGradientTex;  // colors the light from all around, by place
  engine::Vector2 scaleEnvironmentGradientTex{0};
  engine::Held<Texture> stageLightingTexture;  // colors all light, from that corner on
  float stageLightingSize = 120;
  engine::Vector2 stageLightingOrigin{0};
  engine::Held<Texture> cookieTexture;  // the shadows of clouds; they move
  float cookieScale = 0.01f, cookieScrollSpeed = 0, cookieWindMultiplier = 0;
  engine::Vector2 cookieOffset{0};
  engine::Held<Texture> canopyTexture, topperOverlayTexture;  // the shade of leaves, and paint on all that looks up
  float topperOverlayScale = 0.01f;
  engine::Held<Texture> waterCausticTexture, waterNoiseTexture;
  engine::Vector4 WorldBounds{0, 0, 100, 100};  // of the ground: from x and z to x and z
  engine::Vector3 UnfogSceneExtents{20.3f, 64.78f, 20.1f};  // from where materials with the word FORCED_FOG see fog

  // ---- Marks on the ground: what stands on the layer "DynamicDecals", seen from above
  static bool GetEnableDynamicDecals() { return enableDynamicDecals_; }
  static void SetEnableDynamicDecals(bool bArg);  // weak devices do without
  engine::Ref<engine::Camera> playerCamera;       // they are drawn where this one looks
  bool overrideWithKingCamera = true;             // which is the main game camera then
  int RenderTargetResolution = 256;

  static void describe(auto& type) {
    using Helper = SceneHelper;
    Fields<
        &Helper::DaySettingsUTC, &Helper::NightSettingsUTC, &Helper::DuskSettingsUTC, &Helper::todEditorIsDay,
        &Helper::timeOfDayOverride,
        &Helper::KingLight, &Helper::reflection, &Helper::worldCustomCubemap, &Helper::VoxelShadingDarkestValue,
        &Helper::RimWrapLightGlobalIntensity, &Helper::environmentGradientTex, &Helper::scaleEnvironmentGradientTex,
        &Helper::stageLightingTexture, &Helper::stageLightingSize, &Helper::stageLightingOrigin, &Helper::cookieTexture,
        &Helper::cookieScale, &Helper::cookieOffset, &Helper::cookieScrollSpeed, &Helper::cookieWindMultiplier,
        &Helper::canopyTexture, &Helper::topperOverlayTexture, &Helper::topperOverlayScale,
        &Helper::waterCausticTexture, &Helper::waterNoiseTexture, &Helper::WorldBounds, &Helper::UnfogSceneExtents,
        &Helper::playerCamera, &Helper::overrideWithKingCamera, &Helper::RenderTargetResolution>(type);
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
  void SwitchShaders(bool on) const;
  void SetTimeOfDay(const TimeOfDayValues& tod, IShaderPropertyContext& values) const;
  void TurnSun(const TimeOfDayValues& tod);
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
    float changed = 0;  // when it was entered or left, in game time
    float crossFadeDuration = 0;
    bool isLeft = false;
    float Strength() const;  // from 0 to 1
  };
  std::optional<TodOverride> override_;

  engine::Ref<engine::Camera> decalCamera_;
  engine::Vector3 previousPosition_{0};
  engine::Quaternion previousRotation_{0, 0, 0, 0};
};
