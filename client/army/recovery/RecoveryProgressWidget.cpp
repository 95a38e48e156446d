/*
 * Drives the recovery countdown of one commander. Set hands over the commander, and OnUpdate then
 * compares the end of the recovery with the clock and picks a state: Complete, Free while a rush
 * would cost less than 1, or Recovery. SetState turns that state into shown and hidden controls,
 * and ShowTime refreshes the label and the bar. The free and complete buttons end in Finish, which
 * sends a command, while the rush button opens a popup for choosing items.
 */
#include "client/army/recovery/RecoveryProgressWidget.h"

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/recovery/CommanderRecoveryISDP.h"
#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "engine/core/SetIfChanged.h"

REGISTER_CLASS(RecoveryProgressWidget, engine::Component);

void RecoveryProgressWidget::Set(const std::shared_ptr<CommanderData>& commander) {
  RushButton->SetEnabled(true);
  commanderData = commander;
  // Makes the next ShowTime write the label even if the new commander has as many seconds left as
  // the previous one.
  shownSeconds = -1;
}

void RecoveryProgressWidget::OnStart() {
  CompleteButton->Owner().Find("Label")->Get<toolkit::Label>()->SetText("ID_COMPLETE_LOWER");
  RushButton->onClick += {this, &RecoveryProgressWidget::OnRush};
  CompleteButton->onClick += {this, &RecoveryProgressWidget::OnComplete};
  FreeButton->onClick += {this, &RecoveryProgressWidget::OnFree};
}

void RecoveryProgressWidget::OnUpdate() {
  if (!commanderData) return;
  const std::int64_t now = Hux::Time::NowMS();
  // An end of 0 counts as recovered too. An end equal to `now` is still running, as the comparison
  // is strict.
  if (commanderData->recoveryEndTS == 0 || commanderData->recoveryEndTS < now) {
    const auto commander = commanderData;  // a copy: listeners may show another commander here
    if (auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>()) commanders->CommanderRecovered(commander);
    return SetState(UIState::Complete);
  }
  SetState(ClientCommanderUtils::GetRushCost(*commanderData, now) < 1 ? UIState::Free : UIState::Recovery);
  ShowTime(now);
}

void RecoveryProgressWidget::ShowTime(std::int64_t now) {
  const std::int32_t seconds = ClientCommanderUtils::GetRecoverySecondsRemaining(*commanderData, now);
  if (engine::SetIfChanged(shownSeconds, seconds)) TimeRemainingLabel->SetText(TimeUtils::GameFormatSeconds(seconds));
  const float percent = ClientCommanderUtils::GetRecoveryPercent(*commanderData, now);
  ProgressBar->SetValue(percent);
  Pulse->Owner().SetLocalScale({percent, 1, 1});
}

void RecoveryProgressWidget::SetState(UIState newState) {
  // OnUpdate asks for a state on each pass, so repeats stop here. This also keeps FreeButton
  // disabled after a press for as long as the state stays Free.
  if (!engine::SetIfChanged(state, newState)) return;
  const bool isRunning = state != UIState::Complete;
  TimeRemainingLabel->Owner().SetActive(isRunning);
  RushButton->Owner().SetActive(state == UIState::Recovery);
  ProgressBar->Owner().SetActive(isRunning);
  if (isRunning) CompleteButton->Owner().SetActive(false);
  FreeButton->Owner().SetActive(state == UIState::Free);
  if (state == UIState::Free) FreeButton->SetEnabled(true);
}

void RecoveryProgressWidget::OnRush() {
  AudioClick::Play();
  ItemSelectorPopup::Open(std::make_shared<CommanderRecoveryISDP>(commanderData));
}

void RecoveryProgressWidget::Finish(toolkit::Button& pressed) {
  AudioClick::Play();
  // Disabled before sending, so that a second click can't send the command again. If the command
  // isn't accepted, the button is enabled for another try.
  pressed.SetEnabled(false);
  const auto finish = std::make_shared<Zindle::Commander::FinishRecovery>(commanderData->commanderId);
  if (!ZindleManager::TryCommand(finish)) pressed.SetEnabled(true);
}
