/*
 * Draws the HUD over the islands of a running map and decides which menu buttons, overlays and
 * off-screen indicators appear. File-level static objects describe the HUD buttons and the
 * notification badge, while AvEHUD::Render builds the element tree from the store's current
 * instance. Render first rules out a missing or empty instance, and its helpers dereference the
 * instance without testing it again, so they must stay behind that check. The view state, the
 * selected island and the camera mode then decide which helpers add something. The army power is
 * the one value kept between renders, and the listeners set up on mount clear it.
 */
#include "client/modes-extra/ave/hud/AvEHUD.h"

#include <algorithm>
#include <limits>

#include "client/army/CommanderManager.h"
#include "client/combat/session/CombatManager.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/hud/AvEHUDCommanderSidebarView.h"
#include "client/modes-extra/ave/hud/AvENodeInfoOverlay.h"
#include "client/modes-extra/ave/hud/AvENodeOverlay.h"
#include "client/modes-extra/ave/map/AvEOffscreenTargets.h"
#include "client/modes-extra/ave/map/AvEParticipantView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEBriefingRoomControllerView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/sdk/store/GameEntitlementsManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/bookmarks/BookmarkOverlay.h"
#include "client/ui/hud/HUDCloseButtonView.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/hud/radial/MenuUtils.h"
#include "client/ui/hud/radial/RadialMenu.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/Find.h"

using AvE::NodeStatus;
using AvE::NodeType;
using Hux::Zentro::BuffsManager;
using Hux::Zentro::Hub;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;
using ViewState = AvEStore::ViewState;

// ---- HUD buttons

static bool LeadsToIslands() {
  using ReactiveViewLayer::ViewStateTracker;
  // A missing tracker counts as not being in battle, so the button does not depend on the tracker
  // having been created.
  const auto* tracker = ViewStateTracker::Instance();
  const bool isInBattle = tracker && tracker->CurrentState().GMode == ViewStateTracker::GameMode::Combat;
  return NUEUtils::IsNUEIslandComplete() && !AvEUtils::IsModeActive() && !isInBattle;
}
// The condition and the opening action are passed as functions, not as results, because this
// object is built during static initialization, when there is no player state to test yet.
static const HUDScreen briefingRoom({.name = "AvEButton",
                                     .flag = HUDVisibilityFlags::AvEButton,
                                     .feature = FeatureKillManager::AVE,
                                     .element = GameElement::AVE,
                                     .isWanted = &LeadsToIslands,
                                     .badge = NotificationJewel::DisplayValue::AvE,
                                     .badgeX = 36,
                                     .badgeY = 44,
                                     .badgeDepth = 5,
                                     .open = &AvEBriefingRoomControllerView::Open});
static const NUEStatus isBriefingRoomOn("AvEFeatureEnabled",
                                        [] { return !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::AVE); });

static void ShowOverview() {
  // Without an open instance there is no id to send, so pressing the button then does nothing.
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  if (instance) ReactiveViewLayer::Dispatcher::Dispatch(AvE::ShowOverview{instance->aveId});
}
static const HUDScreen overview({.name = "AvEOverview",
                                 .icon = "pic_places",
                                 .text = "ID_AVE_ALL_SQUADS",
                                 .order = 70,
                                 .flag = HUDVisibilityFlags::AvEOverviewButton,
                                 .waitsForSurfaces = false,
                                 .open = &ShowOverview});
static const HUDScreen deck({.name = "AvEDeck",
                             .icon = "pic_swords",
                             .text = "ID_EDIT_DECK",
                             .order = 80,
                             .flag = HUDVisibilityFlags::AvEDeckButton,
                             .waitsForSurfaces = false,
                             .open = [] { ReactiveViewLayer::Dispatcher::Dispatch(AvE::EditDeck()); }});

