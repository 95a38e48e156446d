#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "client/ui/window/blockers/BusyBlockerFlagManager.h"
#include "client/ui/window/transitions/UITransition.h"

namespace toolkit {
class Label;
}

namespace Hux::UI {

// One look of the busy blocker. It comes and goes as the UITransition on or below it says, and tells the reason on the
// label below "ReasonLabel", if there is one.
class BlockingMode : public engine::Component {
 public:
  enum class DisplayState : std::uint8_t {
    Hidden,
    DelayingIntro,  // it waits whether the game is done soon
    AnimatingIn,
    Showing,
    Invisible,  // up, for a reason of which the player is not told
    AnimatingOut,
  };

  DisplayState CurrentDisplayState() const { return displayState_; }
  bool IsUp() const { return displayState_ == DisplayState::Showing || displayState_ == DisplayState::Invisible; }
  Action<DisplayState> OnDisplayStateChange;

  void SetReason(const BlockerFlag* flag);  // null: it goes

 protected:
  void OnUpdate() override;

 private:
  void SetDisplayState(DisplayState state);
  void Show();
  void Hide();
  void SetInvisible();
  void AnimateIn();
  // Plays one of its transitions, from where the opposite one has come to if that is playing. In the frame in which one
  // has ended, the next one waits for the next frame.
  void Animate(UITransition::Transition& transition, UITransition::Transition& opposite, DisplayState during,
               DisplayState afterwards);
  UITransition& Transitions();
  void UpdateRootObject();

  DisplayState displayState_ = DisplayState::Hidden;
  const BlockerFlag* reason_ = nullptr;
  float introTime_ = 0;  // when its delay is over, in real time
  std::int64_t lastTransitionFrame_ = -1;  // in which one of them ended
  engine::Ref<UITransition> transitions_;
};

}  // namespace Hux::UI
