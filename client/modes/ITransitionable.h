#pragma once

#include "client/modes/TransitionState.h"

namespace WylGameplay {

// What a mode does while the game comes to it and leaves it; nothing, where it does not say. The hooks are called in
// this order, on the mode that is left (from) or entered (to). Whatever a routine waits for, it goes on in the next
// frame: it has to ask again itself.
class ITransitionable {
 public:
  using Routine = engine::Routine;

  virtual ~ITransitionable() = default;
  virtual void Unregister(TransitionStatePtr) {}                         // from
  virtual Routine Prepare(TransitionStatePtr) { return {}; }             // to: the mode that is left still shows
  virtual Routine OnTransitioningOut(TransitionStatePtr) { return {}; }  // from
  virtual Routine Cleanup(TransitionStatePtr) { return {}; }             // from: the screen is covered
  virtual Routine OnTransitioningIn(TransitionStatePtr) { return {}; }   // to: what nobody uses any more has gone
  virtual void Register(TransitionStatePtr) {}                           // to
};

}  // namespace WylGameplay
