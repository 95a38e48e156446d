#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Base of components that play animation clips on their object. They advance after all updates and routines.
class Animated : public Component {
 public:
  static void AdvanceAll();  // called by the frame loop

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  virtual void Advance(float seconds) = 0;
};

}  // namespace engine
