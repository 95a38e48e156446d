/*
 * Keeps a list of the started helpers, the last of which counts as the current one, and writes the
 * lighting of a scene into the shader values. An update first creates, moves or removes the decal
 * camera, because the values written next include that camera's picture. UpdateShaders then
 * advances the shader time, writes the scene's own values, picks the settings for the time of day,
 * and applies them to the sun before it passes them to the shaders. The global values stay until
 * the last started helper is destroyed.
 */
#include "client/world/render/SceneHelper.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

#include "client/ui/view/Dispatcher.h"
#include "client/world/render/PerformanceManager.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Time.h"
#include "engine/render/Blit.h"
#include "engine/render/Globals.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/SceneSettings.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using engine::DirectionalLight;
using engine::Property;
using engine::Texture;
using engine::Vector3;
using engine::Vector4;
using ReactiveViewLayer::Dispatcher;

REGISTER_CLASS(SceneHelper, engine::Component);

// Holds plain pointers: OnStart adds an object and OnDestroy removes it, so no entry outlives its
// object.
static std::vector<SceneHelper*>& TheSceneHelpers() {  // in the order in which they started
  static engine::NeverDestroyed<std::vector<SceneHelper*>> helpers;
  return *helpers;
}

// When the latest helper is destroyed, the one that started before it becomes current again.
SceneHelper* SceneHelper::Instance() { return TheSceneHelpers().empty() ? nullptr : TheSceneHelpers().back(); }

// ---- Life cycle

void SceneHelper::OnEnable() {
  // A helper that started while lighting was disabled skipped its set-up in OnStart, so it is set
  // up here once Enable() activates its object.
  if (!sDisabled) DoLocalInitialize();
}

void SceneHelper::OnStart() {
  // This happens even while lighting is disabled, because Enable() finds the helper to activate
  // through this list.
  TheSceneHelpers().push_back(this);
  Dispatcher::RegisterHandler(this, &SceneHelper::OnSettingsChanged);
  if (sDisabled) {
    Owner().SetActive(false);
  } else {
    DoLocalInitialize();
  }
}

void SceneHelper::OnUpdate() {
  if (enableDynamicDecals_) {
    FollowPlayerCamera();
  } else {
    // Runs in each update while decals are off, and returns at once if there is no camera. A
    // change of the static flag thus reaches a helper at its next update.
    DestroyDynamicDecalSystem();
  }
  UpdateShaders(engine::render::Globals());
  // Keywords are shared by all shaders. If an older helper set them too, it would switch off
  // features for which the current scene has textures.
  if (this == Instance()) SetShaderKeywords(true);
}

// The decal camera sits on an object of its own, so it would go on rendering if it weren't
// destroyed here.
void SceneHelper::OnDisable() { DestroyDynamicDecalSystem(); }

void SceneHelper::OnDestroy() {
  // Nothing is erased if OnStart never ran. In that case no handler was registered either, and the
  // global values belong to others.
  const bool hasStarted = std::erase(TheSceneHelpers(), this) > 0;
  if (!hasStarted) return;
  Dispatcher::UnregisterHandler(this, &SceneHelper::OnSettingsChanged);
  // The remaining helpers still need the global values and keywords.
  if (!TheSceneHelpers().empty()) return;
  engine::render::Globals().Clear();  // the engine sets its own values again in every frame
  engine::SceneSettings::Instance().reflection = nullptr;
  SetShaderKeywords(false);
}

void SceneHelper::Enable() {
  // The flag must change before the object is activated, because OnEnable reads it. Only the
  // current helper is activated; older ones keep their state.
  sDisabled = false;
  if (SceneHelper* helper = Instance()) helper->Owner().SetActive(true);
}

void SceneHelper::ApplyFPS(bool checkPrefs) {
  if (checkPrefs) FPS = SettingsUtils::Is60FPSEnabled() ? 60 : 30;
  engine::time::SetTargetFrameRate(FPS);
  // The count is a whole number of screen refreshes per frame, based on 60 a second: 60 FPS gives
  // 1, 30 gives 2, and more than 60 gives 0. FPS is a divisor here, so it must not be 0.
  engine::time::SetVerticalSyncCount(60 / FPS);
}

