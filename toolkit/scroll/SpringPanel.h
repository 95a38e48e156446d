#pragma once

#include "toolkit/core/Panel.h"

namespace toolkit {

// Moves the content of its object's panel to a target, fast at first, then gently. Disabling it, or touching the scroll
// view, stops the content where it is.
class SpringPanel : public Component {
 public:
  Vector3 target{0};   // the local position to which its object moves
  float strength = 8;  // higher is faster; 999 arrives in the next frame
  Action<> onFinished;

  // Starts to move the panel's content to `target`. A panel has only one spring: its previous target and its listeners
  // are dropped.
  static SpringPanel* Begin(SceneObject& panel, const Vector3& target, float strength);

  void Remember(engine::InitialState& initialState) override;

 protected:
  void OnUpdate() override;
};

}  // namespace toolkit
