// Interaction with islands, up to the start of a battle.
#include <algorithm>
#include <utility>

#include "client/army/march/MarchActions.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/runtime/Coroutines.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEBookmarksView.h"
#include "client/modes-extra/ave/screens/AvENodeLogModalView.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/modes/GameModeCog.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/world/ObjectData.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/hud/radial/MenuItemData.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/input/WorldTouchActions.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using AvE::NodeStatus;
using AvE::NodeType;
using ReactiveViewLayer::Dispatcher;

// Callers pass text IDs, errors that came with a reply, and plain English.
static void NotifyPlayer(const std::string& text) { FloatingTextManager::SpawnTextUI(text); }

// ---- Choosing an island

static void NotifyTutorial(NodeType type) {
  switch (type) {
    case NodeType::SupplyCrate: return Dispatcher::Dispatch(AvE::SupplyTapped());
    case NodeType::MiniBoss: return Dispatcher::Dispatch(AvE::MiniBossTapped());
    case NodeType::Tower: return Dispatcher::Dispatch(AvE::TowerTapped());
    default: return;
  }
}

// A tap on an island selects it, and a tap anywhere else clears the selection. Taps on islands are
// ignored during a mode transition, and picks and debug clearing take over the tap without
// changing the selection.
void AvEStore::OnWorldTouchTapped(const WorldTouchTapped& action) {
  AvEState& state = MutableState();
  state.IsProgressTooltipVisible = false;
  // Copied rather than referenced, because NotifyTutorial dispatches an action while node still
  // points into this map.
  const InstancePtr instance = state.InstanceData;
  const AvE::NodeData* node = nullptr;
  if (action.hitInfo.type == WorldObjectType::AvENode && instance) {
    if (WylGameplay::GameModeCog::IsTransitioning()) return;
    AudioClick::Play();
    // Text that is not a number becomes -1, the same value that stands for no selection.
    node = instance->FindNode(engine::TextToInteger<std::int32_t>(action.hitInfo.id).value_or(-1));
  }
  if (node) {
    if (AvEUtils::GetActiveParticipant() && AvEUtils::GetPickType(*node) != AvEPickType::None) {
      return Dispatcher::Dispatch(AvE::GuitarPickTapped{node->nodeId});
    }
    if (state.DebugClearNodes) return DebugClearNode(node->nodeId);
    // A second tap on the selected island deselects it: with 7 selected, tapping 7 gives -1 and
    // tapping 9 gives 9. The tutorial hears of new selections only.
    if (node->nodeId == state.SelectedNodeId) {
      node = nullptr;
    } else {
      NotifyTutorial(node->type);
    }
  }
  state.SelectedNodeId = node ? node->nodeId : -1;
  Notify();
}

// ---- Island menu

void AvEStore::OnMenuItemTapped(const MenuItemTapped& action) {
  if (!GetState()->InstanceData) return;  // the tap was in the menu of the continent's map
  if (!action.data.enabled) return HandleDisabledMenuItemTap(action.data);
  const std::int32_t id = GetState()->SelectedNodeId;
  // The four entries share one action. What happens is decided in OnInteractWithNode from the
  // island's contents, not from the entry's name.
  if (action.name == "AvEMove" || action.name == "AvEAttack" || action.name == "AvEClaim" || action.name == "AvEWatch")
    return Dispatcher::Dispatch(AvE::InteractWithNode{id});
  if (action.name == "AvEShare") return Dispatcher::Dispatch(AvE::ShareAvEHex{id});
  if (action.name == "AvEBookmark") return Dispatcher::Dispatch(AvE::BookmarkAvEHex{id});
  if (action.name == "AvELog") ShowNodeLog(id);
}

void AvEStore::HandleDisabledMenuItemTap(const MenuItemData& item) {
  // Other kinds of disabled entries get no explanation.
  if (item.disableType != MenuItemData::DisableType::SoftMaintenace) return;
  GenericModal::OpenSingle({}, "ID_MAINTENANCE_ATTACKS_DISABLED", "ID_OK", {}, GenericModal::StyleColor::Primary);
}

void AvEStore::ShowNodeLog(std::int32_t nodeId) {
  const InstancePtr& instance = GetState()->InstanceData;
  const AvE::NodeData* node = instance ? instance->FindNode(nodeId) : nullptr;
  // The map is passed along with the node because the node is part of it.
  if (node) AvENodeLogModalView::Open({instance, node});
}

