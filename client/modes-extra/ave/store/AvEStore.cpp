/*
 * Works out which view the map should show, and connects the store to the events that change its
 * state. Actions are bound in the constructor; the managers' events follow at a change of
 * continent context, as soon as AvEManager can be found. The selection and tooltip handlers write
 * through MutableState and then call Notify, since changing the state in place tells no listener
 * by itself. OnUpdate and OncePerSecond do nothing without InstanceData; with it, OnUpdate drops
 * an outdated selection before it advances the replay and the flying commanders.
 */
#include "client/modes-extra/ave/store/AvEStore.h"

#include "client/army/select/ArmySelectActions.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/radial/MenuItemData.h"
#include "client/ui/hud/tickers/TickerManager.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/WorldActions.h"
#include "client/world/input/WorldTouchActions.h"
#include "client/world/map/SelectionActions.h"

// ---- State queries

AvEViewState AvEState::ViewState() const {
  // The first match wins, so the order of these checks matters. Everything below may dereference
  // InstanceData because of this one.
  if (!InstanceData) return AvEViewState::Invalid;
  if (!AvEUtils::IsFeatureUnlocked()) return AvEViewState::Locked;
  // Comes before the checks for the end and for participation, so a map in preview is never
  // reported as Ended or OtherSquad.
  if (IsPreviewingInstance) {
    const bool canSelectCommanders = !HasSelectedCommanders && LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod();
    return canSelectCommanders ? AvEViewState::CommanderSelect : AvEViewState::TeamSelect;
  }
  // A resolved run ends the map even if endTS still lies ahead. AvEData may be null, and then only
  // the clock below decides.
  if (AvEData && AvEData->status == AvE::AvEStatus::Resolved) return AvEViewState::Ended;
  // The comparison is strict: with endTS = 1000 the map still counts as running at 1000, and as
  // ended at 1001.
  if (InstanceData->endTS < Hux::Time::Now()) return AvEViewState::Ended;
  if (!AvEUtils::IsLocalPlayerParticipating(*InstanceData)) return AvEViewState::OtherSquad;
  // Reached only by participants of a map that is still running, so a finished team sees
  // TeamComplete until the end and Ended after it.
  const bool isComplete = InstanceData->killedBosses == AvEUtils::GetInstanceBossCount(*InstanceData);
  return isComplete ? AvEViewState::TeamComplete : AvEViewState::Default;
}

std::int32_t AvEState::ReplayTS() const {
  // ReplayMomentDuration reads momentTimes with the same index, so both lists need an entry for
  // each moment; at() throws if the index is out of range.
  return replayState ? replayState->moments.at(replayState->currentIndex) : -1;
}

float AvEState::ReplayMomentDuration() const {
  return replayState ? replayState->momentTimes.at(replayState->currentIndex) : 0;
}

// ---- Listeners

AvEStore::AvEStore() {
  // An action that has a handler but no line here does not reach this store.
  RegisterHandler(&AvEStore::OnCameraDragStart);
  RegisterHandler(&AvEStore::OnWorldTouchTapped);
  RegisterHandler(&AvEStore::OnIntroTransitionComplete);
  RegisterHandler(&AvEStore::OnSetInstanceData);
  RegisterHandler(&AvEStore::OnTransitionFromCombat);
  RegisterHandler(&AvEStore::OnStartAvEBattle);
  RegisterHandler(&AvEStore::OnMenuItemTapped);
  RegisterHandler(&AvEStore::OnClearSelection);
  RegisterHandler(&AvEStore::OnInteractWithNode);
  RegisterHandler(&AvEStore::OnShareAvEHex);
  RegisterHandler(&AvEStore::OnBookmark);
  RegisterHandler(&AvEStore::HandleModeShutdown);
  RegisterHandler(&AvEStore::OnModeReady);
  RegisterHandler(&AvEStore::OnSelectReward);
  RegisterHandler(&AvEStore::OnActivateTower);
  RegisterHandler(&AvEStore::OnShowOverview);
  RegisterHandler(&AvEStore::OnShowBuffs);
  RegisterHandler(&AvEStore::OnEditDeck);
  RegisterHandler(&AvEStore::OnReplaceDeckSlot);
  RegisterHandler(&AvEStore::OnTryToHealCommander);
  RegisterHandler(&AvEStore::OnToggleProgressTooltip);
  RegisterHandler(&AvEStore::OnSwitchMapPreview);
  RegisterHandler(&AvEStore::OnShowCommanderSelect);
  RegisterHandler(&AvEStore::OnTryToStartAvE);
  RegisterHandler(&AvEStore::OnTransitionToAvE);
  RegisterHandler(&AvEStore::OnConfirmCommanderSelection);
  RegisterHandler(&AvEStore::OnLockInCommanders);
  RegisterHandler(&AvEStore::OnJoinCurrentInstance);
  RegisterHandler(&AvEStore::OnClaimNodeRewards);
  RegisterHandler(&AvEStore::OnShowRewardOptions);
  RegisterHandler(&AvEStore::OnShowHistory);
  RegisterHandler(&AvEStore::OnGuitarPickTapped);
  RegisterHandler(&AvEStore::OnReturnToMyInstance);
  RegisterHandler(&AvEStore::OnStartReplay);
  RegisterHandler(&AvEStore::OnPlayReplay);
  RegisterHandler(&AvEStore::OnPauseReplay);
  RegisterHandler(&AvEStore::OnStepReplay);
  RegisterHandler(&AvEStore::OnContinentContextChanged);
}