// Counts what waits for the player: rewards, action points, runs to join, and a new run that the alliance can pay for.
static int CountNotifications() {
  // The early return covers players who cannot use the mode yet: feature locked, or still in the
  // alliance's probation period. They get 0 even if rewards are waiting.
  auto* runs = Hub::Find<AvEManager>();
  if (!runs || !AvEUtils::IsFeatureUnlocked() || !LocalPlayerUtils::HasFulfilledNewMemberProbationPeriod()) return 0;
  int count = AvEUtils::GetLocalUserUnclaimedAvERewardCount();
  const auto& active = runs->ActiveAvEs();
  // A run the player has joined adds its available actions, and a run without the player adds 1 as
  // an invitation. With one unclaimed reward, a joined run with 3 actions and one run not joined,
  // the count is 1 + 3 + 1 = 5.
  for (const auto& run : active) {
    const auto* player = AvEUtils::GetParticipant(*run, LocalPlayerUtils::uid());
    count += player ? AvEUtils::GetAvailableActions(*run, player) : 1;
  }
  // A new run is only suggested while no run is active, and only to alliance members who are
  // allowed to start one.
  if (!active.empty() || !AllianceUtils::IsInAlliance() || !AvEUtils::HasPermissionToStart()) return count;
  const auto* difficulty = AvEUtils::GetSuggestedDifficulty();
  // The comparison adds 1 or 0. A balance equal to the start cost is enough, and without a
  // suggested difficulty nothing is added.
  return count + (difficulty && AllianceUtils::GetLocalAllianceAVECurrency() >= difficulty->startCost.quantity);
}

static const JewelCount notificationCount(NotificationJewel::DisplayValue::AvE, &CountNotifications);

// ---- Rendering

ElementPtr AvEHUD::Render() {
  // The order matters in two places: the close button goes in before the menu flag is tested, so
  // it remains when the other HUD parts are hidden, and the instance check precedes whatever reads
  // nodes.
  auto root = GetComponentRoot();
  const auto& instance = aveState->InstanceData;
  if (!instance || instance->nodes.empty()) return root;
  root->Add(Element<HUDCloseButtonView>("HUDButtonClose", {.renderButton = aveState->IsPreviewingInstance}));
  if (!menuState->IsFlagSet(HUDVisibilityFlags::Other)) return root;
  // GetNode can return null for the selected id, so the helpers below take a pointer and treat
  // null as no selection.
  const Node* selected =
      aveState->IsNodeSelected() ? AvEUtils::GetNode(std::as_const(*instance), aveState->SelectedNodeId) : nullptr;
  // The selected island may have no position in the current map variation. Then the radial menu
  // and the info overlay are left out, but the rest of the map is still drawn.
  const Vector3* island = selected ? FindIslandPosition(selected->pos) : nullptr;
  if (island) AddSelection(*root, *selected, *island);
  auto overlays = root->Add(Group("NodeOverlays"));
  AddMap(*root, *overlays, selected);
  // The close view names the participants on their islands, and the far view replaces that with
  // the strategy icons. AddMap runs before this in both views.
  if (IsNear()) {
    AddParticipantOverlays(*root, selected);
  } else {
    AddStratMap(*root);
  }
  return root;
}

// Registers what makes the cached army power stale: any change of the store, of the commanders or
// of the buffs. ClearArmyPower is a template because these events pass different arguments, which
// it ignores. If the power comes to depend on another source, that source needs a listener here,
// or overlays keep showing the old number.
void AvEHUD::ComponentDidMount() {
  using Hux::Zentro::Buff;
  Listen(AvEStore::Instance().onChanged, &AvEHUD::ClearArmyPower<>);
  Listen<CommanderManager>(&CommanderManager::OnCommandersChange,
                           &AvEHUD::ClearArmyPower<const CommanderManager::CommanderList&>);
  Listen<BuffsManager>(&BuffsManager::OnBuffAdded, &AvEHUD::ClearArmyPower<const Buff&>);
  Listen<BuffsManager>(&BuffsManager::OnBuffRemoved, &AvEHUD::ClearArmyPower<const Buff*>);
}

