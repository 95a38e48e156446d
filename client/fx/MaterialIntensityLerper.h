#pragma once

#include "engine/render/Renderer.h"

// Moves "_Intensity" of a mesh's material towards a value, a little each frame.
class MaterialIntensityLerper : public engine::Component {
 public:
  float TargetValue = 2;
  engine::Ref<engine::Renderer> Mesh;

  void SetCurrentValue(float val);  // continues from this value

  static void describe(auto& type) {
    Fields<&MaterialIntensityLerper::TargetValue, &MaterialIntensityLerper::Mesh>(type);
  }

 protected:
  void OnStart() override { SetCurrentValue(m_currentValue); }

 private:
  void OnUpdate() override;

  float m_currentValue = 2;
};
