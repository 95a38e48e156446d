#pragma once

#include "toolkit/controls/Feedback.h"

namespace toolkit {

// Makes an object larger or smaller while it is pressed.
class ButtonScale : public Feedback {
 public:
  Vector3 hover{1}, pressed{0.95f, 0.95f, 1};  // factors for the object's own scale

  static void describe(auto& type) { Fields<&ButtonScale::hover, &ButtonScale::pressed>(type); }

 protected:
  void Show(State state, float duration) override;

 private:
  Vector3 shown_{1};
};

}  // namespace toolkit
