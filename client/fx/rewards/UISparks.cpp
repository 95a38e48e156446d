/*
 * Provides what spark effects share: loading their prefab, flashing and turning through tweens,
 * varying their size, and removing them after a while. StartTweens and StopTweens both work on the
 * combined list of fades and rotations, so the two kinds run and stop together.
 */
#include "client/fx/rewards/UISparks.h"

#include <stdexcept>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "engine/core/Random.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(UISparks, engine::Component);

using toolkit::Tween;

std::vector<Tween*> UISparks::Tweens() const {
  std::vector<Tween*> tweens;
  for (const auto& tween : TweenAlphas) tweens.push_back(tween.Get());
  for (const auto& tween : TweenRotations) tweens.push_back(tween.Get());
  return tweens;
}

// Also puts the tweens back to their start: Sample(0) applies the start value at once, as they are
// disabled and would not do so by themselves.
void UISparks::StopTweens() {
  for (Tween* tween : Tweens()) {
    tween->style = Tween::Style::Once;
    tween->SetFactor(0);
    tween->SetEnabled(false);
    tween->Sample(0);
  }
}

// An override applies to all fades. Otherwise each fade picks its own flash curve, so fades of one
// effect can differ; rotations keep the curve they have.
void UISparks::StartTweens(float duration, const engine::Curve* curveOverride) {
  const auto pickFlashCurve = [this]() -> const engine::Curve& {
    if (RandomFlashCurves.empty()) return MainCurve;
    return RandomFlashCurves[engine::random::Range(0, static_cast<int>(RandomFlashCurves.size()))];
  };
  for (const auto& fade : TweenAlphas) fade->curve = curveOverride ? *curveOverride : pickFlashCurve();
  for (Tween* tween : Tweens()) {
    tween->style = Tween::Style::Once;
    tween->duration = duration;
    tween->PlayForward();
    tween->ResetToBeginning();
  }
}

float UISparks::GetRandomScale() const { return Scale + engine::random::Range(ScaleVarianceMin, ScaleVarianceMax); }

// Returns the loaded prefab itself, not a copy of it, and throws instead of returning null.
engine::SceneObject& UISparks::LoadEffect(std::string_view path) {
  if (engine::SceneObject* prefab = BundleManager::Load(path)) return *prefab;
  throw std::runtime_error("unable to load " + std::string(path));
}

void UISparks::DrawOnTopAndDestroyLater(engine::SceneObject& effect, float seconds) {
  constexpr int kTopRenderQueue = 3998;
  std::vector<engine::Renderer*> renderers;
  effect.GetAllInChildren(renderers, engine::Inactive::Included);
  // Leaves one queue number per renderer below the top: 5 renderers get 3993 to 3997, in the order
  // in which they were found.
  int queue = kTopRenderQueue - static_cast<int>(renderers.size());
  for (engine::Renderer* renderer : renderers) renderer->OwnMaterial()->SetRenderQueue(queue++);
  // Holds a Ref rather than a plain pointer, because the effect may be destroyed before the time
  // is up.
  const auto destroyEffect = [effectRef = engine::Ref<engine::SceneObject>(&effect)] { Hux::Util::Destroy(effectRef); };
  Hux::Coroutines::SetTimeout(destroyEffect, static_cast<int>(seconds * 1000));
}
