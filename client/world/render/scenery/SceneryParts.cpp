/*
 * Keeps shadows and decals in step with moving objects, sets draw order, and pushes fog, textures
 * and keywords to the shaders; the rest switches scenery of the town and gathers materials for the
 * map. Hooks of the engine drive the shadows, decals, draw order and fog. The fog and the render
 * settings write to global shader values, so the last writer wins and a value stays until
 * something overwrites it.
 */
#include "client/world/render/scenery/SceneryParts.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "client/region/RegionManager.h"
#include "client/world/render/SceneHelper.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/render/Globals.h"

using engine::Texture;
using engine::Vector3;
using engine::render::Globals;

REGISTER_CLASS(UnitShadowComponent, engine::Component);
REGISTER_CLASS(QuillwaveDecal, engine::Component);
REGISTER_CLASS(SetRenderQueue, engine::Component);
REGISTER_CLASS(RenderQueueModifier, engine::Component);
REGISTER_CLASS(QuillwaveRenderSettings, engine::Component);
REGISTER_CLASS(FogLoader, engine::Component);
REGISTER_CLASS(FogLoaderCombat, engine::Component);
REGISTER_CLASS(NewEnvArtHelper, engine::Component);
REGISTER_CLASS(TerrainToggleMaterialManager, engine::Component);
REGISTER_CLASS(WorldMapTreePermutations, engine::Component);
REGISTER_CLASS(RenderManager, engine::Component);

// ---- Shadows and decals

float UnitShadowComponent::ScaleAt(float height) const {
  // At a height of MinShadowHeight + MaxShadowHeight, `heightScale` equals MaxShadowScale. The
  // exponent below is then 0 and the result is half of MaxShadowScale, whatever ScaleExponent is.
  // With the defaults, height 0 gives 1 / (2^1 + 1) = 1/3, and height 2.2 gives 1 / (2^0 + 1) =
  // 1/2. Greater heights approach MaxShadowScale without reaching it.
  const float heightScale = MaxShadowScale * height / (MinShadowHeight + MaxShadowHeight);
  return MaxShadowScale / (std::pow(ScaleExponent + 1, MaxShadowScale - heightScale) + 1);
}

void UnitShadowComponent::OnLateUpdate() {
  if (!TransformReference) return;
  const Vector3 position = TransformReference->Position();
  // Only x and z follow the object. Its world y goes into the size instead, so heights count from
  // y = 0.
  Owner().SetPosition({position.x, MinShadowHeight, position.z});
  Owner().SetLocalScale(ScaleAt(position.y) * TransformReference->LossyScale());
}

void QuillwaveDecal::OnStart() {
  const bool hasRenderer = DecalGameObject && DecalGameObject->Get<engine::Renderer>();
  if (hasRenderer) return;
  engine::log::Warning("QuillwaveDecal used without a {} {}", DecalGameObject ? "Renderer" : "DecalGameObject",
                       ObjectName());
  // OnUpdate uses the renderer without testing it, so a decal that has none is switched off here.
  SetEnabled(false);
}

void QuillwaveDecal::OnUpdate() {
  if (!DecalGameObject) return;
  // With the default fields, a decal at y = 2.5 has the fraction 0.25, which gives an intensity of
  // 0.75 and a scale of 1.25. Clamping keeps the values at their limits below MinHeight and above
  // MaxHeight. The two heights must differ, or this divides by zero.
  const float heightFraction = engine::Clamp01((DecalGameObject->Position().y - MinHeight) / (MaxHeight - MinHeight));
  DecalGameObject->Get<engine::Renderer>()->OwnMaterial()->SetFloat("_Intensity", (1 - heightFraction) * BaseIntensity);
  const Vector3 scale(std::lerp(BaseScale, BaseScale * ScaleMultiplier, heightFraction));
  if (DecalGameObject->LocalScale() != scale) DecalGameObject->SetLocalScale(scale);
}

// ---- Render order

void SetRenderQueue::OnEnable() {
  auto* renderer = Owner().Get<engine::Renderer>();
  if (renderer && renderer->SharedMaterial()) renderer->OwnMaterial()->SetRenderQueue(renderQueue);
}

void RenderQueueModifier::OnStart() {
  std::vector<engine::Renderer*> renderers;
  Owner().GetAllInChildren(renderers);
  m_renderers.assign(renderers.begin(), renderers.end());
}

void RenderQueueModifier::OnUpdate() {
  constexpr float kCheckIntervalSeconds = 0.5f;
  if (engine::time::Game() <= m_checkTime) return;
  m_checkTime = engine::time::Game() + kCheckIntervalSeconds;
  // A missing target counts as -1, which ends the update below. A target at 3000 gives 3001 for
  // FRONT and 2999 for BACK.
  const int batch = m_target ? m_target->RenderQueue() : -1;
  const int queue = m_type == RenderType::FRONT ? batch + 1 : batch - 1;
  // The test of `batch` comes first, so that a queue computed without a target is never stored as
  // the last one.
  if (batch < 0 || !engine::SetIfChanged(m_lastQueue, queue)) return;
  for (const auto& renderer : m_renderers) {
    if (renderer && renderer->SharedMaterial()) renderer->OwnMaterial()->SetRenderQueue(queue);
  }
}

