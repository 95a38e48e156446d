/*
 * Builds a skill tree from the skill database, draws it, and answers questions about the selected
 * node's levels. SetTreeId drives the work: the grid becomes nodes, their prerequisites are
 * linked, then pips and lines are created under TreeContainer. m_allNodes owns the nodes and
 * m_views their views; views, lines and the selection hold plain references or pointers into them,
 * so a rebuild must drop selection, views and nodes in that order. Later changes go through
 * RefreshAll, which updates states without rebuilding.
 */
#include "client/economy/techtree/TechTreeUI.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/economy/techtree/NoxSkillTreeManager.h"
#include "client/fx/AudioClick.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/sdk/rewards/SkillTreesManager.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "toolkit/input/Listener.h"

using Hux::Zentro::SkillTreesManager;
using TechState = TechTreeNode::TechState;

REGISTER_CLASS(TechTreeUI, engine::Component);

static constexpr float kLineAlpha = 0.5f;

// ---- Setup and refresh

void TechTreeUI::Initialize(const std::shared_ptr<BuildingData>& building, const std::string& treeId,
                            engine::SceneObject* centerMarker, const ShowPopupCallback& onShowPopup,
                            const Hux::Action<>& onClosePopup) {
  // Keeps only the id, because Building() looks up the current record on each use. The callbacks
  // must be stored before SetTreeId, whose ClosePopup may call one.
  m_buildingId = building->entityId;
  centerMarkerRef = centerMarker;
  OnShowPopup = onShowPopup;
  OnClosePopup = onClosePopup;
  SetTreeId(treeId);
}

// The popup has to close first: m_selectedNodeView points into m_views, which the build empties.
// Rendering comes last because it draws the links that the build has made.
void TechTreeUI::SetTreeId(const std::string& treeId) {
  ClosePopup();
  selectedTreeId = treeId;
  BuildNodeTreeZentro();
  RenderTreeFromZentro();
}

// Updates the existing nodes and views in place; the set of nodes and lines stays as SetTreeId
// built it.
void TechTreeUI::RefreshAll() {
  engine::log::Info("RefreshAll m_allNodes: {}", m_allNodes.size());
  for (const auto& node : m_allNodes) RefreshNodeStateZentro(*node);
  for (const auto& view : m_views) view->Render();
  if (m_selectedNodeView) UpdatePopupContentsZentro();
}

void TechTreeUI::DebugCollectionsReport() const {
  engine::log::Info("m_objToView.Count: {}", m_views.size());
  engine::log::Info("m_nodeToView.Count: {}", m_views.size());
  engine::log::Info("m_allNodes.Count: {}", m_allNodes.size());
  engine::log::Info("m_idToTechTreeNode: {}", m_allNodes.size());
}

void TechTreeUI::DebugBuffsReport() {
  const auto* buffs = Hux::Zentro::Hub::Find<Hux::Zentro::BuffsManager>();
  if (!buffs) return;
  for (const auto& buff : buffs->FindBuffs("harvest")) engine::log::Info("{}: {}", buff->id, buff->value);
}

// ---- The tree

std::shared_ptr<Hux::Zentro::SkillTree> TechTreeUI::GetSkillTreeById(std::string_view treeId) {
  const SkillTreesManager* trees = SkillTreesManager::Instance();
  return trees ? trees->db.GetSkillTree(treeId) : nullptr;
}

TechTreeNode* TechTreeUI::FindNode(std::string_view id) const {
  return engine::Find(m_allNodes, id, [](const auto& node) -> std::string_view { return node->id; });
}

// Returns a random icon, as a placeholder for nodes that have none yet.
static std::string DebugGetRandomIcon() {
  static constexpr std::array kIcons{"icn_wood_01",   "icn_stone_01",   "icn_food_01",     "icn_plant_01",
                                     "icn_resin_01",  "icn_coil_01",    "icn_metal_01",    "icn_crystal_01",
                                     "icn_gather_01", "icn_healing_01", "icn_hourglass_01"};
  // Range must exclude its upper bound here: with 11 names the last valid index is 10.
  return kIcons[engine::random::Range(0, static_cast<int>(kIcons.size()))];
}

