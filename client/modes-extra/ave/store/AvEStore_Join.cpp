// The ways into a run, and out of it.
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/session/NoxTimeManager.h"

void AvEStore::OnTryToStartAvE(const AvE::TryToStartAvE&) {}
// Value-initializes the bool result, which makes it false for every difficulty.
bool AvEStore::VerifyCanStart(const AvE::AvEDifficultyConfig&) { return {}; }
void AvEStore::GoToPendingJoin(const AvE::AvEData&) {}
void AvEStore::OnTransitionToAvE(const AvE::TransitionToAvE&) {}
void AvEStore::FadeToBlackAndTransitionToInstance(const std::string&) {}
void AvEStore::OnSwitchMapPreview(const AvE::SwitchMapPreview&) {}
void AvEStore::OnShowCommanderSelect(const AvE::ShowCommanderSelect&) {}
void AvEStore::OnConfirmCommanderSelection(const AvE::ConfirmCommanderSelection&) {}
void AvEStore::OnLockInCommanders(const AvE::LockInCommanders&) {}
void AvEStore::OnJoinCurrentInstance(const AvE::JoinCurrentInstance&) {}
// Like VerifyCanStart, this yields false.
bool AvEStore::VerifyCanJoin() { return {}; }
void AvEStore::OnReturnToMyInstance(const AvE::ReturnToMyInstance&) {}
void AvEStore::OnIntroTransitionComplete(const AvE::IntroTransitionComplete&) {}
// Starts the per-frame and per-second callbacks. HandleModeShutdown takes out the same two pairs
// of object and method, so a callback added here must be removed there as well, or it would go on
// running after the mode has ended.
void AvEStore::OnModeReady(const AvE::ModeReady&) {
  NoxTimeManager::Instance().OnUpdate += {this, &AvEStore::OnUpdate};
  NoxTimeManager::Instance().OnHuxTick += {this, &AvEStore::OncePerSecond};
}

void AvEStore::HandleModeShutdown(const AvE::ModeShutdown&) {
  // The id and the position describe one combat and are reset together, so that neither outlives
  // the other.
  Record().ActiveCombatId.clear();
  Record().ActiveCombatPos = HexPos::Invalid;
  NoxTimeManager::Instance().OnUpdate -= {this, &AvEStore::OnUpdate};
  NoxTimeManager::Instance().OnHuxTick -= {this, &AvEStore::OncePerSecond};
  // Runs after both callbacks are detached, so no later tick of this store can act on the dropped
  // selection.
  ClearSelectionAndTooltip();
}

void AvEStore::OnTransitionFromCombat(const AvE::TransitionFromCombat& action) {
  // The suppression has to end first: the next call stores the map that came out of the battle and
  // notifies at once, within this handler.
  SuppressUpdates = false;
  OnSetInstanceData({action.instanceData});
}
