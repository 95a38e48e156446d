/*
 * Hands the current blocking reason to the mode that fits it, and derives the window's own state
 * from what its modes display. UpdateBlocker passes the reason down; state changes of the modes
 * come back through HandleDisplayStateChange, which informs the manager and refreshes the layers.
 * SetupWindow must run first, since it fills the list of modes that the other methods go through.
 */
#include "client/ui/window/blockers/BusyBlocker.h"

#include <algorithm>

#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace Hux::UI {

REGISTER_CLASS(BusyBlocker, Window, "Hux.UI.BusyBlocker");

void BusyBlocker::SetupWindow() {
  Window::SetupWindow();
  modes_ = {blockingMode_, nonBlockingMode_};
  for (const CustomState& custom : customStates_) modes_.push_back(custom.customBlockingMode);
  for (const auto& mode : modes_) {
    mode->OnDisplayStateChange += Action<BlockingMode::DisplayState>(this, &BusyBlocker::HandleDisplayStateChange);
  }
  // Comes last, so that the manager gets a blocker whose modes are already listed and observed.
  BusyBlockerManager::Instance().SetBusyBlockerInstance(this);
}

void BusyBlocker::OnIntroTransitionComplete() {
  Window::OnIntroTransitionComplete();
  CheckScreenState();
}

BlockingMode& BusyBlocker::GetBlockingMode(const BlockerFlag& flag) const {
  // A custom mode with the flag's name wins over the choice by Blocking.
  const CustomState* state = engine::Find(customStates_, flag.Name, &CustomState::blockerFlagName);
  if (state) return *state->customBlockingMode;
  return flag.Blocking ? *blockingMode_ : *nonBlockingMode_;
}

const BlockerFlag* BusyBlocker::ReasonFor(const BlockingMode& mode) const {
  const BlockerFlag* reason = BusyBlockerManager::Instance().GetBlockingReason();
  // Compares addresses, so a mode that was not chosen gets null and hides.
  return reason && &GetBlockingMode(*reason) == &mode ? reason : nullptr;
}

void BusyBlocker::UpdateBlocker() {
  // Looks up the reason again for each mode, because hiding a mode runs callbacks that may change it.
  for (const auto& mode : modes_) mode->SetReason(ReasonFor(*mode));
  auto& manager = BusyBlockerManager::Instance();
  const BlockerFlag* reason = manager.GetBlockingReason();
  // The handler reports only a change to Showing. A new reason for a mode that is already showing
  // changes no state, and an invisible mode never gets to Showing, so both are reported here.
  if (reason && GetBlockingMode(*reason).IsUp()) manager.OnBlockerOpened();

  reason = manager.GetBlockingReason();
  const bool isBlocking = reason && reason->Blocking;
  if (IsBlocking() != isBlocking) {
    SetBlocking(isBlocking);
    NotifyStackChange();
  }
  CheckScreenState();
}

bool BusyBlocker::AllModesDisabled() const {
  for (const auto& mode : modes_) {
    // A mode that is still animating out counts as visible.
    if (mode->CurrentDisplayState() == BlockingMode::DisplayState::Hidden) continue;
    engine::log::Info("BusyBlocker::AllModesDisabled - BlockingMode {} is still visible, state: {}", mode->ObjectName(),
                      engine::EnumName(mode->CurrentDisplayState()));
    return false;
  }
  return true;
}

bool BusyBlocker::CoversWindowsBelow() const {
  using Display = BlockingMode::DisplayState;
  // The intro delay and the outro do not count, so windows below are not covered during them.
  return Window::CoversWindowsBelow() && std::ranges::any_of(modes_, [](const auto& mode) {
           return mode->CurrentDisplayState() == Display::AnimatingIn ||
                  mode->CurrentDisplayState() == Display::Showing;
         });
}

void BusyBlocker::HandleDisplayStateChange(BlockingMode::DisplayState displayState) {
  // Runs for each mode that hides, even if another one is still up.
  if (displayState == BlockingMode::DisplayState::Hidden) BusyBlockerManager::Instance().OnBlockerClosed();
  if (displayState == BlockingMode::DisplayState::Showing) BusyBlockerManager::Instance().OnBlockerOpened();
  CheckScreenState();
  WindowManager::Instance()->UpdateLayerVisibility();
}

void BusyBlocker::CheckScreenState() {
  // Delayed and invisible modes count as up too, so the window is Open before anything can be
  // seen.
  const bool isUp = std::ranges::any_of(
      modes_, [](const auto& mode) { return mode->CurrentDisplayState() != BlockingMode::DisplayState::Hidden; });
  const State state = isUp ? State::Open : State::Closed;
  if (GetState() == state) return;
  SetState(state);
  NotifyStackChange();
  Owner().SetActive(isUp);
}

void BusyBlocker::NotifyStackChange() { WindowManager::Instance()->NotifyStackChange(Info()->layer); }

}  // namespace Hux::UI
