#pragma once

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

// Small things that templates put on their objects.

// A round shadow under somebody who flies: it stays on the ground, and grows as he rises.
struct UnitShadowComponent : engine::Component {
  engine::Ref<engine::SceneObject> TransformReference;  // who flies
  float MaxShadowScale = 1, MaxShadowHeight = 2;        // towards which it grows, and about how high he is then
  float MinShadowHeight = 0.2f;                         // of the shadow over the ground
  float ScaleExponent = 1;                              // how steeply it grows

  float ScaleAt(float height) const;

  static void describe(auto& type) {
    using Self = UnitShadowComponent;
    Fields<&Self::TransformReference, &Self::MaxShadowScale, &Self::MaxShadowHeight, &Self::MinShadowHeight,
           &Self::ScaleExponent>(type);
  }

 protected:
  void OnLateUpdate() override;
};

// A mark that grows and fades as it rises. Its shader has "_Intensity".
struct QuillwaveDecal : engine::Component {
  engine::Ref<engine::SceneObject> DecalGameObject;
  float MinHeight = 0, MaxHeight = 10;
  float BaseScale = 1, ScaleMultiplier = 2;  // at the lower height, and by how much it has grown at the upper one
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

// Has its object drawn at another time than others of the same material.
struct SetRenderQueue : engine::Component {
  int renderQueue = 3000;
  static void describe(auto& type) { type.field("renderQueue", &SetRenderQueue::renderQueue).main(); }

 protected:
  void OnEnable() override;
};

// Has what is drawn below it appear right in front of a widget, or right behind it.
struct RenderQueueModifier : engine::Component {
  enum class RenderType { FRONT, BACK };
  engine::Ref<toolkit::Widget> m_target;
  RenderType m_type = RenderType::FRONT;
  static void describe(auto& type) { Fields<&RenderQueueModifier::m_target, &RenderQueueModifier::m_type>(type); }

 protected:
  void OnUpdate() override;

 private:
  float m_checkTime = 0;
  int m_lastQueue = 0;
};

// What shaders share, for scenes that have no SceneHelper.
struct QuillwaveRenderSettings : engine::Component {
  using Map = engine::Held<engine::Texture>;
  Map StageLightingMap, WaterCausticsMap, WaterNoiseMap, CanopyMap;
  Map CloudCookieMap;                    // of the shade of clouds
  engine::Vector4 CloudCookieParams{0};  // its scale and offset on the ground
  float CookieScrollSpeed = 0, CookieWindMultiplier = 0;
  bool EnableCookie = false;  // there are clouds
  bool EnableVerticalBoost = true;  // what looks up gets more of the sun

  void PushSettingsToDevice() const;

  static void describe(auto& type) {
    using Self = QuillwaveRenderSettings;
    Fields<&Self::StageLightingMap, &Self::WaterCausticsMap, &Self::WaterNoiseMap, &Self::CanopyMap,
           &Self::CloudCookieMap, &Self::CloudCookieParams, &Self::CookieScrollSpeed, &Self::CookieWindMultiplier,
           &Self::EnableCookie, &Self::EnableVerticalBoost>(type);
  }

 protected:
  void OnEnable() override { PushSettingsToDevice(); }
  void OnDisable() override { SwitchShaders(false, false, false, false); }

 private:
  static void SwitchShaders(bool hasStage, bool hasCanopy, bool hasClouds, bool isEven);
};

// Mist in the distance, for such scenes too.
struct FogLoader : engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;
};

// ---- For the town

// What stands around a town in groups, for who wants to look at the rest alone. The town's RegionManager knows it.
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

// On the town's RegionManager: shows its ground in detail, or as fast as it can be drawn.
struct TerrainToggleMaterialManager : engine::Component {
  std::vector<engine::Held<engine::Material>> Materials;
  engine::Ref<engine::MeshRenderer> Mesh;
  engine::Ref<engine::SceneObject> PrettyTerrain, FastTerrain;

  void SetTerrainMode(int index);  // 0 and 1: fast, with that material; 2: in detail
  void SetTerrainByIndex(int index);

  static void describe(auto& type) {
    using Self = TerrainToggleMaterialManager;
    Fields<&Self::Materials, &Self::Mesh, &Self::PrettyTerrain, &Self::FastTerrain>(type);
  }
};

// ---- For the map

// For who works on the materials of woods: collects one of each name from all that is drawn.
struct WorldMapTreePermutations : engine::Component {
  std::vector<engine::Held<engine::Material>> treeMaterials;

  void GatherTrees();

  static void describe(auto& type) {
    type.field("treeMaterials", &WorldMapTreePermutations::treeMaterials);
    type.method("GatherTrees", &WorldMapTreePermutations::GatherTrees);
  }
};

// An older way to light scenes. One that still has it says so.
struct RenderManager : engine::Component {
 protected:
  void OnStart() override;
};
