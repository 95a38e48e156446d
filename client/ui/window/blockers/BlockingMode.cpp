/*
 * Shows, delays, hides or keeps invisible one appearance of the busy blocker, driven by the reason
 * it is given. A reason leads to a target state, and the in and out transitions move the display
 * there, each able to take over from the other halfway. Listeners run inside each state change,
 * and transitions end later, so the callbacks compare the state again before they act. Whether the
 * object is active follows from both state and reason.
 */
#include "client/ui/window/blockers/BlockingMode.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/transitions/Transition.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "toolkit/text/Label.h"

namespace Hux::UI {

REGISTER_CLASS(BlockingMode, engine::Component, "Hux.UI.BlockingMode");

void BlockingMode::SetReason(const BlockerFlag* flag) {
  reason_ = flag;
  if (!flag) {
    Hide();
  } else if (flag->Visual) {
    Show();
  } else {
    SetInvisible();
  }
  // Needed even if the state stays the same: when an invisible mode goes from a blocking to a
  // non-blocking reason, only this call deactivates the object.
  UpdateRootObject();
}

void BlockingMode::SetDisplayState(DisplayState state) {
  if (displayState_ == state) return;
  displayState_ = state;
  engine::NotifyAll("BlockingMode.OnDisplayStateChange", OnDisplayStateChange, state);
}

void BlockingMode::Show() {
  // The text stays as long as it is visible, even if the reason changes.
  if (displayState_ == DisplayState::AnimatingIn || displayState_ == DisplayState::Showing) return;
  if (auto* label = Util::FindComponentUnder<toolkit::Label>(&Owner(), "ReasonLabel")) {
    label->SetText("ID_UI_BLOCKING_REASON_" + engine::ToUpper(reason_->Name));
  }
  AnimateIn();
}

void BlockingMode::AnimateIn() {
  // A mode that is still animating out skips the delay and turns around at once.
  if (displayState_ == DisplayState::Hidden || displayState_ == DisplayState::Invisible) {
    const float delay = BusyBlockerManager::Instance().GetDisplayDelay(reason_);
    introTime_ = engine::time::Real() + delay;
    if (delay > 0) {
      Transitions().In().JumpToStart();
      return SetDisplayState(DisplayState::DelayingIntro);
    }
  }
  // Reached again on each update during the delay. A new reason in that time changes the label but
  // not the end of the delay.
  if (displayState_ == DisplayState::DelayingIntro && engine::time::Real() < introTime_) return;
  Animate(Transitions().In(), Transitions().Out(), DisplayState::AnimatingIn, DisplayState::Showing);
}

void BlockingMode::OnUpdate() {
  if (displayState_ == DisplayState::DelayingIntro) AnimateIn();
}

void BlockingMode::Hide() {
  if (displayState_ == DisplayState::AnimatingIn || displayState_ == DisplayState::Showing) {
    Animate(Transitions().Out(), Transitions().In(), DisplayState::AnimatingOut, DisplayState::Hidden);
  } else if (displayState_ != DisplayState::AnimatingOut) {
    // Nothing has been displayed yet in a delayed or invisible mode, so it hides without a
    // transition.
    SetDisplayState(DisplayState::Hidden);
  }
}

void BlockingMode::Animate(UITransition::Transition& transition, UITransition::Transition& opposite,
                           DisplayState during, DisplayState afterwards) {
  // Has to be read before the pause. If the intro is stopped at progress 0.3, the outro starts at
  // 0.7; if nothing was playing, it starts at 0.
  const float start = opposite.IsPlaying() ? 1 - engine::Clamp01(opposite.CurrentProgress()) : 0;
  opposite.Pause();
  SetDisplayState(during);
  const Action<> end = SafeAction::Wrap(this, [this, during, afterwards] {
    if (displayState_ != during) return;  // the opposite transition has started
    lastTransitionFrame_ = engine::time::FrameNumber();
    SetDisplayState(afterwards);
    UpdateRootObject();
  });
  const Action<> play = SafeAction::Wrap(this, [this, &transition, start, during, end] {
    // May run a frame late, when another call can already have moved the mode to a different
    // state.
    if (displayState_ == during) transition.JumpToProgress(start, /*playAfterJump=*/true, end);
  });
  if (lastTransitionFrame_ == engine::time::FrameNumber()) {
    Coroutines::NextFrame(play);
  } else {
    play();
  }
}

void BlockingMode::SetInvisible() {
  Transitions().Out().Pause();
  // Both transitions stop before the jump, so that neither goes on moving the display away from
  // the start.
  Transitions().In().Pause();
  Transitions().In().JumpToStart();
  SetDisplayState(DisplayState::Invisible);
}

UITransition& BlockingMode::Transitions() {
  if (!transitions_) transitions_ = Util::FindComponent<UITransition>(&Owner());
  if (!transitions_) transitions_ = Owner().Add<UITransition>();
  return *transitions_;
}

// Deactivates the object while it is hidden. An invisible one stays active if it blocks, to catch touches.
void BlockingMode::UpdateRootObject() {
  const bool isInvisible = displayState_ == DisplayState::Invisible && !(reason_ && reason_->Blocking);
  Owner().SetActive(displayState_ != DisplayState::Hidden && !isInvisible);
}

}  // namespace Hux::UI
