#pragma once

#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

namespace Hux {

// How a screen, or a part of one, comes and goes, and what else moves on it, as its template says:
//
//   "UITransition": [
//     { "Tracks": [{ "Type": "Alpha", "Target": ".", "EndFloat": 1, "Duration": 0.2 }] },      // IN
//     { "Tracks": [{ "Type": "Alpha", "Target": ".", "StartFloat": 1, "Duration": 0.2 }] },    // OUT
//     { "Name": "Shake", "Tracks": [ ... ] } ]
//
// Times are in seconds, of the real clock unless a caller wants the game's. An absent callback is allowed everywhere.
class UITransition : public engine::Component {
 public:
  class Track;       // Track.h
  class Transition;  // Transition.h

  static inline bool LimitFEAnimation = false;  // for slow devices: what is only for fast ones is over at once

  UITransition();
  ~UITransition() override;

  std::vector<Transition> Transitions;  // the first two are IN and OUT

  Transition& In();
  Transition& Out();
  Transition* GetTransition(std::string_view name);
  Transition* GetTransitionFromID(int id);
  bool IsPlaying() const { return isPlaying_; }

  void TransitionIn(const Action<>& callback);
  void TransitionOut(const Action<>& callback);
  // Without a transition of that name it calls back at once.
  void PlayTransitionByName(std::string_view transitionName, const Action<>& callback, bool useTimeScale = false);

  static void describe(auto& type) { type.field("Transitions", &UITransition::Transitions).main(); }

 protected:
  void OnUpdate() override;

 private:
  std::vector<Transition>& All();

  bool isPlaying_ = false;
  float lastUpdateTime_ = 0;
};

}  // namespace Hux