// The pointer leads into the current store state, so use it only during the render. Callbacks that
// outlive the render copy the vector instead.
const engine::Vector3* AvEHUD::FindIslandPosition(HexPos pos) const {
  const auto* island = aveState->VariationAt(pos);
  return island ? &island->pos : nullptr;
}

// Adds the radial menu for the selected island and, unless the island is cleared, the info panel.
// The menu also opens on cleared islands, since their log can still be read. The position is
// captured by value because the callback is called after this method has returned.
void AvEHUD::AddSelection(ViewElement& root, const Node& node, const Vector3& island) const {
  const AvENodeUIConfig& config = AvEUIConfig::Instance().GetNodeConfig(node.type);
  root.Add(Element<RadialMenu>("RadialMenu",
                               {.selectionId = std::to_string(node.nodeId),
                                .getWorldPos = [position = island + config.SelectionOffset] { return position; },
                                .menuItems = GetMenuItems(node)}));
  if (node.status == NodeStatus::Cleared) return;
  root.Add(Element<AvENodeInfoOverlay>("AvENodeInfoOverlay", {.aveViewState = aveState->ViewState(),
                                                              .nodeData = SharedNode(node),
                                                              .worldPos = island,
                                                              .nodeConfig = &config}));
}

// Adds what depends on the view state, with an early return per state: nothing while locked, only
// the sidebar during team selection, and no island overlays during a replay. Both cameras modes
// share this path.
void AvEHUD::AddMap(ViewElement& root, ViewElement& overlays, const Node* selected) {
  const ViewState view = aveState->ViewState();
  if (view == ViewState::Locked) return;
  if (view == ViewState::TeamSelect) {
    const auto* entitlements = Hub::Find<Hux::Zentro::GameEntitlementsManager>();
    // The sidebar needs selected commanders as well as the entitlement for having joined before.
    // If the entitlements manager is missing, the player counts as new and sees no sidebar.
    const bool hasJoinedBefore = entitlements && entitlements->HasEntitlements("first_ave_joined");
    if (aveState->SelectedCommanderIds.empty() || !hasJoinedBefore) return;
    root.Add(Element<AvEHUDCommanderSidebarView>(
        "CommanderSidebar",
        {.isPreviewMode = aveState->IsPreviewingInstance, .previewCommanderIds = aveState->SelectedCommanderIds}));
    return;
  }
  // A fight on the selected island gets an overlay with the attacker's uid. This comes before the
  // replay check, so it also appears during a replay. A non-null NPC implies a non-null selection,
  // which makes the dereferences below valid.
  const AvE::NPCData* npcInCombat = selected ? AvEUtils::GetFirstInCombatNPC(*selected) : nullptr;
  const Vector3* island = npcInCombat ? FindIslandPosition(selected->pos) : nullptr;
  if (island) {
    const AvEUIConfig& config = AvEUIConfig::Instance();
    root.Add(Element<AvEParticipantOverlay>("SelectNodeCombatOverlay",
                                            {.worldPos = *island + config.GetNodeConfig(selected->type).PlayerOffset,
                                             .uid = npcInCombat->attacker,
                                             .node = SharedNode(*selected),
                                             .uiOffset = config.CombatPlayerNameOffsetUI}));
  }
  if (aveState->IsReplaying()) {
    root.Add(Element<AvEHUDReplayOverlay>("ReplayOverlay"));
    return;
  }
  AddNodeOverlaysAndIndicators(overlays, aveState->IsNodeSelected());
  AddBookmarks(root, selected);
}

