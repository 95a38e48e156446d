/*
 * Turns both eyes by a random angle that stays the same until a random timer runs out, and puts a
 * fisherman's animator back to idle on each tick of the time manager. The tick handler is bound to
 * the object, so it is attached on creation and has to be detached on destruction.
 */
#include "client/region/life/SmallMotions.h"

#include "client/session/NoxTimeManager.h"
#include "engine/core/Random.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"

REGISTER_CLASS(EyeTwitcher, engine::Component);
REGISTER_CLASS(FishermanAnimationController, engine::Component);

static float RandomInRange(const engine::Vector2& range) { return engine::random::Range(range.x, range.y); }

void EyeTwitcher::OnStart() { m_timeout = RandomInRange(Timeout); }

void EyeTwitcher::OnLateUpdate() {
  if (!LeftEye || !RightEye) return;
  m_timeout -= engine::time::FrameTime();
  if (m_timeout <= 0) {
    const float pitch = RandomInRange(VerticalRange);
    m_angle = engine::FromEuler({pitch, RandomInRange(HorizontalRange), 0});
    m_timeout = RandomInRange(Timeout);
  }
  // Applied in every frame on top of the current rotation, so between two glances the unchanged
  // angle gives a steady gaze.
  for (const auto& eye : {LeftEye, RightEye}) eye->SetLocalRotation(eye->LocalRotation() * m_angle);
}

void FishermanAnimationController::OnCreate() {
  animator = Owner().GetInChildren<engine::Animator>(engine::Inactive::Included);
  NoxTimeManager::Instance().OnHuxTick += {this, &FishermanAnimationController::OncePerSecond};
}

void FishermanAnimationController::OnDestroy() {
  NoxTimeManager::Instance().OnHuxTick -= {this, &FishermanAnimationController::OncePerSecond};
}

void FishermanAnimationController::SetState(int newState) {
  if (engine::SetIfChanged(state, newState) && animator) {
    animator->SetFloat("State", static_cast<float>(newState));
  }
}
