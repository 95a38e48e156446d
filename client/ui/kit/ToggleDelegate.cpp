/*
 * Switches scene objects, components, particle effects and a rendering setting to the opposite of
 * their present state. The state is read from the target on each call, so it stays right even if
 * other code has changed it in between.
 */
#include "client/ui/kit/ToggleDelegate.h"

#include <algorithm>

#include "engine/render/ParticleSystem.h"
#include "engine/render/QualitySettings.h"

REGISTER_CLASS(ToggleDelegate, engine::Component);
REGISTER_CLASS(ToggleActive, engine::Component);

const ToggleDelegate::ToggleTarget* ToggleDelegate::getValidTarget(int TargetIndex) const {
  if (TargetList.empty()) return nullptr;
  const int lastIndex = static_cast<int>(TargetList.size()) - 1;
  // In a list of three, index 7 gives the last target and -1 the first; an empty list has already
  // returned null, as clamp needs a valid range.
  return &TargetList[std::clamp(TargetIndex, 0, lastIndex)];
}

void ToggleDelegate::Toggle(int TargetIndex) {
  const ToggleTarget* target = getValidTarget(TargetIndex);
  if (!target) return;
  if (target->Type == ToggleType::Object && target->Object) target->Object->SetActive(!target->Object->IsActive());
  if (target->Type == ToggleType::Component && target->Target) target->Target->SetEnabled(!target->Target->IsEnabled());
  if (target->Type == ToggleType::Particles) {
    // `Target` can hold any component, so one that is not a particle system is ignored; a null
    // reference also fails the cast.
    if (auto* particles = dynamic_cast<engine::ParticleSystem*>(target->Target.Get())) {
      if (particles->IsPlaying()) {
        particles->Stop();
      } else {
        particles->Play();
      }
    }
  }
}

void ToggleActive::OnToggleVisible() {
  const bool isVisible = !Owner().IsActive();
  Owner().SetActive(isVisible);
  // The profiler follows the new visibility of the object instead of being flipped itself, so the
  // two cannot drift apart.
  if (m_srpProfiler) m_srpProfiler->SetEnabled(isVisible);
}

void ToggleActive::OnToggleSRB() {
  bool& sharesCalls = engine::QualitySettings::Instance().sharesCalls;
  sharesCalls = !sharesCalls;
}