// ---- Global shader values

void QuillwaveRenderSettings::PushSettingsToDevice() const {
  for (const auto& [name, map] : {std::pair("_StageLightingTex", StageLightingMap),
                                  {"_WaterCausticsTex", WaterCausticsMap},
                                  {"_WaterNoiseTex", WaterNoiseMap},
                                  {"_CanopyTex", CanopyMap}}) {
    // White stands in for a missing map, so that a texture from earlier settings doesn't stay in
    // use.
    Globals().SetTexture(name, map ? map : Texture::White());
  }
  // Without the cookie, its old values stay in place and just the keyword below is switched off.
  if (EnableCookie) {
    Globals().SetTexture("_CookieTex", CloudCookieMap ? CloudCookieMap : Texture::White());
    Globals().SetVector("_CookieTex_ST", CloudCookieParams);
    Globals().SetFloat("_CookieScroll", CookieScrollSpeed);
    Globals().SetFloat("_CookieWindMultiplier", CookieWindMultiplier);
  }
  // The last keyword stands for the boost being off, hence the negation. When OnDisable clears the
  // four keywords, the boost is therefore on again.
  SetShaderKeywords(StageLightingMap != nullptr, CanopyMap != nullptr, EnableCookie, !EnableVerticalBoost);
}

void QuillwaveRenderSettings::SetShaderKeywords(bool hasStage, bool hasCanopy, bool hasClouds,
                                                bool isVerticalBoostOff) {
  for (const auto& [keyword, isOn] : {std::pair("STAGE_LIGHTING", hasStage),
                                      {"CANOPY", hasCanopy},
                                      {"COOKIE_ON", hasClouds},
                                      {"VERTICAL_BOOST_OFF", isVerticalBoostOff}}) {
    engine::render::GlobalKeywords().Set(keyword, isOn);
  }
}

static void SwitchFogOn(float start, float end) {
  Globals().SetColor("_FogColor", {0.7f, 1.6f, 2, 1});
  for (const auto& [name, value] : {std::pair("_FogDepthNear", start),
                                    {"_FogDepthFar", end},
                                    {"_FogDepthExponent", 1.0f},
                                    {"_FogHeightStart", -1000.0f},
                                    {"_FogHeightEnd", -2000.0f},
                                    {"_FogHeightExponent", 1.0f}}) {
    Globals().SetFloat(name, value);
  }
}

// Clears just the color; the distances keep their last values until SwitchFogOn sets them again.
static void SwitchFogOff() { Globals().SetColor("_FogColor", {0, 0, 0, 0}); }

void FogLoader::OnStart() { SwitchFogOn(75, 250); }
void FogLoader::OnDestroy() { SwitchFogOff(); }

void FogLoaderCombat::OnStart() { SwitchFogOn(300, 800); }

// If another scene has a SceneHelper, leaves the fog to it: without fog until the next frame, that scene would flicker.
void FogLoaderCombat::OnDestroy() {
  if (!SceneHelper::Instance()) SwitchFogOff();
}

// ---- For the town

void NewEnvArtHelper::OnCreate() {
  // Without a RegionManager at this moment nothing is registered, and this class doesn't try again
  // later.
  if (RegionManager* region = RegionManager::Instance()) region->InitBlobLight(*this);
}

void NewEnvArtHelper::SetActive(bool active) {
  for (const auto& group : GeoContainers) {
    if (group) group->SetActive(active);
  }
}

void TerrainToggleMaterialManager::SetTerrainMode(int index) {
  // An unknown mode returns before anything is switched, so ground and material stay as they were.
  if (index < 0 || index > 2) return;
  if (PrettyTerrain) PrettyTerrain->SetActive(index == 2);
  if (FastTerrain) FastTerrain->SetActive(index != 2);
  // Modes 0 and 1 select the material of the same index. Mode 2 gives 2 % 2 = 0, so the mesh has
  // material 0 while the detailed ground is shown.
  SetTerrainByIndex(index % 2);
}

void TerrainToggleMaterialManager::SetTerrainByIndex(int index) {
  if (!Mesh) return;
  // Materials needs an entry for the index: at() throws std::out_of_range if there is none.
  Mesh->SetSharedMaterial(Materials.at(index));
  Mesh->OwnMaterials();
}

// ---- For the map

void WorldMapTreePermutations::GatherTrees() {
  const auto renderers = engine::Renderer::All();
  engine::log::Info("Found Renderables: {}", renderers.size());
  for (const engine::Renderer* renderer : renderers) {
    for (const auto& material : renderer->SharedMaterials()) {
      // Compares names instead of pointers, so copies of a material count once. It reads
      // `material` without a test, which works because the next line tests for null before calling
      // it.
      const auto hasName = [&](const auto& known) { return known && known->Name() == material->Name(); };
      if (material && std::ranges::none_of(treeMaterials, hasName)) treeMaterials.push_back(material);
    }
  }
}

void RenderManager::OnStart() { engine::log::Error("Found a RenderManager in the wild"); }
