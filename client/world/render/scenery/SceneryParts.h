#pragma once

#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// Small components for the objects of templates.

// A round shadow below a flying object. It stays on the ground, and grows as the object rises.
struct UnitShadowComponent : engine::Component {
  engine::Ref<engine::SceneObject> TransformReference;  // the flying object
  // Limit of the shadow's size, and roughly the object's height at which the shadow has half that size.
  float MaxShadowScale = 1, MaxShadowHeight = 2;
  float MinShadowHeight = 0.2f;  // height of the shadow above the ground
  float ScaleExponent = 1;       // how steeply it grows

  float ScaleAt(float height) const;

  static void describe(auto& type) {
    using Self = UnitShadowComponent;
    Fields<&Self::TransformReference, &Self::MaxShadowScale, &Self::MaxShadowHeight, &Self::MinShadowHeight,
           &Self::ScaleExponent>(type);
  }

 protected:
  void OnLateUpdate() override;
};

// A decal that grows and fades as it rises. Its shader must have "_Intensity".
struct QuillwaveDecal : engine::Component {
  engine::Ref<engine::SceneObject> DecalGameObject;
  float MinHeight = 0, MaxHeight = 10;
  float BaseScale = 1;        // scale at `MinHeight`
  float ScaleMultiplier = 2;  // factor on the scale at `MaxHeight`
  float BaseIntensity = 1;

  static void describe(auto& type) {
    using Self = QuillwaveDecal;
    Fields<&Self::DecalGameObject, &Self::MinHeight, &Self::MaxHeight, &Self::BaseScale, &Self::ScaleMultiplier,
           &Self::BaseIntensity>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;
};

// Draws its object in a different order than others with the same material.
struct SetRenderQueue : engine::Component {
  int renderQueue = 3000;
  static void describe(auto& type) { type.field("renderQueue", &SetRenderQueue::renderQueue).main(); }

 protected:
  void OnEnable() override;
};

// Draws everything below its object directly in front of a widget, or directly behind it. Things that are added after
// the start keep their own order.
struct RenderQueueModifier : engine::Component {
  enum class RenderType { FRONT, BACK };
  engine::Ref<toolkit::Widget> m_target;
  RenderType m_type = RenderType::FRONT;
  static void describe(auto& type) { Fields<&RenderQueueModifier::m_target, &RenderQueueModifier::m_type>(type); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  std::vector<engine::Ref<engine::Renderer>> m_renderers;
  float m_checkTime = 0;
  int m_lastQueue = 0;
};

// Global shader values for scenes without a SceneHelper.
struct QuillwaveRenderSettings : engine::Component {
  using Map = engine::Held<engine::Texture>;
  Map StageLightingMap, WaterCausticsMap, WaterNoiseMap, CanopyMap;
  Map CloudCookieMap;                    // shadows of clouds
  engine::Vector4 CloudCookieParams{0};  // scale and offset of the shadows on the ground
  float CookieScrollSpeed = 0, CookieWindMultiplier = 0;
  bool EnableCookie = false;        // whether there are shadows of clouds
  bool EnableVerticalBoost = true;  // surfaces that face up get more sunlight

  void PushSettingsToDevice() const;

  static void describe(auto& type) {
    using Self = QuillwaveRenderSettings;
    Fields<&Self::StageLightingMap, &Self::WaterCausticsMap, &Self::WaterNoiseMap, &Self::CanopyMap,
           &Self::CloudCookieMap, &Self::CloudCookieParams, &Self::CookieScrollSpeed, &Self::CookieWindMultiplier,
           &Self::EnableCookie, &Self::EnableVerticalBoost>(type);
  }

 protected:
  void OnEnable() override { PushSettingsToDevice(); }
  void OnDisable() override {
    SetShaderKeywords(/*hasStage=*/false, /*hasCanopy=*/false, /*hasClouds=*/false, /*isVerticalBoostOff=*/false);
  }

 private:
  static void SetShaderKeywords(bool hasStage, bool hasCanopy, bool hasClouds, bool isVerticalBoostOff);
};

// Distance fog for scenes without a SceneHelper.
struct FogLoader : engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;
};

// Distance fog for battles without a SceneHelper. It begins farther away than FogLoader's fog.
struct FogLoaderCombat : engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;
};

// ---- For the town

// Groups of scenery around a town, which developers can hide to look at the rest. Registers itself with the town's
// RegionManager.
struct NewEnvArtHelper : engine::Component {
  engine::Ref<engine::SceneObject> BlobLightObject;
  std::vector<engine::Ref<engine::SceneObject>> GeoContainers;

  void HideAllGeoContainers() { SetActive(false); }
  void ShowAllGeoContainers() { SetActive(true); }

  static void describe(auto& type) { Fields<&NewEnvArtHelper::BlobLightObject, &NewEnvArtHelper::GeoContainers>(type); }

 protected:
  void OnCreate() override;

 private:
  void SetActive(bool active);
};

// Belongs on the town's RegionManager: switches between detailed ground and ground that is fast to draw.
struct TerrainToggleMaterialManager : engine::Component {
  std::vector<engine::Held<engine::Material>> Materials;
  engine::Ref<engine::MeshRenderer> Mesh;
  engine::Ref<engine::SceneObject> PrettyTerrain, FastTerrain;

  void SetTerrainMode(int index);  // 0 and 1: fast ground, with the material of that index; 2: detailed ground
  void SetTerrainByIndex(int index);

  static void describe(auto& type) {
    using Self = TerrainToggleMaterialManager;
    Fields<&Self::Materials, &Self::Mesh, &Self::PrettyTerrain, &Self::FastTerrain>(type);
  }
};

// ---- For the map

// For developers who work on the materials of woods: collects one material of each name from everything that is drawn.
struct WorldMapTreePermutations : engine::Component {
  std::vector<engine::Held<engine::Material>> treeMaterials;

  void GatherTrees();

  static void describe(auto& type) {
    type.field("treeMaterials", &WorldMapTreePermutations::treeMaterials);
    type.method("GatherTrees", &WorldMapTreePermutations::GatherTrees);
  }
};

// An obsolete way to light scenes. Logs an error if a scene still uses it.
struct RenderManager : engine::Component {
 protected:
  void OnStart() override;
};
