#pragma once

#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

namespace Hux {

// The animations of a screen or a part of it: how it appears and disappears, and what else moves on it. Templates
// describe them:
//
//   "UITransition": [
//     { "Tracks": [{ "Type": "Alpha", "Target": ".", "EndFloat": 1, "Duration": 0.2 }] },      // IN
//     { "Tracks": [{ "Type": "Alpha", "Target": ".", "StartFloat": 1, "Duration": 0.2 }] },    // OUT
//     { "Name": "Shake", "Tracks": [ ... ] } ]
//
// Times are in seconds of real time, unless a caller asks for game time. All callbacks are optional.
class UITransition : public engine::Component {
 public:
  class Track;       // Track.h
  class Transition;  // Transition.h

  static inline bool LimitFEAnimation = false;  // for slow devices: transitions with FastDeviceOnly skip to their end

  UITransition();
  ~UITransition() override;

  std::vector<Transition> Transitions;  // 0 is IN, 1 is OUT

  Transition& In();
  Transition& Out();
  Transition* GetTransition(std::string_view name);
  Transition* GetTransitionFromID(int id);
  bool IsPlaying() const { return isPlaying_; }

  void TransitionIn(const Action<>& callback);
  void TransitionOut(const Action<>& callback);
  // Calls back immediately if there is no transition of that name.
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
