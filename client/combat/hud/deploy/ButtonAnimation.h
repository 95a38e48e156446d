#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

// How the cards of a deploy bar move. The bar runs them, each until it is finished.
namespace WylCombatSim::buttonAnim {

using engine::SceneObject;
using engine::Vector3;

class ButtonAnimation {
 public:
  explicit ButtonAnimation(SceneObject& target) : m_target(&target) {}
  virtual ~ButtonAnimation() = default;

  bool isTargeting(const SceneObject& target) const { return m_target == &target; }
  bool disposeIfTargeting(const SceneObject& target);  // whether it was; the card then rests
  bool update(float seconds);                          // whether it is finished

 protected:
  virtual bool Advance(float seconds) = 0;
  virtual void Rest() {}

  engine::Ref<SceneObject> m_target;
};

// From `source`, a local position, to where the card is, in an arc.
class MoveToDeploy : public ButtonAnimation {
 public:
  static constexpr float kSeconds = 0.3f, kArc = 100;

  // The arc goes up, or aside by `edge`. `cancelling`: the card has not been played.
  MoveToDeploy(SceneObject& target, const Vector3& source, float edge, bool cancelling);

 protected:
  bool Advance(float seconds) override;
  void Rest() override;

 private:
  const Vector3 m_source, m_destination;
  const float m_edge;
  const bool m_cancelling;
  float m_timeout = kSeconds;
};

// It is pressed.
class Selected : public ButtonAnimation {
 public:
  static constexpr float TIMEOUT = 0.25f;

  using ButtonAnimation::ButtonAnimation;

 protected:
  bool Advance(float seconds) override;

 private:
  float m_timeout = TIMEOUT;
};

// All cards can be paid.
class Waggle : public ButtonAnimation {
 public:
  static constexpr float kSeconds = 0.5f;

  explicit Waggle(SceneObject& target) : ButtonAnimation(target), m_rotation(target.LocalRotation()) {}

 protected:
  bool Advance(float seconds) override;
  void Rest() override { m_target->SetLocalRotation(m_rotation); }

 private:
  const engine::Quaternion m_rotation;
  float m_timeout = kSeconds;
};

// On the ghost of a card, which shows new players where to drag it, over and over.
class NUEDeploy : public engine::Component {
 public:
  Vector3 Destination{0};  // in the space of the user interface

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  Vector3 m_source{0};
  float m_time = 0;
};

}  // namespace WylCombatSim::buttonAnim
