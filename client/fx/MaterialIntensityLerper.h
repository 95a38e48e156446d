#pragma once

#include "engine/render/Renderer.h"

// Moves "_Intensity" of a mesh's material towards TargetValue, a little each frame.
class MaterialIntensityLerper : public engine::Component {
 public:
  float TargetValue = 2;
  engine::Ref<engine::Renderer> Mesh;

  void SetCurrentValue(float val);  // jumps to this value, and continues from there

  static void describe(auto& type) {
    Fields<&MaterialIntensityLerper::TargetValue, &MaterialIntensityLerper::Mesh>(type);
  }

 protected:
  void OnStart() override { SetCurrentValue(m_currentValue); }

 private:
  void OnUpdate() override;

  float m_currentValue = 2;
};
