/*
 * Moves the scene into and out of the faction choice by overriding the time of day and blending
 * the alpha of a list of objects. Entering records the alpha of each object's tint and starts the
 * blend towards valueToFadeTo, and exiting starts it back to the recorded alpha. OnUpdate applies
 * the blend, so entering has to come before exiting.
 */
#include "client/startup/faction/FactionSelectTransition.h"

#include "client/world/render/SceneHelper.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

namespace WylApp {

REGISTER_CLASS(FactionSelectTransition, engine::Component);

static const int kTintProperty = engine::Property("_ColorTint").Id();

static engine::Material* EnsureOwnMaterial(const engine::Ref<engine::SceneObject>& object) {
  auto* renderer = object ? object->Get<engine::Renderer>() : nullptr;
  return renderer ? renderer->OwnMaterial() : nullptr;
}

void FactionSelectTransition::EnteringFactionSelect() {
  t = 0;
  factionLightTransition = FactionLightTransition::Entering;
  for (const auto& object : FadeObjects) {
    if (const engine::Material* material = EnsureOwnMaterial(object)) {
      // Keyed by name, so the objects need distinct names: of two with the same name, only the
      // later one's alpha would be kept, and used for both.
      originalAlphaValues[object->Name()] = material->GetColor(kTintProperty).a;
    }
  }
  if (todOverride) SceneHelper::SetTodOverride(todOverride, todOverride, todInLength);
}

void FactionSelectTransition::ExitingFactionSelect() {
  t = 0;
  factionLightTransition = FactionLightTransition::Exiting;
  if (todOverride) SceneHelper::ExitTodOverride(todOutLength);
}

void FactionSelectTransition::OnUpdate() {
  if (factionLightTransition == FactionLightTransition::None || t >= 1) return;
  const bool isEntering = factionLightTransition == FactionLightTransition::Entering;
  for (const auto& object : FadeObjects) {
    engine::Material* material = EnsureOwnMaterial(object);
    if (!material) continue;
    const float originalAlpha = originalAlphaValues[object->Name()];
    engine::Color color = material->GetColor(kTintProperty);
    // With an original alpha of 0.8, a target of 0 and t at 0.25, entering gives 0.6 and exiting
    // 0.2.
    color.a = isEntering ? glm::mix(originalAlpha, valueToFadeTo, t) : glm::mix(valueToFadeTo, originalAlpha, t);
    material->SetColor(kTintProperty, color);
    t += engine::time::FrameTime();
  }
}

}  // namespace WylApp