// Makes a node for each filled cell of the tree's grid. Skips repeated nodes, and nodes without a first level.
const TechTreeUI::Nodes& TechTreeUI::BuildNodeTreeZentroByTreeId(const std::string& treeId) {
  // The views go before the nodes because each holds a reference to its node. An unknown tree
  // leaves both lists empty instead of keeping the previous tree.
  DisposeViewNodes();
  m_allNodes.clear();
  const auto tree = GetSkillTreeById(treeId);
  if (!tree) return m_allNodes;
  const auto& [dimensions, grid] = tree->layoutData;
  const auto columns = static_cast<std::size_t>(dimensions.x), rows = static_cast<std::size_t>(dimensions.y);
  for (std::size_t row = 0; row < rows; ++row) {
    for (std::size_t column = 0; column < columns; ++column) {
      // The grid is indexed by column, then row, and needs dimensions.x columns. A column may be
      // shorter than dimensions.y; its absent cells count as empty.
      const std::string id = row < grid[column].size() ? grid[column][row].nodeId : "";
      // FindNode sees the nodes made so far, so an id in several cells keeps its first place in
      // row order. Instance() needs no check because GetSkillTreeById returns null without a
      // manager.
      const auto data = id.empty() || FindNode(id) ? nullptr : SkillTreesManager::Instance()->db.GetNodeDetails(id);
      if (!data || !data->GetLevel(1)) continue;
      auto node = std::make_unique<TechTreeNode>();
      node->Name = node->id = id;
      node->Data = data;
      node->treeId = treeId;
      node->IconPath = UIUtils::GetUITexturePath(data->icon.empty() ? DebugGetRandomIcon() : data->icon);
      // Columns are half of ColWid apart and rows half of TechWid, with y falling as the row
      // grows. With the defaults 100 and 30 and 4 rows, column 1 has x = 75, row 0 has y = 15 and
      // row 3 has y = -30.
      node->RenderPosition = {ColWid / 2 * static_cast<float>(column) + ColWid / 4,
                              TechWid / 2 * (dimensions.y / 2 - static_cast<float>(row) - 1), 0};
      RefreshNodeStateZentro(*node);
      m_allNodes.push_back(std::move(node));
    }
  }
  return m_allNodes;
}

// Uses the requirements of level 1 only: if B needs A, B joins A's Nodes and A joins B's Parents.
// Links are appended unchecked, so run this once per build, after all nodes exist, as a parent may
// come later in the grid than its child.
void TechTreeUI::LinkDependencies() {
  for (const auto& node : m_allNodes) {
    for (const auto& needed : node->Data->GetLevel(1)->reqNodes) {
      TechTreeNode* parent = FindNode(needed.nodeId);
      if (!parent) continue;  // the parent belongs to another tree
      parent->Nodes.push_back(node.get());
      node->Parents.push_back(parent);
    }
  }
}

const TechTreeUI::Nodes& TechTreeUI::BuildNodeTreeZentro() {
  BuildNodeTreeZentroByTreeId(selectedTreeId);
  LinkDependencies();
  return m_allNodes;
}

