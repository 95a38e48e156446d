#include "client/ui/kit/ToggleDelegate.h"

#include <algorithm>

#include "engine/render/ParticleSystem.h"

REGISTER_CLASS(ToggleDelegate, engine::Component);

const ToggleDelegate::ToggleTarget* ToggleDelegate::getValidTarget(int TargetIndex) const {
  if (TargetList.empty()) return nullptr;
  const int lastIndex = static_cast<int>(TargetList.size()) - 1;
  return &TargetList[static_cast<std::size_t>(std::clamp(TargetIndex, 0, lastIndex))];
}

void ToggleDelegate::Toggle(int TargetIndex) {
  const ToggleTarget* target = getValidTarget(TargetIndex);
  if (!target) return;
  if (target->Type == ToggleType::Object && target->Object) target->Object->SetActive(!target->Object->IsActive());
  if (target->Type == ToggleType::Component && target->Target) target->Target->SetEnabled(!target->Target->IsEnabled());
  if (target->Type == ToggleType::Particles) {
    if (auto* particles = dynamic_cast<engine::ParticleSystem*>(target->Target.Get())) {
      if (particles->IsPlaying()) {
        particles->Stop();
      } else {
        particles->Play();
      }
    }
  }
}
