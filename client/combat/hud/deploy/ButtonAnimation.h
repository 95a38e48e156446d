#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

// Animations of the cards in a deploy bar. The bar updates each one until it is finished.
namespace WylCombatSim::buttonAnim {

using engine::SceneObject;
using engine::Vector3;

class ButtonAnimation {
 public:
  explicit ButtonAnimation(SceneObject& target) : m_target(&target) {}
  virtual ~ButtonAnimation() = default;

  bool isTargeting(const SceneObject& target) const { return m_target == &target; }
  bool disposeIfTargeting(const SceneObject& target);  // finishes and returns true if this animates `target`
  bool update(float seconds);                          // returns true once it has finished
  virtual void getValues(Vector3& /*scale*/, Vector3& /*position*/) {}  // leaves both as they are

 protected:
  virtual bool Advance(float seconds) = 0;
  virtual void JumpToEnd() {}

  engine::Ref<SceneObject> m_target;
};

// Moves a card in an arc from `source`, a local position, to its current position.
class MoveToDeploy : public ButtonAnimation {
 public:
  static constexpr float kSeconds = 0.3f, kArc = 100;

  // `edge` 0: the arc goes up; otherwise sideways, scaled by `edge`. `cancelling`: the card returns without having been
  // played.
  MoveToDeploy(SceneObject& target, const Vector3& source, float edge, bool cancelling);

 protected:
  bool Advance(float seconds) override;
  void JumpToEnd() override;

 private:
  const Vector3 m_source, m_destination;
  const float m_edge;
  const bool m_cancelling;
  float m_timeout = kSeconds;
};

// Bounces a pressed card.
class Selected : public ButtonAnimation {
 public:
  static constexpr float TIMEOUT = 0.25f;

  using ButtonAnimation::ButtonAnimation;

 protected:
  bool Advance(float seconds) override;

 private:
  float m_timeout = TIMEOUT;
};

// Shakes a card, to show that the player's energy is full or that all cards are ready.
class Waggle : public ButtonAnimation {
 public:
  static constexpr float kSeconds = 0.5f;

  explicit Waggle(SceneObject& target) : ButtonAnimation(target), m_rotation(target.LocalRotation()) {}

 protected:
  bool Advance(float seconds) override;
  void JumpToEnd() override { m_target->SetLocalRotation(m_rotation); }

 private:
  const engine::Quaternion m_rotation;
  float m_timeout = kSeconds;
};

// Repeatedly moves the ghost of a card, to show new players where to drag it.
class NUEDeploy : public engine::Component {
 public:
  Vector3 Destination{0};  // in world space of the UI

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  Vector3 m_source{0};
  float m_time = 0;
};

}  // namespace WylCombatSim::buttonAnim
