#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/anim/Animation.h"

namespace engine {

// Moves a figure: its states are the clips of the Animation on the same object. What it does at a time, such as "Move",
// stands in parameters.
class Animator : public Component {
 public:
  void Play(std::string_view state, float from = 0);  // from that share of it on
  float Speed() const;
  void SetSpeed(float speed);  // 1 is usual

  // False and 0 until they are set.
  bool Bool(std::string_view parameter) const { return Float(parameter) != 0; }
  float Float(std::string_view parameter) const;
  void SetBool(std::string_view parameter, bool value) { SetFloat(parameter, value ? 1 : 0); }
  void SetFloat(std::string_view parameter, float value);

  static void describe(auto& type) { type.prop("speed", &Animator::Speed, &Animator::SetSpeed); }

 private:
  Animation& Player() const;

  std::map<std::string, float, std::less<>> parameters_;
};

}  // namespace engine