// Notifies players outside the mode when all their action points are available again.
static void NotifyOfActionPoints() {
  static std::int32_t fullTS = -1;  // time when the points are full; -1: already full, or the player is in the mode
  auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  // While the mode is active, run stays null and fullTS falls back to -1, so points that fill up
  // during play cause no message after leaving.
  const auto run = runs && !AvEUtils::IsModeActive() ? runs->GetNextEndingAvEData() : nullptr;
  const bool takesPart = run && AvEUtils::IsParticipating(*run, LocalPlayerUtils::uid());
  // Keeps the value of the last tick, because the message depends on the change from a known time
  // to -1.
  const std::int32_t previousFullTS = std::exchange(fullTS, takesPart ? AvEUtils::GetFullAPTS(*run) : -1);
  auto* tickers = TickerManager::Instance();
  // Example: the last tick stored 1000 and this one yields -1. At time 1000 or later the wait has
  // run out, and the message appears; at 990 the points were filled early by other means, and it
  // does not. The next tick finds -1 as the previous value, so the message is not repeated.
  if (!tickers || !takesPart || fullTS >= 0 || previousFullTS < 0 || previousFullTS > Hux::Time::Now()) return;
  tickers->CreateAvETicker(Hux::Localizer::GetString("ID_AVE_TICKER_AP_REFRESH"), "0");
}

AvEManager& AvEStore::Manager() { return *Hux::Zentro::Hub::Find<AvEManager>(); }

// Registers with the managers here, because they do not exist yet when stores are created.
void AvEStore::OnContinentContextChanged(const ContinentContextChanged&) {
  pendingJoin.reset();  // requests of an ended session are never answered
  MutableState().IsJoiningInstance = false;
  auto* runs = Hux::Zentro::Hub::Find<AvEManager>();
  // The reset above happens at every context change, but the subscriptions below only once, or the
  // handlers would be added again. If the manager is not there yet, isListening_ stays false and
  // the next change tries again.
  if (!runs || isListening_) return;
  isListening_ = true;
  runs->OnInstanceUpdated += {this, &AvEStore::OnInstanceUpdated};
  runs->OnInstanceRemoved += {this, &AvEStore::OnInstanceRemoved};
  runs->OnAvECreated += {this, &AvEStore::OnAvECreated};
  runs->OnAvEUpdated += {this, &AvEStore::OnAvEUpdated};
  runs->OnAvEResolved += {this, &AvEStore::OnAvEResolved};
  if (auto* battles = Hux::Zentro::Hub::Find<CombatManager>()) {
    battles->OnCombatAdded += {this, &AvEStore::OnCombatAdded};
  }
  if (auto* alliances = Hux::Zentro::AlliancesManager::Instance()) {
    alliances->OnLocalUserChangedAlliance += {this, &AvEStore::OnAllianceChanged};
    alliances->OnLocalUserLeft += {this, &AvEStore::OnAllianceChanged};
  }
  if (auto* windows = Hux::WindowManager::Instance()) {
    windows->WindowOpenNotification += {this, &AvEStore::OnWindowOpen};
  }
  // A free function with its own static state, as it watches runs while the mode is inactive and
  // needs nothing from the store.
  NoxTimeManager::Instance().OnHuxTick += &NotifyOfActionPoints;
}

// ---- The selection

void AvEStore::OnClearSelection(const ClearSelectionAction&) {
  MutableState().SelectedNodeId = -1;
  Notify();
}

// Changes both values before a single Notify, so listeners do not see one without the other.
void AvEStore::ClearSelectionAndTooltip() {
  MutableState().SelectedNodeId = -1;
  MutableState().IsProgressTooltipVisible = false;
  Notify();
}

void AvEStore::OnToggleProgressTooltip(const AvE::ToggleProgressTooltip&) {
  MutableState().IsProgressTooltipVisible = !GetState()->IsProgressTooltipVisible;
  Notify();
}

void AvEStore::HideProgressTooltip() {
  // Camera drags and opening windows both end up here, mostly with no tooltip on display;
  // listeners are told only if one was really hidden.
  if (!std::exchange(MutableState().IsProgressTooltipVisible, false)) return;
  Notify();
}
void AvEStore::OnCameraDragStart(const CameraDragStart&) { HideProgressTooltip(); }
void AvEStore::OnWindowOpen(const std::shared_ptr<Hux::WindowInfo>&) { HideProgressTooltip(); }

void AvEStore::SetRenderState(RenderState state) {
  MutableState().renderState = state;
  Notify();
}

// ---- Updates

void AvEStore::OnUpdate() {
  if (!GetState()->InstanceData) return;
  // A selection lasts only while the camera is in Local mode. Once it is cleared, the condition is
  // false, so listeners are notified once and not in each frame.
  if (GetState()->IsNodeSelected() && WorldCameraStore::Instance().GetState()->mode != WorldCameraMode::Local) {
    MutableState().SelectedNodeId = -1;
    Notify();
  }
  UpdateReplay();
  UpdateTravelers();
}

void AvEStore::OncePerSecond() {
  if (GetState()->InstanceData) CheckPurchasesRefresh();
}
