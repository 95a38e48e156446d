#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "toolkit/core/Panel.h"
#include "toolkit/sprites/TextureWidget.h"

// Components that change materials.

// Fades "_ColorTint" in from black each time the object is enabled.
class FadeInScrollingUVColor : public engine::Component {
 public:
  engine::Color m_origColor;

  static void describe(auto& type) { Fields<&FadeInScrollingUVColor::m_origColor>(type); }

 protected:
  void OnEnable() override;

 private:
  engine::Routine FadeInColor();
};

// Gives the target another material while this component is enabled.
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

// Darkens a gray texture as its panel fades out, instead of making it transparent.
class ColorMatchAlpha : public engine::Component {
 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  engine::Ref<toolkit::Panel> TargetPanel;
  engine::Ref<toolkit::TextureWidget> texture;
  engine::Color color;  // the texture's color before any fading
  float prevAlpha = 1;
};

// Passes the direction of the light to the materials of effects and planets on and below its object.
class ParticleHelper : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> LightDirection;  // the light comes from its up direction
  bool Animated = false;                            // if false, the component does nothing

  static void describe(auto& type) { Fields<&ParticleHelper::LightDirection, &ParticleHelper::Animated>(type); }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  std::vector<engine::Held<engine::Material>> m_lightSupportedMaterials;
};
