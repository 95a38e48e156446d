#include "engine/anim/Animator.h"

#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(Animator, Component);

Animation& Animator::Player() const { return Owner().GetOrAdd<Animation>(); }

void Animator::Play(std::string_view state, float from) { Player().Play(state, from); }
float Animator::Speed() const { return Player().speed; }
void Animator::SetSpeed(float speed) { Player().speed = speed; }

float Animator::Float(std::string_view parameter) const {
  const auto found = parameters_.find(parameter);
  return found == parameters_.end() ? 0 : found->second;
}

void Animator::SetFloat(std::string_view parameter, float value) {
  parameters_.insert_or_assign(std::string(parameter), value);
}

}  // namespace engine
