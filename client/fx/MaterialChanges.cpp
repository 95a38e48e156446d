/*
 * Small components that change materials or colors while the game runs: a tint that fades up from
 * black, a material swap, a widget darkened along with its panel, and a light direction passed to
 * shaders. They work independently of each other and skip their work when what they act on is
 * missing.
 */
#include "client/fx/MaterialChanges.h"

#include "client/core/runtime/Util.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(FadeInScrollingUVColor, engine::Component);
REGISTER_CLASS(SwapMaterialOnEnable, engine::Component);
REGISTER_CLASS(ColorMatchAlpha, engine::Component);
REGISTER_CLASS(ParticleHelper, engine::Component);

static const int kUVColorTint = engine::Property("_ColorTint").Id();

void FadeInScrollingUVColor::OnEnable() {
  const auto* renderer = Owner().Get<engine::Renderer>();
  const engine::Material* material = renderer ? renderer->SharedMaterial() : nullptr;
  if (!material || !material->Has(kUVColorTint)) {
    return engine::log::Error(
        "FadeInScrollingUVColor Component exists on a gameobject that has no material with a _ColorTint property");
  }
  // Enabling the object again during the fade restarts it from black and leaves one routine
  // running, not two.
  StopRoutine("FadeInColor");
  StartRoutine(FadeInColor(), "FadeInColor");
}

engine::Routine FadeInScrollingUVColor::FadeInColor() {
  constexpr float kSeconds = 4;
  constexpr engine::Color kBlack{0, 0, 0, 1};
  for (float elapsed = 0; elapsed < kSeconds;) {
    elapsed += engine::time::FrameTime();
    // Looked up again on each frame, since the renderer may be gone after the wait.
    auto* renderer = Owner().Get<engine::Renderer>();
    engine::Material* material = renderer ? renderer->OwnMaterial() : nullptr;
    if (!material) co_return;
    material->SetColor(kUVColorTint, engine::Lerp(kBlack, m_origColor, elapsed / kSeconds));
    co_await engine::NextFrame();
  }
}

void SwapMaterialOnEnable::Swap(const engine::Held<engine::Material>& material) const {
  auto* renderer = Target ? Target->Get<engine::MeshRenderer>() : nullptr;
  if (renderer) renderer->SetSharedMaterial(material);
}

void ColorMatchAlpha::OnStart() {
  texture = Owner().Get<toolkit::TextureWidget>();
  TargetPanel = Owner().GetInParents<toolkit::Panel>();
  if (texture) color = texture->GetColor();
}

void ColorMatchAlpha::OnUpdate() {
  if (!texture || !TargetPanel || TargetPanel->alpha == prevAlpha) return;
  prevAlpha = TargetPanel->alpha;
  // Uses the red channel for all three, so the color read at the start is treated as gray: red 0.8
  // at panel alpha 0.5 gives 0.4. The texture's own alpha stays.
  const float gray = prevAlpha * color.r;
  texture->SetColor({gray, gray, gray, color.a});
}

void ParticleHelper::OnStart() {
  for (engine::Material* material : Hux::Util::GatherMaterials(&Owner())) {
    const engine::Shader* shader = material ? material->GetShader() : nullptr;
    // Materials are picked by shader name once, at the start; ones added later do not get the
    // light vector.
    if (shader && (engine::ContainsText(shader->Name(), "FX") || engine::ContainsText(shader->Name(), "Planet"))) {
      m_lightSupportedMaterials.emplace_back(material);
    }
  }
}

void ParticleHelper::OnUpdate() {
  static const int kHuxLightVector = engine::Property("_HuxLightVector").Id();
  if (!LightDirection || !Animated) return;
  // The fourth component is 0, as for a direction and not a point.
  const engine::Vector4 up(LightDirection->Up(), 0);
  for (const auto& material : m_lightSupportedMaterials) {
    if (material) material->SetVector(kHuxLightVector, up);
  }
}
