// Tutorial actions that control the tutorial itself.

#include "client/progression/events/AchievementManager.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/world/MovementUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"

using Hux::Zentro::Hub;
using WorldShared::MovementUtils;

static void Advance(const StepCall& call) { call.store.AdvanceNUE(); }

static void AdvanceIfAllWindowsClosed(const StepCall& call) {
  // With a window open nothing happens, and this action does not try again by itself once the
  // window closes.
  if (!UIUtils::AreWindowsOpen()) call.store.AdvanceNUE();
}

// Replaces the state with a copy that carries the delay. The Delay row and WaitForArrival share
// it.
static void Delay(NUEStore& store, float seconds) { store.SetState(store.GetState()->WithDelay(seconds)); }

static void WaitForArrival(const StepCall& call) {
  const auto& context = call.store.context;
  const auto army = context ? context->GetCommanderEntity(call.Text()) : nullptr;
  // Without a context or a matching commander it neither advances nor sets a delay.
  if (!army) return;
  // A commander who stands still counts as arrived, so the tutorial goes on at once instead of
  // waiting for a movement.
  if (!MovementUtils::IsMoving(*army)) return call.store.AdvanceNUE();
  Delay(call.store, MovementUtils::GetVisualMovementDuration(*context, *army));
}

// Runs at most twice: the table passes true, and the callback after the fetch passes false. A log
// that is still empty then ends in an error instead of an endless chain of fetches.
static void CheckChallengesReady(bool fetch) {
  if (!LocalPlayerUtils::OTALog().empty()) return ReactiveViewLayer::Dispatcher::Dispatch(AchievementsReady{});
  if (!fetch) {
    return engine::log::Error("Challenges aren't ready. Perhaps you need to restart the game to let them load.");
  }
  if (auto* player = Hub::Find<PlayerDataManager>()) {
    player->FetchChallenges([](const auto&) { CheckChallengesReady(false); });
  }
}

// The step makes sense just while a building asks for help, so the module is cancelled otherwise.
static void ValidateTimerHelp(const StepCall& call) {
  if (!NUEUtils::GetBuildingRequestingHelp()) call.store.CancelCurrentModule();
}

static void SelectItemIndex(const StepCall& call) {
  const auto* windows = Hux::WindowManager::Instance();
  const auto top = windows ? windows->Peek(QueltWindowLayer::Popup()) : nullptr;
  // If another popup or none is on top, the module is left untouched.
  if (!top || top->name != "ItemSelectorPopup") return;
  auto* selector = dynamic_cast<ItemSelectorPopup*>(top->window.Get());
  // A card that cannot be selected cancels the module, so the player is not stuck in a step about
  // it.
  if (selector && !selector->SelectCard(call.Integer())) call.store.CancelCurrentModule();
}

// Fetches the player's progress in the tutorial again. The current step goes on, instead of starting over.
static void SyncData(const StepCall& call) {
  auto* records = Hub::Find<NUEDataManager>();
  if (!records) return;
  // Set before Sync is called: if the callback ran immediately, the reverse order would overwrite
  // its false and leave the flag on.
  call.store.isSyncing = true;
  // Fetches the store anew instead of capturing the call, which may be gone when the answer
  // arrives.
  records->Sync([](const auto&) { NUEStore::Instance().isSyncing = false; });
}

StepTable FlowActions() {
  static const StepAction actions[] = {
      {"Advance", 0, 0, Advance},
      {"AdvanceIfAllWindowsClosed", 0, 0, AdvanceIfAllWindowsClosed},
      {"Delay", 1, 1, [](const StepCall& call) { Delay(call.store, call.Number()); }},
      {"WaitForArrival", 1, 1, WaitForArrival},
      {"CheckChallengesReady", 0, 0, [](const StepCall&) { CheckChallengesReady(true); }},
      {"CheckHasCommander", 0, 0, [](const StepCall& call) { call.store.VerifyHasCommander(); }},
      {"ValidateTimerHelp", 0, 0, ValidateTimerHelp},
      {"SelectItemIndex", 1, 1, SelectItemIndex},
      {"SyncData", 0, 0, SyncData},
  };
  return actions;
}
