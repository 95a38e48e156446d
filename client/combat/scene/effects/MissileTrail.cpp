/*
 * Gives a missile its own copy of a trail template, or switches off the existing trail if effects
 * are disabled.
 */
#include "client/combat/scene/effects/MissileTrail.h"

#include "engine/render/LineRenderer.h"
#include "engine/scene/World.h"

namespace fx {

REGISTER_CLASS(MissileTrail, engine::Component);

void MissileTrail::OnStart() {
  if (m_disabled) {
    if (auto* trail = Owner().GetInChildren<engine::TrailRenderer>()) trail->SetEnabled(false);
  } else if (Trail) {
    m_trail = Trail->Instantiate(&Owner());
    m_trail->SetLocalPosition(engine::Vector3(0));
    m_trail->SetLocalScale(engine::Vector3(1));
  }
}

void MissileTrail::OnDestroy() {
  constexpr float kSeconds = 2;
  if (!m_trail) return;
  // Detached first, because the trail would otherwise be destroyed together with the missile.
  m_trail->SetParent(nullptr);
  engine::Destroy(m_trail, kSeconds);
}

}  // namespace fx
