#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "client/ui/window/blockers/BusyBlockerFlagManager.h"
#include "client/ui/window/transitions/UITransition.h"

namespace toolkit {
class Label;
}

namespace Hux::UI {

// One appearance of the busy blocker. It is shown and hidden by the UITransition on or below it; a label below
// "ReasonLabel", if there is one, shows the reason.
class BlockingMode : public engine::Component {
 public:
  enum class DisplayState : std::uint8_t {
    Hidden,
    DelayingIntro,  // waits, in case the game is ready soon
    AnimatingIn,
    Showing,
    Invisible,  // active, for a reason that is not shown to the player
    AnimatingOut,
  };

  DisplayState CurrentDisplayState() const { return displayState_; }
  bool IsUp() const { return displayState_ == DisplayState::Showing || displayState_ == DisplayState::Invisible; }
  Action<DisplayState> OnDisplayStateChange;

  void SetReason(const BlockerFlag* flag);  // null: hides it

 protected:
  void OnUpdate() override;

 private:
  void SetDisplayState(DisplayState state);
  void Show();
  void Hide();
  void SetInvisible();
  void AnimateIn();
  // Plays `transition`. If `opposite` is playing, stops it and continues from the current state. Starts in the next
  // frame if another transition has ended in this one.
  void Animate(UITransition::Transition& transition, UITransition::Transition& opposite, DisplayState during,
               DisplayState afterwards);
  UITransition& Transitions();
  void UpdateRootObject();

  DisplayState displayState_ = DisplayState::Hidden;
  const BlockerFlag* reason_ = nullptr;
  float introTime_ = 0;                    // end of the intro delay, in seconds of real time
  std::int64_t lastTransitionFrame_ = -1;  // frame in which the last transition ended
  engine::Ref<UITransition> transitions_;
};

}  // namespace Hux::UI
