#pragma once

#include "toolkit/core/Panel.h"

namespace toolkit {

// Moves the content of the panel beside it, fast at first, then gently. Switching it off, or a finger on the scroll
// view, stops the content where it is.
class SpringPanel : public Component {
 public:
  Vector3 target{0};   // of its object's local position
  float strength = 8;  // a higher one is faster; 999 is there in the next frame
  Action<> onFinished;

  // A panel has one of these; what it was at, and who waited for its end, is forgotten.
  static SpringPanel* Begin(SceneObject& panel, const Vector3& target, float strength);

  void Remember(engine::MadeState& made) override;

 protected:
  void OnUpdate() override;
};

}  // namespace toolkit