void SceneHelper::DoLocalInitialize() {
  // The sun must be known before ReloadLighting, which turns and colors it by way of
  // UpdateShaders.
  kingDirLight_ = FindSun();
  ReloadLighting();
  // Without a main game camera, the camera that was assigned to the scene stays in use.
  if (overrideWithKingCamera && FindKingCamera()) playerCamera = FindKingCamera();
  const EnvironmentInfo& quality = PerformanceManager::Instance().EnvironmentInfo();
  if (kingDirLight_) kingDirLight_->shadows = ShadowsFor(quality.shadowQuality);
  if (engine::Camera* kingCamera = FindKingCamera()) {
    const std::uint32_t objects = engine::layers::Mask({"LODObjects"});
    const bool isLow = quality.dynamicPropsQuality == eDYNAMICPROPS_QUALITY::Low;
    // Changes just the bit of this layer. If that bit were 4, a mask of 7 would become 3 at low
    // quality, and a mask of 3 would become 7 otherwise.
    kingCamera->cullingMask = isLow ? kingCamera->cullingMask & ~objects : kingCamera->cullingMask | objects;
  }
}

// Restarts the shader time at 0. If this helper has already updated the shaders in this frame, the
// new values appear with the next frame's update.
void SceneHelper::ReloadLighting() {
  timeSinceInit_ = 0;
  UpdateDecalCamera();
  UpdateShaders(engine::render::Globals());
}

template <class T>
static T* FindKing(std::string_view name) {
  // The object is searched for by name in each call, so the result fits the scenes that are loaded
  // now.
  const auto* object = engine::World::Instance().Find(name);
  return object ? object->Get<T>() : nullptr;
}

DirectionalLight* SceneHelper::FindKingLight() { return FindKing<DirectionalLight>("KingDirectionalLight"); }
engine::Camera* SceneHelper::FindKingCamera() { return FindKing<engine::Camera>("KingCamera"); }

// Any quality other than High and Med turns shadows off.
DirectionalLight::Shadows SceneHelper::ShadowsFor(eSHADOW_QUALITY quality) {
  using Shadows = DirectionalLight::Shadows;
  return quality == eSHADOW_QUALITY::High  ? Shadows::Soft
         : quality == eSHADOW_QUALITY::Med ? Shadows::Hard
                                           : Shadows::None;
}

// ---- Shader values

void SceneHelper::UpdateShaders(IShaderPropertyContext& propertyContext) {
  constexpr float kMaxTime = 5000;  // seconds; limited to keep the float exact
  // The frame number is kept per helper, not per target: after a call that wrote to the globals, a
  // call with a separate block in the same frame leaves that block untouched. It also keeps the
  // time from advancing twice in a frame.
  if (lastUpdateFrame_ == engine::time::FrameNumber()) return;
  lastUpdateFrame_ = engine::time::FrameNumber();
  if (!engine::QualitySettings::Instance().CachesStaticObjects()) {  // shadows of clouds can't move on cached objects
    // The remainder lets the time wrap around: 4999.99 plus a frame of 0.02 seconds gives 0.01.
    timeSinceInit_ = std::fmod(timeSinceInit_ + engine::time::FrameTime(), kMaxTime);
  }
  SetSceneValues(propertyContext);
  // If there are no settings, the sun and the values for the time of day stay as they were.
  if (const auto tod = IsTimeOfDayUsesUTC() ? GetTodSettingsUTC() : GetTodSettingsEditor()) {
    // The sun comes first, because SetTimeOfDay reads the light's color and intensity back from
    // it.
    UpdateSun(*tod);
    SetTimeOfDay(*tod, propertyContext);
  }
}

// Enables the shader features for the textures that the scene has, or disables all of them if `on` is false.
void SceneHelper::SetShaderKeywords(bool on) const {
  // The table holds pointers to members, so one static copy serves all helpers, and each reads its
  // own textures through it. A texture that is not set turns its keyword off.
  static const std::array keywordTextures{
      std::pair(Property("STAGE_LIGHTING"), &SceneHelper::stageLightingTexture),
      std::pair(Property("CANOPY"), &SceneHelper::canopyTexture),
      std::pair(Property("WORLD_OVERLAY"), &SceneHelper::topperOverlayTexture),
      std::pair(Property("LIGHT_PROBE"), &SceneHelper::worldCustomCubemap),
      std::pair(Property("ENVIRONMENT_GRADIENT"), &SceneHelper::environmentGradientTex),
  };
  for (const auto& [keyword, texture] : keywordTextures) {
    engine::render::GlobalKeywords().Set(keyword, on && this->*texture);
  }
}

