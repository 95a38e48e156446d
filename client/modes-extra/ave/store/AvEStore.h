#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/modes-extra/ave/data/AvEActions.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/view/Store.h"

namespace ArmySelect {
struct TryToHealCommander;
}
namespace Hux {
class WindowInfo;
}
struct CameraDragStart;
struct ClearSelectionAction;
struct ContinentContextChanged;
struct MenuItemData;
struct MenuItemTapped;
struct WorldTouchTapped;

enum class AvEViewState { Invalid, Default, CommanderSelect, TeamSelect, Locked, TeamComplete, OtherSquad, Ended };
enum class AvERenderState { Normal, Capture };  // Capture: while taking a picture of the map
enum class AvETravelerState { Enroute, Combat, Returning };
enum class AvEAttackRadiusStyle { Always, PreviewMove, Never, Count };
enum class AvEAttackTargetStyle { Reticle, Outline, None, Count };
enum class AvEVineStyle { Always, LocalOnly, None, Count };

// An attacker who flies to an island, and back unless the battle is won. Times are in seconds, as in
// engine::time::Scene.
struct AvETravelerData {
  float travelStartTime = 0, travelEndTime = 0;
  HexPos canpPos;    // start
  HexPos targetPos;  // destination
  float returnStartTime = 0, returnEndTime = 0;
  std::string combatId;
  std::int64_t uid = 0;
  AvETravelerState state = AvETravelerState::Enroute;
};

struct AvEState {
  // The replay of what happened on the map while the player was away, moment by moment.
  struct ReplayState {
    std::string instanceId;             // the map
    std::vector<std::int32_t> moments;  // timestamps; the first is when the player left
    std::vector<float> momentTimes;     // seconds for which each moment is shown
    std::int32_t currentIndex = 0;
    float nextIndexTime = 0;  // when the next moment begins, as in engine::time::Game; 0: paused
  };

  std::string ActiveCombatId;                       // the battle that the player is about to join; empty: none
  HexPos ActiveCombatPos = HexPos::Invalid;         // island of the active battle
  std::shared_ptr<AvE::AvEData> AvEData;            // the map's run; null if unknown
  std::shared_ptr<AvE::InstanceData> InstanceData;  // the map on display; null: none
  std::int32_t SelectedNodeId = -1;                 // -1: none
  std::int32_t NextCombatNodeId = -1;               // the island to attack, while the player chooses an army
  std::int32_t NextCombatNPCIndex = -1;             // index of the enemy to attack on that island
  bool DebugClearNodes = false;                     // for developers: a tap wins an island
  AvEVineStyle VineStyle = AvEVineStyle::Always;
  AvEAttackRadiusStyle AttackRadiusStyle = AvEAttackRadiusStyle::Always;
  AvEAttackTargetStyle AttackTargetStyle = AvEAttackTargetStyle::Reticle;
  bool IsProgressTooltipVisible = false;
  bool IsJoiningInstance = false;     // waiting for the backend's response
  bool IsPreviewingInstance = false;  // the player has not joined yet
  bool HasSelectedCommanders = false;
  std::vector<ArmySelect::CommanderInfo> SelectableCommanderInfos;
  std::vector<std::string> SelectedCommanderIds;
  WorldShared::HexGrid<std::optional<AvE::VariationData>> variationMap;  // position, rotation and scale of each island
  WorldShared::HexGrid<std::uint8_t> openNodeMap;                        // 1 where there is an island
  std::vector<AvETravelerData> travelers;
  AvERenderState renderState = AvERenderState::Normal;
  std::optional<ReplayState> replayState;

  bool IsNodeSelected() const { return SelectedNodeId != -1; }
  bool IsReplaying() const { return replayState.has_value(); }
  std::int32_t ReplayTS() const;  // timestamp of the replay's current moment; -1 without a replay
  float ReplayMomentDuration() const;
  AvEViewState ViewState() const;
  // Returns position, rotation and scale of the island at `pos`; null if there is none.
  const AvE::VariationData* VariationAt(HexPos pos) const {
    const bool exists = variationMap.Contains(pos.q, pos.r) && variationMap.At(pos.q, pos.r);
    return exists ? &*variationMap.At(pos.q, pos.r) : nullptr;
  }
};