void AvEStore::OnShareAvEHex(const AvE::ShareAvEHex& action) {
  if (const InstancePtr& instance = GetState()->InstanceData) {
    Manager().ShareAvEHex(LocalPlayerUtils::cid(), instance->_id, action.nodeId);
  }
  ClearSelectionAndTooltip();
}

// Uses the selected island and not the ID in the action; the menu fills that ID from the
// selection, so the two agree there. The selection must therefore be cleared last.
void AvEStore::OnBookmark(const AvE::BookmarkAvEHex&) {
  const InstancePtr& instance = GetState()->InstanceData;
  const AvE::NodeData* node = instance ? instance->FindNode(GetState()->SelectedNodeId) : nullptr;
  if (node) {
    AvEBookmarksView::Properties bookmark;
    bookmark.pos = node->pos;
    bookmark.instanceId = instance->_id;
    AvEBookmarksView::Open(std::move(bookmark));
  }
  ClearSelectionAndTooltip();
}

// ---- Claiming

void AvEStore::OnInteractWithNode(const AvE::InteractWithNode& action) {
  const InstancePtr instance = GetState()->InstanceData;
  AvE::NodeData* node = instance ? instance->FindNode(action.nodeId) : nullptr;
  if (!node || !VerifyCanInteract(*node)) return;
  // Enemies are checked before the type, so a crate or tower with entries in npcData leads to a
  // battle and not to a claim.
  if (!node->npcData.empty()) {
    HandleNPCAction(*node);
  } else if (node->type == NodeType::SupplyCrate) {
    // Marked before the backend answers, so the island looks claimed at once and VerifyCanInteract
    // turns down a second tap. If the claim fails, OnClaimed fetches the real state.
    node->status = NodeStatus::Cleared;
    Manager().ClaimCrate(instance->_id, node->nodeId, {this, &AvEStore::OnClaimCrateResponse});
  } else if (node->type == NodeType::Tower) {
    node->status = NodeStatus::Cleared;
    Manager().ClaimTower(instance->_id, node->nodeId, {this, &AvEStore::OnClaimTowerResponse});
  }
  ClearSelectionAndTooltip();
}

// After a victory, players must choose their reward before the next battle.
bool AvEStore::VerifyCanInteract(const AvE::NodeData& node) {
  // Islands that are neither Revealed nor Actionable, such as cleared ones, are refused without a
  // message.
  if (node.status == NodeStatus::Revealed) NotifyPlayer("ID_AVE_NODE_INACCESSIBLE");
  if (node.status != NodeStatus::Actionable) return false;
  const bool isBattle = node.IsNormalCombat() || node.type == NodeType::Boss || node.type == NodeType::MiniBoss;
  const auto pending = AvEUtils::FindCombatRewardOptionsForLocalPlayer(*GetState()->InstanceData);
  // Crates and towers can be claimed while a reward is pending. For battles, the camera is sent to
  // the hex where the reward waits.
  if (!isBattle || !pending) return true;
  NotifyPlayer("ID_AVE_MUST_CHOOSE_COMBAT_REWARD");
  ClearSelectionAndTooltip();
  Dispatcher::Dispatch(CenterOnAvEHex{*pending});
  return false;
}

void AvEStore::OnClaimCrateResponse(const std::string& error, const InstancePtr& instance) {
  OnClaimed("ID_AVE_CRATE_ALREADY_CLAIMED", error, instance);
}
void AvEStore::OnClaimTowerResponse(const std::string& error, const InstancePtr& instance) {
  OnClaimed("ID_AVE_TOWER_ALREADY_CLAIMED", error, instance);
}

// The response contains a map only if another player has claimed the island first. After an error the map is fetched
// again, because the local one already shows the island as claimed.
void AvEStore::OnClaimed(const char* alreadyClaimedText, const std::string& error, const InstancePtr& instance) {
  // The player may have left or changed the map before the reply arrives, hence the checks of the
  // stored map. A plain success needs no work, because the island was marked as claimed
  // beforehand.
  const InstancePtr& shownInstance = GetState()->InstanceData;
  if (!error.empty()) {
    NotifyPlayer(error);
    if (shownInstance) Manager().FetchInstance(shownInstance->_id, {});
  } else if (instance && shownInstance && instance->_id == shownInstance->_id) {
    NotifyPlayer(alreadyClaimedText);
    UpdateInstanceData(instance);
    Notify();
  }
}

