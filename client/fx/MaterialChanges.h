#pragma once

#include <string>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Panel.h"
#include "toolkit/sprites/TextureWidget.h"

// What templates let materials do.

// Its object's "_ColorTint" comes out of the dark, each time that it is switched on.
class FadeInScrollingUVColor : public engine::Component {
 public:
  engine::Color m_origColor;

  static void describe(auto& type) { Fields<&FadeInScrollingUVColor::m_origColor>(type); }

 protected:
  void OnEnable() override;

 private:
  engine::Routine FadeInColor();
};

// An object has another material while this is on.
class SwapMaterialOnEnable : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Target;
  engine::Held<engine::Material> MaterialOnEnable, MaterialOnDisable;

  static void describe(auto& type) {
    Fields<&SwapMaterialOnEnable::Target, &SwapMaterialOnEnable::MaterialOnEnable,
           &SwapMaterialOnEnable::MaterialOnDisable>(type);
  }

 protected:
  void OnEnable() override { Swap(MaterialOnEnable); }
  void OnDisable() override { Swap(MaterialOnDisable); }

 private:
  void Swap(const engine::Held<engine::Material>& material) const;
};

// A grey texture grows dark as its panel fades, and stays solid.
class ColorMatchAlpha : public engine::Component {
 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Ref<toolkit::Panel> TargetPanel;
  engine::Ref<toolkit::TextureWidget> texture;
  engine::Color color;  // while nothing has faded
  float prevAlpha = 1;
};

// Tells the materials of effects and planets, on and below its object, where the light comes from.
class ParticleHelper : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> LightDirection;  // its upper side
  bool Animated = false;

  static void describe(auto& type) { Fields<&ParticleHelper::LightDirection, &ParticleHelper::Animated>(type); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  std::vector<engine::Held<engine::Material>> m_lightSupportedMaterials;
};
