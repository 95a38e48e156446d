// Starting, joining and leaving runs.
#include <algorithm>
#include <utility>

#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvECommanderSelectControllerView.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/modes/ave/AvEModeInitData.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatActions.h"
#include "client/startup/LoadingScreen.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Saturate.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using WylGameplay::GameModeCog;
using WylGameplay::VisualTransitionCog;

// Tells the player why something is impossible. Returns false, so that the checks below can return it.
static bool Decline(const std::string& message) {
  FloatingTextManager::SpawnTextUI(message);
  return false;
}

// ---- A new run

void AvEStore::OnTryToStartAvE(const AvE::TryToStartAvE& action) {
  const auto* difficulty = AvEUtils::GetDifficultyConfig(action.aveConfigId);
  if (!difficulty || !VerifyCanStart(*difficulty)) return;
  // An empty PendingJoin marks a start request that is still under way, and VerifyCanStart refuses
  // further taps while it is there. The answer below swaps it for the ids of the new run, which
  // GoToPendingJoin then uses up.
  pendingJoin.emplace();
  Manager().StartNewAvE(action.aveConfigId, [this](const std::string& error, const AvEAPI::StartResponse& response) {
    // Cleared before the error check, so that a refused start leaves nothing behind and the player
    // can try again.
    pendingJoin.reset();
    if (!error.empty() || response.aveId.empty()) return;
    pendingJoin = {response.aveId, response.instanceId};
    // If the manager does not have the run yet, pendingJoin keeps both ids until GoToPendingJoin
    // is called for that run.
    if (const Run run = Manager().GetAvEData(response.aveId)) GoToPendingJoin(*run);
  });
}

// The checks run in order and stop at the first that fails, so the player gets one reason at a
// time. Lack of currency comes last and opens an item window in place of a message.
bool AvEStore::VerifyCanStart(const AvE::AvEDifficultyConfig& difficulty) {
  if (pendingJoin && pendingJoin->aveId.empty()) return false;  // the backend has not answered yet
  if (!AvEUtils::IsFeatureUnlocked()) return Decline(AvEUtils::FeatureLockText());
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return Decline("ID_AVE_NOT_IN_ALLIANCE");
  if (!LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod(alliance.get())) {
    return Decline("ID_AVE_NEW_MEMBER_PROBATION_WARNING");
  }
  if (!AvEUtils::IsDifficultyUnlocked(difficulty)) {
    // Without a previous difficulty there is no name to put into the text, hence the general
    // message.
    const auto* previous = AvEUtils::GetPreviousDifficulty(difficulty);
    return Decline(previous ? Localizer::Substitute("ID_AVE_DIFFICULTY_LOCKED_COMPLETE_PREV", "prevDifficultyName",
                                                    Localizer::GetString(previous->displayName))
                            : std::string("ID_AVE_DIFFICULTY_LOCKED"));
  }
  if (!AvEUtils::HasPermissionToStart()) return Decline("ID_AVE_NEED_HIGHER_RANK_TO_START");
  // The cost is compared in 64 bits and narrowed just for the window, whose requiredAmount takes
  // an int.
  const std::int64_t cost = difficulty.startCost.quantity;
  if (AllianceUtils::GetLocalAllianceAVECurrency() >= cost) return true;
  if (const auto* good = RulesFacade::Instance().GetDisplayableGoodById(RedeemerUtil::AVE_CURRENCY_ID, {})) {
    ItemModal::Open({.data = good, .requiredAmount = engine::Saturate<int>(cost), .handleFind = true});
  }
  return false;
}

// Takes the player to the run that was just started, and ignores calls for other runs. A request
// without an answer has an empty aveId, so it does not match a run that has an id.
void AvEStore::GoToPendingJoin(const AvE::AvEData& run) {
  if (!pendingJoin || pendingJoin->aveId != run.aveId) return;
  // Emptied before the battle check below, so a pending join is used at most once. A player who is
  // fighting now is not pulled onto the map by a later call.
  const PendingJoin join = *std::exchange(pendingJoin, std::nullopt);
  using ReactiveViewLayer::ViewStateTracker;
  const auto* tracker = ViewStateTracker::Instance();
  // The player has begun a battle while waiting, and can enter the map afterwards.
  if (tracker && tracker->CurrentState().GMode == ViewStateTracker::GameMode::Combat) return;
  Dispatcher::Dispatch(AvE::TransitionToAvE{join.aveId, join.instanceId});
}

// ---- Entering a map