// Once its first level is active, a node stays Researched, even while a higher level is being researched. Only its
// popup and its pip show such research.
void TechTreeUI::RefreshNodeStateZentro(TechTreeNode& node) {
  // Level 1 must exist, which the build ensures by skipping nodes without it. It stands in while
  // no level is active, and the rank is then 0; with levels 1 and 2 active, the rank is 2.
  const NodeLevel* firstLevel = node.Data->GetLevel(1);
  const NodeLevel* highest = node.Data->GetHighestActiveLevel();
  const NodeLevel& currentLevel = highest ? *highest : *firstLevel;
  const NoxSkillTreeManager* research = NoxSkillTreeManager::Instance();
  node.Rank = highest ? highest->nodeLevel : 0;
  if (research && research->IsNodeLevelFinalizable(currentLevel.nodeId, currentLevel.nodeLevel)) {
    node.State = TechState::Finalizable;
  } else if (research && research->IsNodeLevelFinalizing(currentLevel.nodeId, currentLevel.nodeLevel)) {
    node.State = TechState::Finalizing;
  } else if (firstLevel->active) {
    node.State = TechState::Researched;
  } else {
    node.State = firstLevel->IsMissingRequiredNodeLevels() ? TechState::Locked : TechState::Unlocked;
  }
}

// ---- Rendering

void TechTreeUI::RenderTreeFromZentro() {
  UIHelper::DestroyChildren(&TreeContainer->Owner());
  for (const auto& node : m_allNodes) RenderSingleNode(*node);
  for (const auto& view : m_views) {
    for (const TechTreeNode* node : view->Node.Nodes) RenderLine(*view, *node);
    view->Render();
  }
}

void TechTreeUI::RenderSingleNode(TechTreeNode& node) {
  engine::SceneObject* pip = Hux::Util::AddChild(&TreeContainer->Owner(), PrefabPip);
  pip->SetActive(true);
  pip->SetLocalPosition(node.RenderPosition);
  toolkit::Listener::Get(*pip).onClick = AudioClick::Add({this, &TechTreeUI::OnClickPipForZentro});
  m_views.push_back(
      std::make_unique<TechTreeNodeView>(node, *pip, TechTreeColors{ColorLocked, ColorUnlocked, ColorResearched}));
}

void TechTreeUI::RenderLine(TechTreeNodeView& from, const TechTreeNode& to) {
  engine::SceneObject* object = Hux::Util::AddChild(&TreeContainer->Owner(), PrefabLine);
  // The line starts at the parent, turns about z toward the child and is stretched to the
  // distance. An offset of (50, -15) gives about -16.7 degrees and a width of 52, since the cast
  // drops the fraction of 52.2.
  const engine::Vector3 offset = to.RenderPosition - from.Node.RenderPosition;
  object->SetActive(true);
  object->SetLocalPosition(from.Node.RenderPosition);
  object->SetLocalRotation(engine::FromEuler({0, 0, glm::degrees(std::atan2(offset.y, offset.x))}));
  auto* line = object->Get<toolkit::Sprite>();
  line->SetWidth(static_cast<int>(glm::length(offset)));
  line->SetAlpha(kLineAlpha);
  from.Lines.push_back({line, &from.Node, &to});
}

void TechTreeUI::DisposeViewNodes() {
  for (const auto& view : m_views) view->Dispose();
  m_views.clear();
}

void TechTreeUI::OnClickPipForZentro(engine::SceneObject* pip) {
  auto* found = engine::Find(m_views, pip, [](const auto& view) { return view->ViewObject.Get(); });
  if (found) ShowPopup(*found);
}

// ---- The selected node

const TechTreeUI::SkillTreeNode* TechTreeUI::GetSelectedSkillTreeNode() const {
  return m_selectedNodeView ? m_selectedNodeView->Node.Data.get() : nullptr;
}

const TechTreeUI::NodeLevel* TechTreeUI::GetFirstLevelNodeData() const {
  const SkillTreeNode* node = GetSelectedSkillTreeNode();
  return node ? node->GetLevel(1) : nullptr;
}

const TechTreeUI::NodeLevel* TechTreeUI::GetHighestActiveNodeData() const {
  const SkillTreeNode* node = GetSelectedSkillTreeNode();
  return node ? node->GetHighestActiveLevel() : nullptr;
}