void AvEStore::OnActivateTower(const AvE::ActivateTower& action) {
  const InstancePtr& instance = GetState()->InstanceData;
  const AvE::NodeData* node = instance ? instance->FindNode(action.nodeIndex) : nullptr;
  // Unlike OnInteractWithNode, this neither marks the island locally nor handles the reply, and it
  // gives no message if the island is not Actionable.
  if (node && node->status == NodeStatus::Actionable) Manager().ClaimTower(instance->_id, node->nodeId, {});
}

// ---- Choosing an army

void AvEStore::HandleNPCAction(const AvE::NodeData& node) {
  const InstancePtr instance = GetState()->InstanceData;
  // Checked before the player's own battles, so that someone who is already fighting can still
  // watch another battle.
  if (const std::string combatId = AvEUtils::GetFirstCombatId(node); !combatId.empty()) {
    return Hux::Zentro::Hub::Find<CombatManager>()->JoinCombat(combatId, /*observer=*/true, /*positionHash=*/0);
  }
  // Searches the whole map, because a player may fight only one battle at a time. ActiveCombatId
  // also blocks a new one while the player is waiting to enter.
  const bool isFighting = std::ranges::any_of(instance->nodes, [](const AvE::NodeData& each) {
    return engine::Contains(each.npcData, LocalPlayerUtils::uid(), &AvE::NPCData::attacker);
  });
  if (isFighting || !GetState()->ActiveCombatId.empty()) return NotifyPlayer("ID_AVE_ALREADY_IN_COMBAT");
  const auto* player = AvEUtils::GetActiveParticipant();
  if (!player) return;
  if (AvEUtils::IsNodeInRange(*instance, player->pos, node.pos)) return ShowMarchBuilder(node);
  // The map may change while the dialog is open.
  const auto onConfirmed = [this, id = instance->_id, nodeId = node.nodeId](bool) {
    // Looked up again by ID, because the node passed in belongs to the map as it was when the
    // dialog opened.
    const AvE::NodeData* target =
        AvEUtils::ActiveInstanceId() == id ? GetState()->InstanceData->FindNode(nodeId) : nullptr;
    if (target) ShowMarchBuilder(*target);
  };
  GenericModal::OpenSingle("ID_AVE_LONG_RANGE_ATTACK", "ID_AVE_LONG_RANGE_ATTACK_DESC", "ID_OK", onConfirmed,
                           GenericModal::StyleColor::Primary);
}

// Lets the player choose an army against the island's first available enemy.
void AvEStore::ShowMarchBuilder(const AvE::NodeData& node) {
  // A negative index means that no enemy is free. This can happen although the caller found no
  // battle, since the dialog may have been open for a while.
  const std::int32_t npcIndex = AvEUtils::GetFirstAvailableNPCIndex(node);
  if (npcIndex < 0) return NotifyPlayer("ID_AVE_NODE_ALREADY_IN_COMBAT");
  const AvE::InstanceData& instance = *GetState()->InstanceData;
  const AvE::NPCData& enemy = node.npcData.at(npcIndex);
  const AvENPCConfig* row = AvEUtils::GetNPCConfig(enemy.npcId);
  const auto* difficulty = AvEUtils::GetDifficultyConfig(instance.aveConfigId);
  const auto* player = AvEUtils::GetActiveParticipant();
  if (!row || !difficulty || !player) return;

  // The march builder takes a world object as its target, so one is put together here from the
  // enemy's config row and the island's position.
  auto army = std::make_shared<WorldShared::ObjectData>(WorldShared::ObjectType::Attackable, "", "", "", node.pos);
  army->commanderId = row->commanderId;
  army->commanderLv = row->commanderLv;
  army->armyPower = AvEUtils::CalculateArmyPower(node, *row, *difficulty);
  army->lootData.emplace()[LocalPlayerUtils::Faction()] = row->combatRewards;
  auto target = std::make_shared<ArmySelect::TargetInfo>();
  target->type = ArmySelect::TargetType::AvE;
  target->obj = std::move(army);
  target->pos = HexPos::Invalid;
  target->additionalBuffs = AvEUtils::GetBuffsByFilterId(instance);
  if (enemy.commanderHealth > 0) target->health = enemy.commanderHealth;

  // Remembers the chosen enemy until CloseMarchBuilderAndStartCombat uses it, because
  // StartAvEBattle brings back only the commander and the deck.
  MutableState().NextCombatNodeId = node.nodeId;
  MutableState().NextCombatNPCIndex = npcIndex;
  std::vector<std::string> commanderIds;
  for (const auto& [id, commander] : player->commanders) commanderIds.push_back(id);
  Dispatcher::Dispatch(
      MarchBuilder::ShowMarchBuilder{std::move(target), std::move(commanderIds), {std::string(AvEUtils::kAvEDeckId)}});
}

