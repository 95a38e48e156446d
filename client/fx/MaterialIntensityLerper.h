#pragma once

#include "engine/render/Renderer.h"

// Lets what a mesh shines with, "_Intensity", come nearer to a value in each frame.
class MaterialIntensityLerper : public engine::Component {
 public:
  float TargetValue = 2;
  engine::Ref<engine::Renderer> Mesh;

  void SetCurrentValue(float val);  // from there on

  static void describe(auto& type) {
    Fields<&MaterialIntensityLerper::TargetValue, &MaterialIntensityLerper::Mesh>(type);
  }

 protected:
  void OnStart() override { SetCurrentValue(m_currentValue); }

 private:
  void OnUpdate() override;

  float m_currentValue = 2;
};
