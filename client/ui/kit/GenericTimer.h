#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

// A countdown, shown as a text, a bar or both. Visible while there is time left.
class GenericTimer : public engine::Component {
 public:
  enum class TimerState { TimerAndBar, Timer, Bar, None };

  double curSeconds = 0, totalTime = 0;
  // If the template doesn't set the label or the bar, the first ones below this object are used.
  engine::Ref<toolkit::Label> timerTitle, timerLabel;
  engine::Ref<toolkit::ProgressBar> progressBar;
  Hux::Action<> OnTimeExpired;
  TimerState timerState = TimerState::None;
  bool selfUpdate = true;  // counts down by itself
  bool shortFormat = true;

  void InitTimer(double time, double maxTime, bool bWantsBar, const Hux::Action<>& onTimeExp = {},
                 bool selfUpdate = true, bool shortFormat = true);
  void SetTimerState(TimerState state);
  void SetTextOverride(const std::string& text);  // shown instead of the time, until InitTimer
  void SetTitle(const std::string& title);
  void InitProgressBar() { SetTimerState(TimerState::Bar); }
  bool IsBarActive() const { return timerState == TimerState::Bar; }

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    Fields<&GenericTimer::timerTitle, &GenericTimer::timerLabel, &GenericTimer::progressBar, &GenericTimer::timerState,
           &GenericTimer::selfUpdate, &GenericTimer::shortFormat>(type);
  }

 protected:
  void OnStart() override { FindParts(); }
  void OnUpdate() override;

 private:
  void FindParts();
  void ShowBar();
  void ShowTime();

  std::int64_t shownSeconds_ = -1;  // -1: no time is shown
};
