/*
 * Animates the scale of one missile over a set time. Fire, deployment and death each start a run
 * through Grow, and OnUpdate advances it until Reset marks it as finished with a zero duration.
 */
#include "client/combat/scene/effects/MissileController.h"

#include "client/combat/scene/entity/Entity.h"
#include "client/rules/data/EntityRows.h"
#include "engine/core/Time.h"

using engine::Vector3;

REGISTER_CLASS(MissileController, engine::Component);

void MissileController::OnStart() {
  // If the missile was fired before OnStart, Fire has already stored its scale.
  if (!m_originalScale) m_originalScale = Owner().LocalScale();
  // The search climbs to the nearest ancestor with an Entity, or to the topmost object, where the
  // owner may stay null.
  engine::SceneObject* root = &Owner();
  while (root->Parent() && !root->Get<Entity>()) root = root->Parent();
  m_owner = root->Get<Entity>();
  if (isGrownOnDeploy && m_owner && m_owner->Config()) {
    Grow(m_owner->Config()->DeployDelay, Vector3(0), *m_originalScale);
  }
}

void MissileController::Grow(float duration, const Vector3& from, const Vector3& to) {
  m_duration = m_timeLeft = duration;
  m_startScale = from;
  m_endScale = to;
}

void MissileController::Fire(float duration) {
  if (isFireOnlyOnce) return Owner().SetLocalScale(Vector3(0));
  if (duration <= 0) return;
  if (!m_originalScale) m_originalScale = Owner().LocalScale();
  Grow(duration, Vector3(0), *m_originalScale);
}

void MissileController::OnUpdate() {
  // A zero duration means that no run is active, so shrinking waits for growth to end.
  if (isShrunkOnDeath && m_duration == 0 && m_owner && m_owner->Config() && m_owner->Dead()) {
    Grow(m_owner->Config()->DeathDuration, Owner().LocalScale(), Vector3(0));
    isShrunkOnDeath = false;
  }
  if (m_timeLeft <= 0 || m_duration <= 0) return;
  m_timeLeft -= engine::time::FrameTime();
  // With a duration of 2 and 0.5 left, the fraction is 0.75.
  Owner().SetLocalScale(engine::Lerp(m_startScale, m_endScale, (m_duration - m_timeLeft) / m_duration));
  if (m_timeLeft <= 0) Reset();
}
