#pragma once

#include "toolkit/controls/Feedback.h"

namespace toolkit {

// Moves an object a little while it is pressed.
class ButtonOffset : public Feedback {
 public:
  Vector3 hover{0}, pressed{0, -3, 0};

  static void describe(auto& type) { Fields<&ButtonOffset::hover, &ButtonOffset::pressed>(type); }

 protected:
  void Show(State state, float duration) override;

 private:
  Vector3 shown_{0};
};

}  // namespace toolkit
