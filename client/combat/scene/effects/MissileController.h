#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

class Entity;

// The missile in a launch tube. It vanishes when fired, and then grows back.
class MissileController : public engine::Component {
 public:
  int index = -1;
  bool isGrownOnDeploy = false;  // the missile grows while the unit is deployed
  bool isShrunkOnDeath = false;
  bool isFireOnlyOnce = false;  // the tube stays empty

  void Fire(float duration);  // `duration`: seconds until the tube is loaded again
  void Reset() { m_duration = m_timeLeft = 0; }

  static void describe(auto& type) {
    Fields<&MissileController::index, &MissileController::isGrownOnDeploy, &MissileController::isShrunkOnDeath,
           &MissileController::isFireOnlyOnce>(type);
  }

 protected:
  void OnStart() override;

 private:
  void OnUpdate() override;
  void Grow(float duration, const engine::Vector3& from, const engine::Vector3& to);

  engine::Ref<Entity> m_owner;
  std::optional<engine::Vector3> m_originalScale;  // the scale when the missile started or was first fired
  engine::Vector3 m_startScale{0}, m_endScale{0};
  float m_duration = 0, m_timeLeft = 0;
};
