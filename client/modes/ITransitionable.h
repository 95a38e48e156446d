#pragma once

#include "client/modes/TransitionState.h"

namespace WylGameplay {

// Hooks that run while the game enters or leaves a mode; by default they do nothing. They are called in this order, on
// the mode that is left (from) or entered (to). A routine resumes in the next frame, whatever it awaits, so it must
// wait for a condition in a loop.
class ITransitionable {
 public:
  using Routine = engine::Routine;

  virtual ~ITransitionable() = default;
  virtual void Unregister(TransitionStatePtr) {}                         // from
  virtual Routine Prepare(TransitionStatePtr) { return {}; }             // to: the old mode is still visible
  virtual Routine OnTransitioningOut(TransitionStatePtr) { return {}; }  // from
  virtual Routine Cleanup(TransitionStatePtr) { return {}; }             // from: the screen is covered
  virtual Routine OnTransitioningIn(TransitionStatePtr) { return {}; }   // to: unused assets are already unloaded
  virtual void Register(TransitionStatePtr) {}                           // to
};

}  // namespace WylGameplay
