/*
 * Counts seconds down and shows them as text, as a bar or both. InitTimer sets the time, the state
 * and the callback, and then FindParts looks up unset parts and decides what is visible. OnUpdate
 * then lowers curSeconds on each frame, until it hides the object and calls OnTimeExpired. In the
 * Bar state nothing is counted, and the object stays visible without any time left.
 */
#include "client/ui/kit/GenericTimer.h"

#include "client/core/runtime/Util.h"
#include "client/session/TimeUtils.h"
#include "engine/core/Time.h"

REGISTER_CLASS(GenericTimer, engine::Component);

void GenericTimer::FindParts() {
  if (!timerLabel) timerLabel = Hux::Util::FindComponent<toolkit::Label>(&Owner());
  if (!progressBar) progressBar = Hux::Util::FindComponent<toolkit::ProgressBar>(&Owner());
  // In the Bar state the text is blanked. Forgetting the shown seconds makes the next ShowTime
  // write its text again, even for the same number.
  if (IsBarActive() && timerLabel) {
    timerLabel->SetText({});
    shownSeconds_ = -1;
  }
  if (progressBar) progressBar->Owner().SetActive(timerState != TimerState::Timer);
  Owner().SetActive(curSeconds > 0 || IsBarActive());
}

void GenericTimer::InitTimer(double time, double maxTime, bool bWantsBar, const Hux::Action<>& onTimeExp, bool counts,
                             bool isShort) {
  curSeconds = time;
  totalTime = maxTime;
  OnTimeExpired = onTimeExp;
  // A time of zero or less gives None whatever bWantsBar says, and FindParts then hides the
  // object. OnTimeExpired isn't called in that case, because OnUpdate returns early.
  timerState = time <= 0 ? TimerState::None : bWantsBar ? TimerState::TimerAndBar : TimerState::Timer;
  selfUpdate = counts;
  shortFormat = isShort;
  shownSeconds_ = -1;
  FindParts();
  constexpr const char* kMissing =
      "Please add a UI {} Component to child of prefab: {}  or set the Timer state to not use a {}";
  if (progressBar) {
    ShowBar();
  } else if (timerState == TimerState::TimerAndBar) {
    engine::log::Error(fmt::runtime(kMissing), "Progress Bar", ObjectName(), "bar");
  }
  if (timerLabel) {
    ShowTime();
  } else if (timerState != TimerState::None) {
    engine::log::Error(fmt::runtime(kMissing), "Label", ObjectName(), "timer");
  }
}

// With 30 of 120 seconds left the bar stands at 0.25. A total of 0 gives an empty bar instead of a
// division by zero.
void GenericTimer::ShowBar() { progressBar->SetValue(totalTime > 0 ? static_cast<float>(curSeconds / totalTime) : 0); }

// Sets the text only when it changes, because the label lays it out again each time.
void GenericTimer::ShowTime() {
  // Fractions are cut off, so 9.7 seconds are shown as 9, and the text changes about once per
  // second rather than on each frame.
  const auto seconds = static_cast<std::int64_t>(curSeconds);
  if (seconds == shownSeconds_) return;
  shownSeconds_ = seconds;
  timerLabel->SetText(shortFormat ? TimeUtils::ShortFormatDuration(seconds) : TimeUtils::CombatFormatSeconds(seconds));
}

void GenericTimer::OnUpdate() {
  if (!selfUpdate || curSeconds <= 0 || IsBarActive()) return;
  curSeconds -= engine::time::FrameTime();
  if (progressBar && progressBar->Owner().IsActive()) ShowBar();
  if (timerLabel) ShowTime();
  if (curSeconds > 0) return;
  // The object is hidden before the callback runs, so that a callback that starts the next
  // countdown with InitTimer isn't undone afterwards. The time is now zero or less, which keeps
  // OnUpdate from expiring a second time.
  SetTimerState(TimerState::None);
  if (OnTimeExpired) OnTimeExpired();
}

void GenericTimer::SetTimerState(TimerState state) {
  timerState = state;
  FindParts();
}

void GenericTimer::SetTextOverride(const std::string& text) {
  // FindParts hides an object without time left, so a huge time must be set before SetTimerState.
  // Without self-update, OnUpdate can't replace the text with that number.
  curSeconds = INT32_MAX;
  selfUpdate = false;
  SetTimerState(TimerState::Timer);
  if (timerLabel) timerLabel->SetText(text);
  shownSeconds_ = -1;
}

void GenericTimer::SetTitle(const std::string& title) {
  if (timerTitle) timerTitle->SetText(title);
}

void GenericTimer::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(curSeconds, totalTime, OnTimeExpired, timerState, selfUpdate, shortFormat, shownSeconds_);
}
