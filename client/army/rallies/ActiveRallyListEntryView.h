/*
 * Extends the entry of a pending rally with a target, the harvest time and a button to shorten the
 * harvest, and overrides how state, label, color and timers are chosen.
 */
#pragma once

#include <string>

#include "client/army/rallies/PendingRallyListEntryView.h"

// A rally that has set out, or a base or site that is under attack right now.
class ActiveRallyListEntryView : public PendingRallyListEntryView {
 public:
  static constexpr const char* kEntryPrefab = "UI/SharedComponents/ActiveRallyListEntryWidget";

  ElementPtr Render() override;

 protected:
  ButtonState GetButtonState() const override;
  Color GetTextColor() const override;
  std::string GetMainActionLabel() const override;
  std::string GetActionTimerLabel() const override;
  Entity GetArmyToSpeedUp() const override;
  void OncePerSecond() override;

 private:
  void AddTarget(ViewElement& row);
  Entity FindOpponent() const;
  void AddHarvestTime(ViewElement& row);
  void OnRushButtonClicked();
  bool IsHarvesting() const;

  ReactiveViewLayer::Child<toolkit::Label> targetTimeRemainingLabel{this, "TargetTimeRemainingLabel"};
  // Exists only while AddHarvestTime adds the button, so it has to be checked before use.
  ReactiveViewLayer::Child<CTAButtonView> rushButton{this, "RushButton"};
};
