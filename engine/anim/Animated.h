#pragma once

#include "engine/scene/Component.h"

namespace engine {

// What moves by the clips of its object, in step 5 of a frame.
class Animated : public Component {
 public:
  static void MoveAll();  // those that are on, for the frame

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  virtual void Move(float seconds) = 0;
};

}  // namespace engine