void AvEStore::OnTransitionToAvE(const AvE::TransitionToAvE& action) {
  const Run run = Manager().GetAvEData(action.aveId);
  // For an unknown run the preview flags and the commander selection stay as they are, and just
  // the map is opened.
  if (!run) return FadeToBlackAndTransitionToInstance(action.instanceId);
  AvEState& state = MutableState();
  const bool isParticipant = AvEUtils::IsLocalPlayerParticipating(*run);
  // With two slots per squad, an outsider who opens a squad of one can join, and one who opens a
  // squad of two cannot. A participant of the run gets false for each of its squads, including
  // those with free slots.
  const bool canJoin = !isParticipant && !AvEUtils::IsFull(*run, action.instanceId);
  // Players on probation get the preview even of a full squad. VerifyCanJoin still declines their
  // attempt to join.
  state.IsPreviewingInstance = canJoin || !LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod();
  state.IsJoiningInstance = false;
  // Commanders locked in during an earlier visit must not count for this preview.
  if (state.IsPreviewingInstance) state.HasSelectedCommanders = false;
  if (isParticipant) {
    if (const auto channel = AvEUtils::GetAvEChatChannel(action.instanceId)) {
      Dispatcher::Dispatch(SocialActivity::SelectChannelAction{channel->ID});
    }
  } else if (const auto* difficulty = AvEUtils::GetDifficultyConfig(run->aveConfigId)) {
    state.SelectableCommanderInfos = AvEUtils::GetValidCommanders(*difficulty);
    state.SelectedCommanderIds.clear();
    // The limit is cut to the length of the list, so the loop cannot read past its end.
    // Unavailable commanders use up a place: with a limit of 2 and the second one unavailable,
    // just the first is preselected.
    const auto count =
        std::min(state.SelectableCommanderInfos.size(), static_cast<std::size_t>(difficulty->maxCommanders));
    for (std::size_t i = 0; i < count; ++i) {
      const auto& commander = state.SelectableCommanderInfos[i];
      if (commander.isAvailable) state.SelectedCommanderIds.push_back(commander.commanderId);
    }
  }
  Dispatcher::Dispatch(SocialActivity::SelectMiniChatModeAction{SocialActivity::ModeType::ALLIANCE});
  FadeToBlackAndTransitionToInstance(action.instanceId);
}

// The transition removes the loading screen at its end. If none can begin, this function does so.
void AvEStore::FadeToBlackAndTransitionToInstance(const std::string& instanceId) {
  constexpr int kFadeOutMS = 300;
  const auto showLoadingScreen = [](bool isShown) {
    auto* windows = Hux::WindowManager::Instance();
    if (windows) windows->ShowLoadingScreen(isShown, VisualTransitionCog::kLoadingReason);
  };
  showLoadingScreen(true);
  if (auto* screen = Hux::LoadingScreen::Instance()) screen->FadeIn(VisualTransitionCog::kFadeDuration);
  // The callback runs after this function has returned, so it holds its own copy of the id.
  Hux::Coroutines::SetTimeout(
      [instanceId, showLoadingScreen] {
        // Looked up after the delay, because another transition may have begun during the fade.
        GameModeCog* modes = GameModeCog::GetInstance();
        if (!modes || modes->IsTransitioning()) return showLoadingScreen(false);
        modes->TransitionTo(GameModeCog::MODE_AVE, AvEModeInitData{instanceId, ""});
      },
      kFadeOutMS);
}

void AvEStore::OnReturnToMyInstance(const AvE::ReturnToMyInstance&) {
  const Run& run = GetState()->AvEData;
  // An unknown run and a run without the local player both give an empty id, and the player stays
  // on the current map.
  const std::string id = run ? AvEUtils::GetInstanceIdWithLocalParticipant(*run) : "";
  if (id.empty()) return log.Error("Failed to find instance for local player");
  FadeToBlackAndTransitionToInstance(id);
}

// ---- Looking at squads before joining one

void AvEStore::OnSwitchMapPreview(const AvE::SwitchMapPreview& action) {
  const AvEState& state = *GetState();
  // The map must not change while a join is under way, and the code below needs both the map and
  // its run.
  if (state.IsJoiningInstance || !state.InstanceData || !state.AvEData) return;
  // Copied, because the store may hold another map by the time the answer arrives.
  const std::string shownId = state.InstanceData->_id;
  const auto& ids = state.AvEData->instanceIds;
  const auto count = static_cast<std::int32_t>(ids.size());
  // For an id that is not in the list, find returns the end, which makes the index equal to count.
  const auto index = static_cast<std::int32_t>(std::ranges::find(ids, shownId) - ids.begin());
  if (index == count) return;
  // Wraps around at both ends. With 3 squads, a step of -1 from index 0 gives (0 - 1 + 3) % 3 = 2,
  // and a step of 1 from index 2 gives 6 % 3 = 0. Adding count keeps the sum from going negative
  // on a step back.
  const auto next = static_cast<std::size_t>((index + action.direction + count) % count);
  Manager().FetchInstance(ids[next], [shownId](const std::string&, const InstancePtr& instance) {
    if (!instance || AvEUtils::ActiveInstanceId() != shownId) return;  // the player may have moved on
    Dispatcher::Dispatch(AvE::SetInstanceData{instance});
  });
}

