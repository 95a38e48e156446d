#pragma once

#include "engine/render/Texture.h"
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
  float checkTime_ = 0;
  int lastQueue_ = 0;
};

// What shaders share, for scenes that have no SceneHelper.
struct QuillwaveRenderSettings : engine::Component {
  using Map = engine::Held<engine::Texture>;
  Map StageLightingMap, WaterCausticsMap, WaterNoiseMap, CanopyMap;
  Map CloudCookieMap;                    // null: there are no clouds
  engine::Vector4 CloudCookieParams{0};  // its scale and offset on the ground
  float CookieScrollSpeed = 0, CookieWindMultiplier = 0;

  static void describe(auto& type) {
    using Self = QuillwaveRenderSettings;
    Fields<&Self::StageLightingMap, &Self::WaterCausticsMap, &Self::WaterNoiseMap, &Self::CanopyMap,
           &Self::CloudCookieMap, &Self::CloudCookieParams, &Self::CookieScrollSpeed, &Self::CookieWindMultiplier>(
        type);
  }

 protected:
  void OnEnable() override;
};

// Mist in the distance, for such scenes too.
struct FogLoader : engine::Component {
 protected:
  void OnStart() override;
  void OnDestroy() override;
};