// The static ids are looked up in the first call and reused afterwards, so that a frame doesn't
// search for names.
void SceneHelper::SetSceneValues(IShaderPropertyContext& values) const {
  static const int time = Property("_VFXTime").Id();
  static const int decals = Property("_DynamicDecalTexture").Id();
  static const int stage = Property("_StageLightingTex").Id();
  static const int stageOrigin = Property("_StageLightingOrigin").Id();
  static const int stageSize = Property("_StageLightingSize").Id();
  static const int rimWrap = Property("_RimWrapParams").Id();
  static const int cookie = Property("_CookieTex").Id();
  static const int cookieScaleAndOffset = Property("_CookieTex_ST").Id();
  static const int cookieScroll = Property("_CookieScroll").Id();
  static const int cookieWind = Property("_CookieWindMultiplier").Id();
  static const int canopy = Property("_CanopyTex").Id();
  static const int overlay = Property("_WorldOverlayTex").Id();
  static const int overlayScale = Property("_WorldOverlayScale").Id();
  static const int caustics = Property("_WaterCausticsTex").Id();
  static const int noise = Property("_WaterNoiseTex").Id();
  // Used for the cookie, canopy and overlay. The other textures of the scene are passed on as they
  // are, even if they are not set.
  const auto orWhite = [](const engine::Held<Texture>& texture) { return texture ? texture : Texture::White(); };
  values.SetFloat(time, timeSinceInit_);
  // Black is also the background of the decal camera, so having no camera looks the same as having
  // no decals in view.
  values.SetTexture(decals, decalCamera_ ? engine::Ref<Texture>(decalCamera_->target) : Texture::Black());
  values.SetTexture(stage, stageLightingTexture);
  values.SetVector(stageOrigin, Vector4(stageLightingOrigin, 0, 0));
  values.SetFloat(stageSize, stageLightingSize);
  values.SetVector(rimWrap, {VoxelShadingDarkestValue, RimWrapLightGlobalIntensity, 1, 1});
  values.SetTexture(cookie, orWhite(cookieTexture));
  // The first two numbers scale the texture and the last two shift it, as usual for names that end
  // in _ST.
  values.SetVector(cookieScaleAndOffset, {cookieScale, cookieScale, cookieOffset.x, cookieOffset.y});
  values.SetFloat(cookieScroll, cookieScrollSpeed);
  values.SetFloat(cookieWind, cookieWindMultiplier);
  values.SetTexture(canopy, orWhite(canopyTexture));
  values.SetTexture(overlay, orWhite(topperOverlayTexture));
  values.SetFloat(overlayScale, topperOverlayScale);
  values.SetTexture(caustics, waterCausticTexture);
  values.SetTexture(noise, waterNoiseTexture);
}

void SceneHelper::UpdateSun(const TimeOfDayValues& tod) {
  if (!kingDirLight_) kingDirLight_ = FindSun();  // the sun of the previous scene is gone
  // Without a sun, the shadow distance and the reflections below also keep their previous values.
  if (!kingDirLight_) return;
  kingDirLight_->Owner().SetLocalRotation(engine::FromEuler(tod.sunDirection));
  kingDirLight_->color = tod.sunColor;
  kingDirLight_->intensity = tod.sunIntensity;
  kingDirLight_->shadowStrength = tod.shadowStrength;
  engine::QualitySettings::Instance().shadowDistance = tod.shadowDistance;
  engine::SceneSettings::Instance().reflectionIntensity = tod.reflectionIntensity;
  // A reflection that belongs to the time of day takes precedence over the scene's own.
  engine::SceneSettings::Instance().reflection = tod.reflectionOverride ? tod.reflectionOverride : reflection;
}