void AvEStore::OnShowCommanderSelect(const AvE::ShowCommanderSelect&) {
  const AvEState& state = *GetState();
  AvECommanderSelectControllerView::Open(state.InstanceData, state.SelectableCommanderInfos,
                                         state.SelectedCommanderIds);
}

void AvEStore::OnConfirmCommanderSelection(const AvE::ConfirmCommanderSelection& action) {
  // Replaces the preselection made on entering the map. Join sends this list to the backend.
  MutableState().SelectedCommanderIds = action.commanderIds;
  Notify();
}

void AvEStore::OnLockInCommanders(const AvE::LockInCommanders&) {
  MutableState().HasSelectedCommanders = true;
  Notify();
}

// ---- Joining

bool AvEStore::VerifyCanJoin() {
  const AvEState& state = *GetState();
  // A second tap during a join is dropped without a message. The checks below and Join dereference
  // InstanceData and rely on this line.
  if (state.IsJoiningInstance || !state.InstanceData || !state.AvEData) return false;
  if (!AvEUtils::IsFeatureUnlocked()) return Decline(AvEUtils::FeatureLockText());
  if (AvEUtils::IsFull(*state.AvEData, state.InstanceData->_id)) return Decline("ID_AVE_TEAM_FULL");
  if (state.SelectedCommanderIds.empty()) return Decline("ID_AVE_NO_VALID_COMMANDERS");
  if (!LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod()) return Decline("ID_AVE_NEW_MEMBER_PROBATION_WARNING");
  return true;
}

void AvEStore::OnJoinCurrentInstance(const AvE::JoinCurrentInstance&) {
  if (VerifyCanJoin()) Join();
}

// Call it only after VerifyCanJoin, which makes sure that there is a map and that no other join is
// running.
void AvEStore::Join() {
  AvEState& state = MutableState();
  // Set before the request goes out, so that the next tap is already refused.
  state.IsJoiningInstance = true;
  const std::string id = state.InstanceData->_id;
  Manager().Join(id, state.SelectedCommanderIds, [this, id](const std::string& error) {
    // Cleared on success and on failure, or VerifyCanJoin would go on refusing.
    MutableState().IsJoiningInstance = false;
    if (!error.empty()) {
      FloatingTextManager::SpawnTextUI(error);
      return Notify();
    }
    MutableState().IsPreviewingInstance = false;
    // The player may have gone elsewhere while waiting, and then the HUD must stay as it is.
    if (AvEUtils::ActiveInstanceId() == id) NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::AvE);
    // Sent after both flags have changed, so handlers that read the state find the player joined.
    Dispatcher::Dispatch(AvE::InstanceJoined());
    Notify();
  });
  Notify();
}

// ---- Entering and leaving the mode

void AvEStore::OnIntroTransitionComplete(const AvE::IntroTransitionComplete&) {
  if (!GetState()->InstanceData) log.Error("No instance data.  Something is very wrong.");
}

// Sends at most one action, for the first island with a matching reward. Within one island a unit
// buff goes before action points, but an earlier island with action points wins over a later one
// with a buff.
static void NotifyTutorialOfRewards(const AvE::InstanceData& instance) {
  for (const AvE::NodeData& node : instance.nodes) {
    if (AvEUtils::HasRewards(node, AvE::RewardType::TeamBuff, "Units")) {
      return Dispatcher::Dispatch(AvE::MiniBossReward());
    }
    if (AvEUtils::HasRewards(node, AvE::RewardType::ActionPoints)) return Dispatcher::Dispatch(AvE::SupplyReward());
  }
}

void AvEStore::OnModeReady(const AvE::ModeReady&) {
  // These handlers stay attached until HandleModeShutdown removes the same two, so each ModeReady
  // needs its ModeShutdown.
  NoxTimeManager::Instance().OnUpdate += {this, &AvEStore::OnUpdate};
  NoxTimeManager::Instance().OnHuxTick += {this, &AvEStore::OncePerSecond};
  if (const InstancePtr instance = GetState()->InstanceData) NotifyTutorialOfRewards(*instance);
}

void AvEStore::HandleModeShutdown(const AvE::ModeShutdown&) {
  MutableState().ActiveCombatId.clear();
  MutableState().ActiveCombatPos = HexPos::Invalid;
  MutableState().renderState = RenderState::Normal;  // not reset by an overview that closed before its window existed
  NoxTimeManager::Instance().OnUpdate -= {this, &AvEStore::OnUpdate};
  NoxTimeManager::Instance().OnHuxTick -= {this, &AvEStore::OncePerSecond};
  ClearSelectionAndTooltip();
}

void AvEStore::OnTransitionFromCombat(const AvE::TransitionFromCombat& action) {
  // Lifted before the map from the combat is handed over, which goes straight to the handler
  // instead of through the dispatcher.
  SuppressUpdates = false;
  OnSetInstanceData({action.instanceData});
}
