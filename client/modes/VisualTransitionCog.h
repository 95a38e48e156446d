#pragma once

#include "client/kernel/Cog.h"
#include "client/modes/TransitionType.h"

namespace WylGameplay {

// Covers the screen while modes change.
class VisualTransitionCog : public WylCommon::Cog<VisualTransitionCog> {
 public:
  void StartTransition(TransitionType) {}
  void ContinueTransition() {}
  void StopTransition() {}
  bool IsTransitionPlaying() const { return false; }
  void SetTransitioningOverride(bool /*active*/) {}
};

}  // namespace WylGameplay