void SceneHelper::SetTimeOfDay(const TimeOfDayValues& tod, IShaderPropertyContext& values) const {
  using Values = TimeOfDayValues;
  static const std::array colors{
      std::pair(Property("_ReflectionColor").Id(), &Values::reflectionColor),
      std::pair(Property("_ReflectionTint").Id(), &Values::reflectionTint),
      std::pair(Property("_RimColor").Id(), &Values::rimColor),
      std::pair(Property("_FogColor").Id(), &Values::fogColor),
  };
  // Each entry pairs a shader value with the field that supplies it, and the loops below copy
  // them.
  static const std::array numbers{
      std::pair(Property("_ReflectionColorLerp").Id(), &Values::reflectionColorLerp),
      std::pair(Property("_VerticalLightBoostMultiplier").Id(), &Values::verticalLightBoostMultiplier),
      std::pair(Property("_RimLerpHeight").Id(), &Values::rimLerpHeight),
      std::pair(Property("_RimNormalLift").Id(), &Values::rimNormalLift),
      std::pair(Property("_RimFresnelMin").Id(), &Values::rimFresnelMin),
      std::pair(Property("_RimFresnelMax").Id(), &Values::rimFresnelMax),
      std::pair(Property("_RimFresnelExp").Id(), &Values::rimFresnelExponent),
      std::pair(Property("_FogHeightStart").Id(), &Values::fogHeightStart),
      std::pair(Property("_FogHeightEnd").Id(), &Values::fogHeightEnd),
      std::pair(Property("_FogHeightExponent").Id(), &Values::fogHeightExponent),
      std::pair(Property("_FogDepthExponent").Id(), &Values::fogDepthExponent),
      std::pair(Property("_EmissiveIntensity").Id(), &Values::emissiveIntensity),
  };
  static const int mainLight = Property("_CustomMainLight").Id();
  static const int unfog = Property("_ForcedFogCameraPos").Id();
  static const int probe = Property("_EnvCUBELightProbe").Id();
  static const int gradient = Property("_EnvironmentGradientTex").Id();
  static const int gradientScaleAndOffset = Property("_EnvironmentGradientTex_ST").Id();
  static const int rimUp = Property("_RimUpDir").Id();
  static const int fogNear = Property("_FogDepthNear").Id();
  static const int fogFar = Property("_FogDepthFar").Id();
  if (kingDirLight_) {
    const engine::Color& color = kingDirLight_->color;
    // The intensity scales all four parts: a color of (1, 0.5, 0, 1) at intensity 2 gives (2, 1,
    // 0, 2). Without a sun, the previous value stays.
    values.SetVector(mainLight, Vector4(color.r, color.g, color.b, color.a) * kingDirLight_->intensity);
  }
  for (const auto& [id, color] : colors) values.SetColor(id, tod.*color);
  for (const auto& [id, number] : numbers) values.SetFloat(id, tod.*number);
  values.SetVector(unfog, Vector4(UnfogSceneExtents, 1));
  values.SetTexture(probe, worldCustomCubemap);
  values.SetTexture(gradient, environmentGradientTex);
  values.SetVector(gradientScaleAndOffset, Vector4(scaleEnvironmentGradientTex, 1, 1));
  // The direction must not be zero, since a vector without length can't be normalized.
  values.SetVector(rimUp, Vector4(glm::normalize(tod.rimUpDir), 0));
  // Near and far move by the same distance, so the fog keeps its depth. With a fraction of 0.5 and
  // a maximum of 50, fog from 100 to 200 moves to 125 to 225.
  const float fogOffset = FogPushOut() * tod.fogPushMaxRange;
  values.SetFloat(fogNear, tod.fogDepthNear + fogOffset);
  values.SetFloat(fogFar, tod.fogDepthFar + fogOffset);
}

// Returns how far the fog is pushed away, as a fraction of the maximum. It is pushed further the lower the camera is,
// and the farther from the ground's edges at maximum x and z. Negative above a height of 120.
float SceneHelper::FogPushOut() const {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return 0;
  const Vector3 position = camera->Owner().Position();
  const float edgeDistance = std::min(WorldBounds.z - position.x, WorldBounds.w - position.z);
  // Subtracting 0.25 leaves no push within about 29 units of the edges, and dividing by 0.75 below
  // stretches the rest to a range from 0 to 1. At a distance of 50, this is 1 - 0.607 - 0.25 =
  // 0.143, and 0.191 after the division. Beyond the edge the distance is negative, and the factor
  // stays 0.
  const float edgeFactor = std::max(0.0f, 1 - std::exp(-0.01f * edgeDistance) - 0.25f);
  // At a height of 20 this is 0.994, at 120 it is 0.
  const float heightFactor = 1 - std::exp(-0.051f * (120 - position.y));
  return edgeFactor / 0.75f * heightFactor;
}

// ---- Ground decals

void SceneHelper::SetEnableDynamicDecals(bool bArg) {
  const auto& keywords = engine::render::GlobalKeywords();
  // The keywords are read just in this call, so decals follow a later change of them only when
  // this is called again.
  enableDynamicDecals_ = bArg && !keywords.Has("TIER_2_OPTIMIZATIONS") && !keywords.Has("TIER_3_OPTIMIZATIONS");
}

