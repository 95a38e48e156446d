/*
 * Declares a component that holds one commander and the controls showing their recovery. It
 * remembers the current state and the last shown seconds, so that updates change the label's text
 * and the visibility of controls only when needed.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "client/rules/data/CommanderData.h"
#include "engine/scene/Component.h"
#include "toolkit/controls/Button.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/text/Label.h"

// Shows the remaining recovery time of a commander, with buttons to shorten it.
class RecoveryProgressWidget : public engine::Component {
 public:
  enum class UIState { Recovery, Free, Complete };

  void Set(const std::shared_ptr<CommanderData>& commander);
  UIState State() const { return state; }

  static void describe(auto& type) {
    Fields<&RecoveryProgressWidget::TimeRemainingLabel, &RecoveryProgressWidget::RushButton,
           &RecoveryProgressWidget::ProgressBar, &RecoveryProgressWidget::CompleteButton,
           &RecoveryProgressWidget::FreeButton, &RecoveryProgressWidget::Pulse>(type);
  }

 protected:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void SetState(UIState newState);
  void ShowTime(std::int64_t now);
  void OnRush();
  void OnComplete() { Finish(*CompleteButton); }
  void OnFree() { Finish(*FreeButton); }
  void Finish(toolkit::Button& pressed);

  engine::Ref<toolkit::Label> TimeRemainingLabel;
  engine::Ref<toolkit::Button> RushButton, CompleteButton, FreeButton;
  engine::Ref<toolkit::ProgressBar> ProgressBar;
  engine::Ref<toolkit::Widget> Pulse;
  // Null until Set is called, and OnUpdate does nothing until then. Finish reads the commander's
  // id from it, so it must be set by the time a button is pressed.
  std::shared_ptr<CommanderData> commanderData;
  UIState state = UIState::Recovery;
  // -1 while no time has been written for the current commander.
  std::int32_t shownSeconds = -1;
};
