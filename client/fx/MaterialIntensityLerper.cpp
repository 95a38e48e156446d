/*
 * Eases a shader value towards its target by closing a tenth of the remaining gap each frame: from
 * 2 towards 3 it goes 2.1, 2.19, 2.271, in ever smaller steps.
 */
#include "client/fx/MaterialIntensityLerper.h"

REGISTER_CLASS(MaterialIntensityLerper, engine::Component);

void MaterialIntensityLerper::SetCurrentValue(float val) {
  static const int kIntensity = engine::Property("_Intensity").Id();
  m_currentValue = val;
  engine::Material* material = Mesh ? Mesh->OwnMaterial() : nullptr;
  if (material) material->SetFloat(kIntensity, val);
}

void MaterialIntensityLerper::OnUpdate() {
  constexpr float kFractionPerFrame = 0.1f;
  if (m_currentValue != TargetValue) SetCurrentValue(engine::Lerp(m_currentValue, TargetValue, kFractionPerFrame));
}