// Adds an overlay per visible island and the arrows to places off the screen. A claimable reward
// takes precedence: the arrows to the player's own position and to the next boss are only added if
// there is none. A selection suppresses all of this, leaving the screen to the menu.
void AvEHUD::AddNodeOverlaysAndIndicators(ViewElement& overlays, bool isNodeSelected) {
  if (isNodeSelected) return;
  const AvE::InstanceData& instance = *aveState->InstanceData;
  const auto* player = AvEUtils::GetParticipant(instance, LocalPlayerUtils::uid());
  // Someone who has not joined gets power 0, which also spares the slow calculation.
  const std::int32_t power = player ? LocalPlayerArmyPower() : 0;
  const Node* claimable = GetNearestClaimableNode(instance, player);
  if (player && !claimable) {
    overlays.Add(Element<AvELocalPlayerOffscreenTarget>("LocalPlayerIndicator", {.pos = player->pos}));
  }
  const auto* difficulty = AvEUtils::GetDifficultyConfig(instance.aveConfigId);
  const ViewState view = aveState->ViewState();
  const bool showsPicks = view == ViewState::Default || view == ViewState::TeamComplete;
  // Copied once before the loop, so that the overlays of one render agree on the camera.
  const WorldCameraState cameraState = *WorldCameraStore::Instance().GetState();
  for (const Node& node : instance.nodes) {
    const Vector3* island = FindIslandPosition(node.pos);
    // Islands without a position, empty ones and hidden ones get no overlay, so the player learns
    // nothing about an island before it is revealed.
    if (!island || node.type == NodeType::Empty || AvEUtils::GetNodeStatus(node) == NodeStatus::Hidden) continue;
    const AvEPickType pick = showsPicks ? AvEUtils::GetPickType(node) : AvEPickType::None;
    overlays.Add(Element<AvENodeOverlay>(std::to_string(node.nodeId), {.pickType = pick,
                                                                       .node = SharedNode(node),
                                                                       .worldPos = *island,
                                                                       .localPlayerArmyPower = power,
                                                                       .cameraState = cameraState,
                                                                       .difficultyConfig = difficulty}));
    // Comparing addresses works because the claimable node was found in this same instance's node
    // list and the loop iterates by reference. Iterating over copies would never match. The arrow
    // also needs a pick icon on the island, so it is absent in view states without picks.
    if (&node == claimable && pick != AvEPickType::None) {
      overlays.Add(Element<AvERewardOffscreenTarget>("RewardTarget", {.pos = node.pos}));
    }
  }
  const Node* boss = claimable ? nullptr : GetNextBossNode(*AvEStore::Instance().GetState());
  if (boss) overlays.Add(Element<AvEBossOffscreenTarget>("BossTarget", {.pos = boss->pos}));
}

// Cached, because the calculation is slow and every camera change renders the HUD.
std::int32_t AvEHUD::LocalPlayerArmyPower() {
  // The optional separates "not calculated" from a power of 0, so a result of 0 is cached like any
  // other. Requires an instance, which Render has already checked.
  if (!armyPower_) armyPower_ = AvEUtils::CalcPotentionalArmyPower(*aveState->InstanceData);
  return *armyPower_;
}

// Bookmarks are only shown in the close view.
void AvEHUD::AddBookmarks(ViewElement& root, const Node* selected) const {
  if (!IsNear()) return;
  const AvE::InstanceData& instance = *aveState->InstanceData;
  // Works on a copy, since the instance belongs to the store and is const here.
  auto bookmarks = instance.bookmarks;
  // Drops bookmarks whose hex has no island and, while an island is selected, those on other
  // islands. With bookmarks on A and B and A selected, only A's remains.
  std::erase_if(bookmarks, [&](const Hux::Zentro::Bookmark& mark) {
    const HexPos pos{mark.q, mark.r};
    return !FindIslandPosition(pos) || (selected && selected->pos != pos);
  });
  if (bookmarks.empty()) return;
  // Looks up the island when called instead of capturing a position, so it follows later store
  // states. If the hex has no island by then, the plain hex position is used.
  const auto toWorld = [](HexPos pos) {
    const auto* island = AvEStore::Instance().GetState()->VariationAt(pos);
    return island ? island->pos : AvEUtils::HexToWorld(pos);
  };
  root.Add(Element<BookmarkOverlay>("Bookmarks " + instance._id,
                                    {.bookmarks = std::move(bookmarks),
                                     .getWorldPos = toWorld,
                                     .worldOffset = {0, AvEUIConfig::Instance().BookmarkOffset, 0}}));
}