// Holds the state of the map on display, and handles the player's actions there. The state is changed in place, so a
// view that reacts to changes has to remember the last value that it has shown.
class AvEStore : public ReactiveViewLayer::Store<AvEStore, AvEState> {
 public:
  using ViewState = AvEViewState;
  using RenderState = AvERenderState;
  using TravelerState = AvETravelerState;
  using TravelerData = AvETravelerData;
  using AttackRadiusStyle = AvEAttackRadiusStyle;
  using AttackTargetStyle = AvEAttackTargetStyle;
  using VineStyle = AvEVineStyle;

  AvEStore();

  void SetRenderState(RenderState state);

 private:
  using Run = AvEManager::Run;
  using InstancePtr = AvEManager::Instance;
  struct PendingJoin {
    std::string aveId, instanceId;
  };

  static AvEManager& Manager();  // call only after sign-in
  // Returns a callback for changes that are shown before the backend has answered. After an error, it tells the player
  // and fetches the map again.
  static AvEManager::OnDone FetchAgainOnError(const std::string& instanceId);

  // ==== Selection and updates: AvEStore.cpp
  void OnContinentContextChanged(const ContinentContextChanged&);  // starts listening to the managers, once
  void OnCameraDragStart(const CameraDragStart&);
  void OnClearSelection(const ClearSelectionAction&);
  void OnToggleProgressTooltip(const AvE::ToggleProgressTooltip&);
  void OnWindowOpen(const std::shared_ptr<Hux::WindowInfo>&);
  void HideProgressTooltip();
  void ClearSelectionAndTooltip();
  void OnUpdate();       // called in each frame while the mode runs
  void OncePerSecond();  // called while the mode runs

  // ==== Map data and flying commanders: AvEStoreInstance.cpp
  void OnSetInstanceData(const AvE::SetInstanceData& action);
  void UpdateInstanceData(const InstancePtr& instance);  // the caller must notify listeners
  void OnNewNodeDiscovered(const AvE::NodeData& node);
  void UpdateVariationData(const AvE::InstanceData& instance);
  void CreateTravelersIfNeeded();
  void UpdateTravelers();
  void OnInstanceUpdated(const InstancePtr& instance);
  void OnInstanceRemoved(const std::string& instanceId);
  void ClearInstance();
  void OnAvECreated(const Run& run);
  bool ReplaceRun(const Run& run);
  void OnAvEUpdated(const Run& run);
  void OnAvEResolved(const Run& run);
  void OnAllianceChanged(const std::shared_ptr<Hux::Zentro::Alliance>&);
  void OnCombatAdded(const std::shared_ptr<const CombatInstanceData>& combat);
  void TryToJoinActiveCombat();
  void CheckPurchasesRefresh();

  // ==== Interaction with islands: AvEStoreInteraction.cpp
  void OnWorldTouchTapped(const WorldTouchTapped& action);
  void OnMenuItemTapped(const MenuItemTapped& action);
  void HandleDisabledMenuItemTap(const MenuItemData& item);
  void ShowNodeLog(std::int32_t nodeId);
  void OnInteractWithNode(const AvE::InteractWithNode& action);
  bool VerifyCanInteract(const AvE::NodeData& node);
  void HandleNPCAction(const AvE::NodeData& node);
  void ShowMarchBuilder(const AvE::NodeData& node);
  void OnStartAvEBattle(const StartAvEBattle& action);
  void ShowNoActionsOrStartCombat(const std::string& commanderId, const std::string& deckId);
  void CloseMarchBuilderAndStartCombat(const std::string& commanderId, const std::string& deckId);
  void OnCombatStarted(const AvEAPI::StartCombatResponse& reply, std::int32_t nodeId, std::int32_t npcIndex);
  void GiveUpActiveCombat(const std::string& combatId);
  void OnClaimCrateResponse(const std::string& error, const InstancePtr& instance);
  void OnClaimTowerResponse(const std::string& error, const InstancePtr& instance);
  void OnClaimed(const char* alreadyClaimedText, const std::string& error, const InstancePtr& instance);
  void OnActivateTower(const AvE::ActivateTower& action);
  void OnShareAvEHex(const AvE::ShareAvEHex& action);
  void OnBookmark(const AvE::BookmarkAvEHex& action);
  void DebugClearNode(std::int32_t nodeId);