void SceneHelper::FollowPlayerCamera() {
  // Comes before the check for a player camera, so the texture exists even while there is nothing
  // to follow.
  if (!decalCamera_) CreateCamera();
  if (!playerCamera) return;
  const engine::SceneObject& player = playerCamera->Owner();
  // Compares with the position at the last completed update, not with the last frame. Slow
  // movement therefore adds up until it is large enough to count.
  if (engine::Near(player.Position(), previousPosition_) && engine::Near(player.Rotation(), previousRotation_)) return;
  UpdateDecalCamera();
}

void SceneHelper::CreateCamera() {
  using engine::RenderTexture;
  auto* camera = engine::SceneObject::Create("DynamicDecalCamera")->Add<engine::Camera>();
  camera->isOrthographic = true;
  // Seen from a height of 50, this range covers heights from 49 down to -50.
  camera->nearClip = 1;
  camera->farClip = 100;
  camera->target = engine::MakeAsset<RenderTexture>(RenderTargetResolution, RenderTargetResolution, 0,
                                                    RenderTexture::Format::ARGB2101010);
  camera->target->SetName("DynamicDecalRT");
  // A new render texture has no defined content, and the camera may be disabled before it has
  // rendered once.
  engine::render::Blit(Texture::Black(), camera->target.Get());
  camera->order = -5;  // before the cameras that show the decals
  camera->clear = engine::Camera::Clear::Color;
  camera->background = {0, 0, 0, 1};
  camera->cullingMask = engine::layers::Mask({"DynamicDecals"});
  decalCamera_ = camera;
  // The member must be set before this call, which does nothing without a decal camera.
  UpdateDecalCamera();
}

// Points the decal camera straight down at the ground that the player sees.
void SceneHelper::UpdateDecalCamera() {
  static const int coords = Property("_DynamicDecalCoords").Id();
  if (!decalCamera_) return;
  const engine::Camera* kingCamera = FindKingCamera();
  const bool isSeen = kingCamera && kingCamera->IsActiveAndEnabled();
  // There is no point in rendering decals while the main game camera doesn't show them.
  decalCamera_->SetEnabled(isSeen);
  if (!isSeen || !playerCamera) return;

  const engine::Vector2 minCorner(WorldBounds.x, WorldBounds.y), maxCorner(WorldBounds.z, WorldBounds.w);
  // The box starts inside out, so that the first corner sets both of its ends.
  engine::Vector2 from = maxCorner, to = minCorner;
  for (const engine::Vector2 corner : {engine::Vector2(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
    const engine::Ray ray = playerCamera->ViewportToRay(corner);
    const Vector3 hit = ray.At(engine::Plane().Intersect(ray).distance);
    // Keeps the box on the ground. If the view spans x from -10 to 30 and the ground begins at 0,
    // the box spans 0 to 30, and no pixels are spent on the part outside.
    const engine::Vector2 point = glm::clamp(engine::Vector2(hit.x, hit.z), minCorner, maxCorner);
    from = glm::min(from, point);
    to = glm::max(to, point);
  }
  const engine::Vector2 center = (from + to) * 0.5f, size = to - from;
  // If the whole view lies beyond an edge, all corners are clamped onto it and the box is empty.
  // Going on would divide by zero below; instead, the previous area stays.
  if (size.x <= 0 || size.y <= 0) return;
  decalCamera_->Owner().SetPosition({center.x, 50, center.y});
  decalCamera_->Owner().SetRotation(engine::AngleAxis(90, {1, 0, 0}));
  // An orthographic size is half of the visible height.
  decalCamera_->orthographicSize = size.y / 2;
  // Gives the used part of the square texture the same shape as the area, so that decals aren't
  // distorted. An area of 40 by 20 uses the full width and half the height.
  decalCamera_->viewport = {0, 0, std::min(size.x / size.y, 1.0f), std::min(size.y / size.x, 1.0f)};
  // Tells the shaders which area the texture shows: its minimum corner, then its size. This goes
  // to the global values even if UpdateShaders was given another block.
  engine::render::Globals().SetVector(coords, Vector4(from, size));
  // Reached only if the camera was really placed, so after an early return FollowPlayerCamera can
  // try again in the next frame.
  previousPosition_ = playerCamera->Owner().Position();
  previousRotation_ = playerCamera->Owner().Rotation();
}

void SceneHelper::DestroyDynamicDecalSystem() {
  if (!decalCamera_) return;
  engine::Destroy(&decalCamera_->Owner());
  // From now on SetSceneValues passes a black texture, and further calls of this method do
  // nothing.
  decalCamera_ = nullptr;
}
