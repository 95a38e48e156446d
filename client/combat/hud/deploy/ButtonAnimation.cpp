/*
 * Moves, scales or turns a button's object over time. The owner passes elapsed seconds to update,
 * which forwards them to the subclass's Advance and returns true once the animation has finished.
 * An animation can also be cut short through disposeIfTargeting. NUEDeploy stands apart: it is a
 * component that drives itself from the frame time and repeats without end.
 */
#include "client/combat/hud/deploy/ButtonAnimation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/fx/AudioManager.h"
#include "client/fx/CurveManager.h"
#include "engine/core/Time.h"
#include "toolkit/core/Widget.h"

using WylGameplay::AudioManager;

namespace WylCombatSim::buttonAnim {

// Jumps to the end state, so the target is not left halfway. True tells the caller that this
// animation is done.
bool ButtonAnimation::disposeIfTargeting(const SceneObject& target) {
  if (!isTargeting(target)) return false;
  JumpToEnd();
  return true;
}

// A target that no longer exists counts as finished, so Advance can use m_target without a check.
bool ButtonAnimation::update(float seconds) { return !m_target || Advance(seconds); }

// ---- Moving into a slot

MoveToDeploy::MoveToDeploy(SceneObject& target, const Vector3& source, float edge, bool cancelling)
    : ButtonAnimation(target),
      m_source(source),
      m_destination(target.LocalPosition()),
      m_edge(edge),
      m_cancelling(cancelling) {
  // The target's position at construction is the destination, so it must already be in its slot by
  // then.
  AudioManager::Play("ui_loadout_anim_start");
}

bool MoveToDeploy::Advance(float seconds) {
  m_timeout -= seconds;
  if (m_timeout < 0) {
    m_timeout = 0;
    AudioManager::Play(m_cancelling ? "ui_loadout_anim_cancel" : "ui_loadout_anim_end");
  }
  const float progress = glm::smoothstep(0.f, 1.f, 1 - m_timeout / kSeconds);
  const float arc = std::sin(progress * std::numbers::pi_v<float>) * kArc;
  Vector3 position = glm::mix(m_source, m_destination, progress);
  // The sine is 0 at both ends and 1 halfway, so the arc bends the path without shifting its ends.
  // An edge of 0 bends it along y; otherwise the sign of m_edge picks the side along x.
  if (m_edge == 0) {
    position.y += arc;
  } else {
    position.x += arc * m_edge;
  }
  m_target->SetLocalPosition(position);
  m_target->SetLocalScale(Vector3(1));
  return m_timeout == 0;
}

void MoveToDeploy::JumpToEnd() {
  m_target->SetLocalPosition(m_destination);
  m_target->SetLocalScale(Vector3(1));
}

// ---- Effects in the slot

bool Selected::Advance(float seconds) {
  m_timeout = std::max(0.f, m_timeout - seconds);
  // The last step uses exactly 1, whatever value the curve ends on.
  const float scale = m_timeout == 0 ? 1 : CurveManager::Instance().BounceSelect.At(1 - m_timeout / TIMEOUT);
  m_target->SetLocalScale(Vector3(scale));
  return m_timeout == 0;
}

bool Waggle::Advance(float seconds) {
  constexpr float kDegrees = 10, kHalfSwings = 6;
  m_timeout = std::max(0.f, m_timeout - seconds);
  if (m_timeout == 0) {
    JumpToEnd();
    return true;
  }
  // Six half swings make three full ones. After a twelfth of the time the sine reaches 1, which is
  // the full 10 degrees.
  const float turn = std::sin((1 - m_timeout / kSeconds) * std::numbers::pi_v<float> * kHalfSwings);
  m_target->SetLocalRotation(engine::AngleAxis(kDegrees * turn, {0, 0, 1}));
  return false;
}

// ---- Tutorial

void NUEDeploy::OnStart() {
  m_source = Owner().Position();
  if (auto* widget = Owner().Get<toolkit::Widget>()) widget->SetAlpha(0.7f);
}

void NUEDeploy::OnUpdate() {
  m_time += engine::time::FrameTime();
  // Keeps the part beyond one second, so 1.02 becomes 0.02 and the loop does not drift.
  if (m_time > 1) m_time -= 1;
  Owner().SetPosition(glm::mix(m_source, Destination, glm::smoothstep(0.f, 1.f, m_time)));
}

}  // namespace WylCombatSim::buttonAnim