// Names the participants on their islands. With a selection, only those standing on the selected
// island are shown. Participants whose position matches no node, or whose island has no position,
// are skipped.
void AvEHUD::AddParticipantOverlays(ViewElement& root, const Node* selected) const {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const AvE::InstanceData& instance = *aveState->InstanceData;
  for (const auto& [uid, participant] : instance.participants) {
    if (selected && participant.pos != selected->pos) continue;
    const Node* node = AvEUtils::GetNode(instance, participant.pos);
    const Vector3* island = node ? FindIslandPosition(node->pos) : nullptr;
    if (!island) continue;
    // Normal combat islands and the start keep their participants' names even when cleared. Other
    // types lose them once cleared.
    const bool isSpecialIsland = !node->IsNormalCombat() && node->type != NodeType::Start;
    if (isSpecialIsland && AvEUtils::GetNodeStatus(*node) == NodeStatus::Cleared)
      continue;  // the island's own overlay names the winner
    root.Add(Element<AvEParticipantOverlay>(std::to_string(uid),
                                            {.worldPos = *island + config.GetNodeConfig(node->type).PlayerOffset,
                                             .uid = uid,
                                             .node = SharedNode(*node),
                                             .uiOffset = config.PlayerNameOffsetUI}));
  }
}

// ---- The menu

// An item's index is its position in the menu, so empty items stand for missing buttons.
AvEHUD::Items AvEHUD::GetMenuItems(const Node& node) {
  // The log button requires both the feature switch and existing entries, and becomes an empty
  // item otherwise, so that the share button keeps index 3.
  const bool hasLog =
      !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::AVE_BATTLE_HISTORY) && AvEUtils::HasLogEntries(node);
  const MenuItemData log = hasLog ? MenuItemData("AvELog") : MenuItemData();
  // Active players get the full menu. After the end, or on another squad's map, only the log
  // remains, still at index 2. States not listed, such as Locked, TeamSelect or a replay, get no
  // items at all.
  switch (AvEStore::Instance().GetState()->ViewState()) {
    case ViewState::Default:
    case ViewState::TeamComplete:
      return {GetPrimaryButton(node), MenuItemData("AvEBookmark"), log, MenuItemData("AvEShare")};
    case ViewState::Ended:
    case ViewState::OtherSquad: return {{}, {}, log, {}};
    default: return {};
  }
}

// Picks the button for index 0. Only actionable islands have one: claim for crates and towers, and
// attack, watch or nothing for combat islands. An empty item keeps the place free in the menu.
MenuItemData AvEHUD::GetPrimaryButton(const Node& node) {
  if (node.status != NodeStatus::Actionable) return {};
  switch (node.type) {
    case NodeType::SupplyCrate:
    case NodeType::Tower: return MenuItemData("AvEClaim");
    case NodeType::Combat:
    case NodeType::Boss:
    case NodeType::MiniBoss:
    case NodeType::CombatPathReveal: {
      // Without a running fight the player can attack. If the player is already in the fight, the
      // same button leads back into it. Otherwise the fight can be watched, unless it is private
      // and someone else started it. A null combat skips the participant test and leaves the
      // choice between watching and no button.
      const AvE::NPCData* npcInCombat = AvEUtils::GetFirstInCombatNPC(node);
      if (!npcInCombat) return AvEAttackButton();
      auto* battles = Hub::Find<CombatManager>();
      const auto combat = battles ? battles->GetCombat(npcInCombat->combatId, /*fetch=*/false) : nullptr;
      if (combat && combat->GetPlayerByUid(LocalPlayerUtils::uid())) return AvEAttackButton();
      const bool isHidden = npcInCombat->isPrivate && npcInCombat->attacker != LocalPlayerUtils::uid();
      return isHidden ? MenuItemData() : MenuItemData("AvEWatch");
    }
    default: return {};
  }
}