// Null until a level is active, and again when no level follows the highest active one. With level
// 2 active it asks for level 3.
const TechTreeUI::NodeLevel* TechTreeUI::GetNextLevelNodeData() const {
  const NodeLevel* highest = GetHighestActiveNodeData();
  return highest ? GetSelectedSkillTreeNode()->GetLevel(highest->nodeLevel + 1) : nullptr;
}

// An inactive first level with its requirements met comes first; otherwise the level after the
// highest active one, if its own requirements are met.
const TechTreeUI::NodeLevel* TechTreeUI::GetTargetNodeData() const {
  const NodeLevel* firstLevel = GetFirstLevelNodeData();
  const NodeLevel* next = GetNextLevelNodeData();
  if (firstLevel && IsUnlockedAndUpgradable(*firstLevel)) return firstLevel;
  return next && !next->IsMissingRequiredNodeLevels() ? next : nullptr;
}

// ---- Requirements of a level

bool TechTreeUI::IsLocked(const NodeLevel& level) { return !level.active && level.IsMissingRequiredNodeLevels(); }
// An active level is neither locked nor upgradable, so this is not the opposite of IsLocked.
bool TechTreeUI::IsUnlockedAndUpgradable(const NodeLevel& level) {
  return !level.active && !level.IsMissingRequiredNodeLevels();
}

const std::vector<Hux::Zentro::RedeemerItem>& TechTreeUI::GetUpgradeCostForNodeLevel(const NodeLevel& level) {
  return level.unlocked ? level.cost : level.unlockCost;
}

bool TechTreeUI::CanAffordCosts(const NodeLevel& level) {
  return LocalPlayerUtils::CanApplySpends(ClientRedeemerUtils::ToRedeemerObjects(GetUpgradeCostForNodeLevel(level)),
                                          /*ignoreBuyable=*/false);
}

bool TechTreeUI::CanAffordNonSCCosts(const NodeLevel& level) {
  // A copy, so erasing the coins leaves the level's own list untouched. If this check passes and
  // CanAffordCosts fails, coins are what is short, which is how DoUpgradeZentro chooses the
  // deficit popup.
  auto costs = GetUpgradeCostForNodeLevel(level);
  const auto coins = std::ranges::find(costs, RedeemerUtil::SOFT_CURRENCY_ID, &Hux::Zentro::RedeemerItem::Data);
  if (coins != costs.end()) costs.erase(coins);
  return LocalPlayerUtils::CanApplySpends(ClientRedeemerUtils::ToRedeemerObjects(costs), /*ignoreBuyable=*/false);
}

std::shared_ptr<BuildingData> TechTreeUI::Building() const {
  return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(m_buildingId) : nullptr;
}

bool TechTreeUI::TechBuildingLevelSufficient(const NodeLevel& level) const {
  const auto building = Building();
  return building && building->level >= level.buildingLevel;
}

// Also empty when the building has no record, a case that TechBuildingLevelSufficient counts as
// insufficient. Let that method decide and use this one for the text.
std::string TechTreeUI::GetBuildingLevelReqsWarning(const NodeLevel& level) const {
  const auto building = Building();
  if (!building || building->level >= level.buildingLevel) return {};
  return Hux::Localizer::SubstitutionHelper("ID_NODELOCKED_BLDGLEVELREQUIRED")
      .Param("buildingName", LocalBuildingUtils::GetFlavorName(*building))
      .Param("number", std::to_string(level.buildingLevel))
      .Build();
}

// The remaining time is asked for only when this node is the one being researched, since that call
// names no node. True with `remaining` at 0 means the research is ready to be activated.
bool TechTreeUI::NodeBeingFinalized(const SkillTreeNode& node, std::int32_t& remaining) {
  const NoxSkillTreeManager* research = NoxSkillTreeManager::Instance();
  const bool isFinalizing = research && research->GetIsCurrentlyFinalizing(node.id);
  remaining = isFinalizing ? research->GetFinalizeTimeRemaining() : -1;
  return isFinalizing;
}