  // ==== Replay: AvEStoreReplay.cpp
  void OnStartReplay(const AvE::StartReplay& action);
  void OnPlayReplay(const AvE::PlayReplay&);
  void OnPauseReplay(const AvE::PauseReplay&);
  void OnStepReplay(const AvE::StepReplay& action);
  void UpdateReplay();

  // ==== Starting, joining and leaving runs: AvEStoreJoin.cpp
  void OnTryToStartAvE(const AvE::TryToStartAvE& action);
  bool VerifyCanStart(const AvE::AvEDifficultyConfig& difficulty);
  void GoToPendingJoin(const AvE::AvEData& run);  // enters `run` if the player has just started it
  void OnTransitionToAvE(const AvE::TransitionToAvE& action);
  void FadeToBlackAndTransitionToInstance(const std::string& instanceId);
  void OnSwitchMapPreview(const AvE::SwitchMapPreview& action);
  void OnShowCommanderSelect(const AvE::ShowCommanderSelect&);
  void OnConfirmCommanderSelection(const AvE::ConfirmCommanderSelection& action);
  void OnLockInCommanders(const AvE::LockInCommanders&);
  void OnJoinCurrentInstance(const AvE::JoinCurrentInstance&);
  bool VerifyCanJoin();
  void Join();
  void OnReturnToMyInstance(const AvE::ReturnToMyInstance&);
  void OnIntroTransitionComplete(const AvE::IntroTransitionComplete&);
  void OnModeReady(const AvE::ModeReady&);
  void HandleModeShutdown(const AvE::ModeShutdown&);
  void OnTransitionFromCombat(const AvE::TransitionFromCombat& action);

  // ==== Healing, decks and action points: AvEStoreHealing.cpp
  struct HealPrice {
    std::int32_t points = 0;
    bool isMissing = false;  // the player has too few points
  };
  HealPrice GetHealPrice(const std::string& commanderId) const;
  void Heal(const std::string& instanceId, const std::string& commanderId, const HealPrice& price);
  void OnTryToHealCommander(const ArmySelect::TryToHealCommander& action);
  void ShowHealPrompt(const std::string& commanderId, const std::string& deckId);  // offers healing before a battle
  void OnHealCommanderComplete(const std::string& commanderId);
  void ShowNoActionPointsModal(std::int32_t needed, const Hux::Action<>& onComplete);  // onComplete: called on success
  void OnEditDeck(const AvE::EditDeck& action);
  void OnReplaceDeckSlot(const AvE::ReplaceDeckSlot& action);

  // ==== Rewards, and the windows that show them: AvEStoreRewards.cpp
  void OnGuitarPickTapped(const AvE::GuitarPickTapped& action);
  void ShowBuffGainedFeedback(const std::vector<std::pair<std::string, std::int32_t>>& gained);
  static std::string GetMessage(const std::string& key, std::int32_t amount);
  void OnClaimNodeRewards(const AvE::ClaimNodeRewards& action);
  void OnShowRewardOptions(const AvE::ShowRewardOptions& action);
  void ShowRewardOptions(const AvE::NodeData& node);
  void OnBuffSelected(std::int32_t nodeId, std::int32_t index);
  void OnSelectReward(const AvE::SelectReward& action);
  void ShowStrongTroopBuffPromptIfNotInDeck(const InstancePtr& instance, const AvE::RewardOptionData& option);
  void OnShowBuffs(const AvE::ShowBuffs& action);
  void OnShowOverview(const AvE::ShowOverview& action);
  void OnShowHistory(const AvE::ShowHistory&);

  bool isListening_ = false;     // already listens to the managers
  bool SuppressUpdates = false;  // the map stays as it is while the player fights
  bool hasRequestedPurchasesRefresh = false;
  std::optional<PendingJoin> pendingJoin;
};