// ---- Starting the battle

void AvEStore::OnStartAvEBattle(const StartAvEBattle& action) {
  const auto* player = AvEUtils::GetActiveParticipant();
  if (!player) return;
  // With a threshold of 0.5, a commander at 0 is refused, one at 0.3 leads to the heal prompt, and
  // one at exactly 0.5 goes straight on.
  const float health = AvEUtils::GetCommanderHealth(*player, action.commanderId);
  if (health <= 0) {
    NotifyPlayer("ID_AVE_COMMANDER_INJURED");
    WylGameplay::AudioManager::Play("ui_error");
  } else if (health < BalanceDataFacade::Instance().ave().healPromptThreshold) {
    ShowHealPrompt(action.commanderId, action.deckId);
  } else {
    ShowNoActionsOrStartCombat(action.commanderId, action.deckId);
  }
}

void AvEStore::ShowNoActionsOrStartCombat(const std::string& commanderId, const std::string& deckId) {
  const auto state = GetState();
  const InstancePtr& instance = state->InstanceData;
  const AvE::NodeData* node = instance ? instance->FindNode(state->NextCombatNodeId) : nullptr;
  const auto* player = AvEUtils::GetActiveParticipant();
  if (!node || !player) return;
  // The cost depends on whether the island is in range of the player's current position, so it is
  // worked out now and not when the march builder opened.
  const std::int32_t cost = AvERules::ActionsToAttack(AvEUtils::IsNodeInRange(*instance, player->pos, node->pos));
  const auto* participant = state->AvEData ? AvEUtils::GetParticipant(*state->AvEData, player->uid) : nullptr;
  // With a cost of 20 and 15 actions available, 5 are missing and the modal opens; with 25
  // available the result is -5 and the battle starts. A player not found in the run counts as
  // missing none.
  const std::int32_t missingActions =
      participant ? cost - AvEUtils::GetAvailableActions(*state->AvEData, participant) : 0;
  if (missingActions <= 0) return CloseMarchBuilderAndStartCombat(commanderId, deckId);
  ShowNoActionPointsModal(missingActions, [this, id = instance->_id, commanderId, deckId] {
    // The player may have switched maps while the modal was open, and the remembered node ID would
    // then belong to another map.
    if (AvEUtils::ActiveInstanceId() == id) CloseMarchBuilderAndStartCombat(commanderId, deckId);
  });
}

void AvEStore::CloseMarchBuilderAndStartCombat(const std::string& commanderId, const std::string& deckId) {
  AvEState& state = MutableState();
  if (!state.InstanceData) return;
  if (auto* windows = Hux::WindowManager::Instance()) windows->CloseTop(QueltWindowLayer::Popup());
  const std::string id = state.InstanceData->_id;
  // Taking the choice and resetting it in one step keeps it from being used for a second battle.
  // The reply needs the old values, so the callback captures these copies.
  const std::int32_t nodeId = std::exchange(state.NextCombatNodeId, -1);
  const std::int32_t npcIndex = std::exchange(state.NextCombatNPCIndex, -1);
  Manager().StartCombat(id, nodeId, commanderId, deckId, AvEUtils::GetLocalArmyPower(*state.InstanceData, commanderId),
                        [=, this](const std::string& error, const AvEAPI::StartCombatResponse& reply) {
                          // A reply for a map that is no longer active must not touch the current
                          // one. This check also lets OnCombatStarted rely on a stored map.
                          if (!error.empty() || AvEUtils::ActiveInstanceId() != id) return;
                          OnCombatStarted(reply, nodeId, npcIndex);
                        });
}

