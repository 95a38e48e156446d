#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Base of components that play animation clips on their object, in step 5 of a frame.
class Animated : public Component {
 public:
  static void AdvanceAll();  // advances all enabled components; called once per frame

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  virtual void Advance(float seconds) = 0;
};

}  // namespace engine