// During maintenance the button stays in the menu but is disabled, so its place does not change.
MenuItemData AvEHUD::AvEAttackButton() {
  MenuItemData item("AvEAttack");
  if (MenuUtils::ShouldDisableAttacksForMaintenance()) item.Disable(MenuItemData::DisableType::SoftMaintenace);
  return item;
}

// ---- Where to go next

const AvE::NodeData* AvEHUD::GetNearestClaimableNode(const AvE::InstanceData& instance,
                                                     const AvE::InstanceParticipantData* participant) {
  // Only a participant has a position to measure from, so a spectator gets null.
  if (!participant) return nullptr;
  const Node* nearestNode = nullptr;
  std::int32_t nearestDistance = std::numeric_limits<std::int32_t>::max();
  for (const Node& node : instance.nodes) {
    const bool canHoldRewards = node.type == NodeType::SupplyCrate || node.type == NodeType::Boss ||
                                node.type == NodeType::MiniBoss || node.type == NodeType::Tower;
    if (!canHoldRewards || !(AvEUtils::HasRewards(node, /*rewardTypeFlags=*/~0) || AvEUtils::HasRewardOptions(node)))
      continue;
    const std::int32_t distance = WorldShared::HexUtils::GetHexDistance(participant->pos, node.pos);
    // Ties keep the node that comes first in the list: with distances 4, 2 and 2, the second node
    // wins.
    if (distance >= nearestDistance) continue;
    nearestDistance = distance;
    nearestNode = &node;
  }
  return nearestNode;
}

// Finds the boss to head for next. The summary's boss statuses and the faction's elite commander
// ids are read as parallel lists: the first status that is Revealed or Actionable gives the index
// of the commander. With Cleared, Revealed, Hidden, that is index 1, so the node of the second
// commander is returned. Missing data at any step gives null.
const AvE::NodeData* AvEHUD::GetNextBossNode(const AvEState& state) {
  if (!state.AvEData || !state.InstanceData) return nullptr;
  const auto* summary = engine::FindByKey(state.AvEData->summaries, state.InstanceData->_id);
  const auto* aveConfig = AvEUtils::GetConfig(state.AvEData->aveConfigId);
  const auto* elites = aveConfig ? aveConfig->eliteCommanderIds.Find(LocalPlayerUtils::Faction()) : nullptr;
  if (!summary || !elites) return nullptr;
  const auto& bosses = summary->bosses;
  const auto next = std::ranges::find_if(
      bosses, [](NodeStatus status) { return status == NodeStatus::Revealed || status == NodeStatus::Actionable; });
  const auto index = static_cast<std::size_t>(next - bosses.begin());
  // The end test covers a run with no boss in reach, and the size test covers a config that lists
  // fewer commanders than the summary has statuses.
  if (next == bosses.end() || index >= elites->size()) return nullptr;
  return AvEUtils::FindBossNode(*state.InstanceData, (*elites)[index]);
}

// ---- Replay overlay and boss counter

ElementPtr AvEHUDReplayOverlay::Render() {
  auto root = GetComponentRoot();
  // Anchored to the bottom edge of the screen, which the screen helper supplies.
  root->Add(Prefab("AvEHUDReplayOverlayWidget", "UI/SharedComponents/AvE/AvEHUDReplayOverlayWidget",
                   GOP().SetLocalPosition({0, screen->Bottom(), 0})));
  return root;
}

// Fills the counter label from the store's instance. With 2 of 5 bosses killed, the text receives
// "2" as cleared and "5" as total. Without an instance the label is left untouched.
ElementPtr AvETopLeftHUD::Render() {
  auto root = GetComponentRoot();
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  if (!instance) return root;
  root->Add(Bind("TimeLabel",
                 GOP().SetLabelText(Hux::Localizer::Substitute("ID_AVE_BOSS_SPAWNS_IN")
                                        .Param("cleared", std::to_string(instance->killedBosses))
                                        .Param("total", std::to_string(AvEUtils::GetInstanceBossCount(*instance)))
                                        .Build())));
  return root;
}