void AvEStore::OnCombatStarted(const AvEAPI::StartCombatResponse& reply, std::int32_t nodeId, std::int32_t npcIndex) {
  AvEState& state = MutableState();
  // Without a battle ID no battle has begun. The reply may then carry a newer map, which is taken
  // over only if it belongs to the stored one.
  if (reply.battleKnobId.empty()) {
    if (!reply.instanceData || reply.instanceData->_id != state.InstanceData->_id) return;
    NotifyPlayer("ID_AVE_NODE_ALREADY_IN_COMBAT");
    UpdateInstanceData(reply.instanceData);
    return Notify();
  }
  // From here on OnInstanceUpdated ignores new maps, so they cannot overwrite the marks made
  // below. GiveUpActiveCombat or the loading of a null map lifts this.
  SuppressUpdates = true;
  state.ActiveCombatId = reply.battleKnobId;
  if (AvE::NodeData* node = state.InstanceData->FindNode(nodeId)) {
    state.ActiveCombatPos = node->pos;
    // The map may have been replaced since the enemy was chosen, so the index is checked again.
    // std::cmp_less compares the signed index with the unsigned size without converting either.
    if (npcIndex >= 0 && std::cmp_less(npcIndex, node->npcData.size())) {
      AvE::NPCData& enemy = node->npcData[npcIndex];
      // Enters the battle in the local map. CreateTravelersIfNeeded below finds it there and
      // launches the flight, and HandleNPCAction sees that the player is fighting.
      enemy.combatId = reply.battleKnobId;
      enemy.attacker = LocalPlayerUtils::uid();
    }
  }
  CreateTravelersIfNeeded();
  Notify();
  // The push about the battle may have arrived before this response.
  if (const auto combat = Hux::Zentro::Hub::Find<CombatManager>()->GetCombat(reply.battleKnobId, /*fetch=*/false)) {
    OnCombatAdded(combat);
  }
  constexpr int kTimeoutMS = 10'000;
  // The wait is longer than the two seconds after which OnCombatAdded joins. The captured ID ties
  // the timer to this battle, so it cannot end the wait for a later one.
  Hux::Coroutines::SetTimeout([this, id = reply.battleKnobId] { GiveUpActiveCombat(id); }, kTimeoutMS);
}

// Ends the wait for a battle that the player never entered, for example because they left the map. Makes the map update
// again.
void AvEStore::GiveUpActiveCombat(const std::string& combatId) {
  AvEState& state = MutableState();
  if (state.ActiveCombatId != combatId) return;
  // The player is in the battle, so the active ID and the suppression of updates stay in place.
  if (Hux::Zentro::Hub::Find<CombatManager>()->ActiveBattleKnobId() == combatId) return;
  state.ActiveCombatId.clear();
  state.ActiveCombatPos = HexPos::Invalid;
  SuppressUpdates = false;
  NotifyPlayer("ID_AVE_COMBAT_NOT_JOINED");
  // Updates were dropped during the wait and the local map still carries the marks of this battle,
  // so a fresh copy is needed.
  if (state.InstanceData) Manager().FetchInstance(state.InstanceData->_id, {});
  Notify();
}

// ---- For developers

void AvEStore::DebugClearNode(std::int32_t nodeId) {
  const InstancePtr& instance = GetState()->InstanceData;
  const AvE::NodeData* node = instance ? instance->FindNode(nodeId) : nullptr;
  if (!node) return;
  if (node->status == NodeStatus::Cleared) return NotifyPlayer("already cleared");
  if (!AvEUtils::GetActiveParticipant()) return NotifyPlayer("You are not a participant of this instance!");
  // Settles a pending reward by taking its first option, index 0. The request to clear the island
  // goes out right after it, without waiting for a reply.
  if (const auto pending = AvEUtils::FindCombatRewardOptionsForLocalPlayer(*instance)) {
    if (const auto* won = instance->NodeAt(*pending)) Manager().SelectReward(instance->_id, won->nodeId, 0);
  }
  Manager().DebugClearNode(instance->_id, nodeId, [this](const std::string& error) {
    if (!error.empty()) log.Error("Debug Clear Node err=" + error);
  });
}
