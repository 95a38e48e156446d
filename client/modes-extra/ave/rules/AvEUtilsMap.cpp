/*
 * Answers questions about the nodes of the map: their place and status, who guards them, how far
 * the fight has got and which models show them. Most answers come from the node passed in together
 * with configuration rows, but GetNodeStatus and GetNearestCombatNode also read the current state
 * of AvEStore. A node's first enemy decides its commander, the commander decides its faction, and
 * faction and tier lead to a model. Searches report a miss with null, -1 or an empty text, and the
 * methods build on these values, so they must stay as they are.
 */
#include <algorithm>

#include "client/fx/VFXBobController.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Find.h"

using AvE::NodeStatus;
using AvE::NPCData;

// ---- Positions and status

bool AvEUtils::IsNodeInRange(const AvE::InstanceData& instance, HexPos playerPos, HexPos destinationPos) {
  // The difficulty can be null for an unknown configuration and is passed on as it is.
  return AvERules::IsInRange(instance, GetDifficultyConfig(instance.aveConfigId), playerPos, destinationPos);
}

// Writes only the cells that have a node, 1 for a node with content and 0 for an Empty one. Other
// cells keep their old value, so a reused grid must be reset by the caller if the nodes have
// changed. Nodes outside the grid are skipped.
void AvEUtils::UpdateOpenNodeMap(const AvE::InstanceData& instance, WorldShared::HexGrid<std::uint8_t>& openNodeMap) {
  for (const AvE::NodeData& node : instance.nodes) {
    const auto [q, r] = node.pos;
    if (openNodeMap.Contains(q, r)) openNodeMap.At(q, r) = node.type != AvE::NodeType::Empty;
  }
}

engine::Vector3 AvEUtils::UpdateNodePositionAndRotation(const AvE::VariationData& variation,
                                                        engine::SceneObject& object, bool isTower) {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const auto bob = VFXBobController::CalcOffsetAndRotation(
      config.IslandBobPeriod, isTower ? config.TowerBobMagnitude : config.IslandBobMagnitude,
      isTower ? config.TowerBobRotationMultiplier : config.IslandBobRotationMultiplier, variation.TemporalOffset);
  // The offset is added to the fixed position of the variation, not to the object's present
  // position. Otherwise the movement would add up from frame to frame.
  const engine::Vector3 position = variation.pos + bob.offset;
  object.SetPosition(position);
  object.SetLocalRotation(bob.rotation);
  return position;
}

NodeStatus AvEUtils::GetNodeStatus(const AvE::NodeData& node) {
  const auto state = AvEStore::Instance().GetState();
  // -1 means that no replay is running, and the node's live status counts.
  const std::int32_t replayTS = state->InstanceData ? state->ReplayTS() : -1;
  if (replayTS == -1) return node.status;
  // A timestamp of 0 means that the event has not happened. Without this test it would count as
  // long past.
  const auto hasHappened = [replayTS](std::int32_t ts) { return ts != 0 && replayTS >= ts; };
  // The latest stage is tested first, because a cleared node has usually passed the earlier ones
  // too. With a replay at 50 and a node revealed at 10, actionable at 40 and cleared at 60, the
  // result is Actionable.
  if (hasHappened(node.clearedTS)) return NodeStatus::Cleared;
  if (hasHappened(node.actionableTS)) return NodeStatus::Actionable;
  return hasHappened(node.revealedTS) ? NodeStatus::Revealed : NodeStatus::Hidden;
}

// ---- Finding islands

static std::string CommanderOf(const AvE::NodeData& node) {
  // Only the first enemy counts. The result is empty if the node has no enemies or the enemy has
  // no row.
  const auto* npc = node.npcData.empty() ? nullptr : AvEUtils::GetNPCConfig(node.npcData.front().npcId);
  return npc ? npc->commanderId : "";
}

const AvE::NodeData* AvEUtils::FindBossNode(const AvE::InstanceData& instance, std::string_view commanderId) {
  return engine::FindIf(instance.nodes, [&](const AvE::NodeData& node) {
    // A node without enemies has an empty commander, which would match an empty commanderId, so
    // such nodes are ruled out first.
    return node.type == AvE::NodeType::Boss && !node.npcData.empty() && CommanderOf(node) == commanderId;
  });
}

const AvE::NodeData* AvEUtils::GetNearestCombatNode() {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  if (!instance) return nullptr;
  // The order of the node list decides which match is returned. The live status is tested here,
  // not the one that GetNodeStatus gives during a replay.
  return engine::FindIf(instance->nodes, [](const AvE::NodeData& node) {
    return node.IsNormalCombat() && node.status == NodeStatus::Actionable;
  });
}

// ---- Enemies

std::int32_t AvEUtils::GetFirstAvailableNPCIndex(const AvE::NodeData& node) {
  return engine::IndexOf(node.npcData, /*value=*/true, &NPCData::IsAvailable);
}

// The field cleared holds 0 until the enemy is beaten. The result is -1 if all are beaten and also
// if there are no enemies.
std::int32_t AvEUtils::GetFirstNonClearedNPCIndex(const AvE::NodeData& node) {
  return engine::IndexOf(node.npcData, 0, &NPCData::cleared);
}

std::int32_t AvEUtils::GetLastClearedNPCIndex(const AvE::NodeData& node) {
  const std::int32_t next = GetFirstNonClearedNPCIndex(node);
  // Enemies are beaten in order, so the last beaten one stands just before the first unbeaten one.
  // If none is unbeaten, it is the last of the list: three beaten enemies give 3 - 1 = 2. An empty
  // list gives 0 - 1 = -1.
  return (next < 0 ? static_cast<std::int32_t>(node.npcData.size()) : next) - 1;
}

const NPCData* AvEUtils::GetFirstInCombatNPC(const AvE::NodeData& node) {
  return engine::FindIf(node.npcData, [](const NPCData& npc) { return !npc.combatId.empty(); });
}

std::string AvEUtils::GetFirstCombatId(const AvE::NodeData& node) {
  const NPCData* npc = GetFirstInCombatNPC(node);
  return npc ? npc->combatId : "";
}

// Beating all enemies is enough, even if the status does not say Cleared yet. The list must not be
// empty, because GetFirstNonClearedNPCIndex returns -1 for an empty list too.
bool AvEUtils::IsCleared(const AvE::NodeData& node) {
  return GetNodeStatus(node) == NodeStatus::Cleared || (!node.npcData.empty() && GetFirstNonClearedNPCIndex(node) < 0);
}

bool AvEUtils::HasLogEntries(const AvE::NodeData& node) {
  return std::ranges::any_of(node.npcData, [](const NPCData& npc) { return !npc.log.empty(); });
}

// ---- Appearance

std::string AvEUtils::GetFactionForNode(const AvE::NodeData& node) {
  // A node without a known commander takes the local player's faction, so towers or empty nodes
  // still get one.
  const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(CommanderOf(node));
  return commander ? std::string(WorldShared::CombatUtils::FixFaction(commander->faction))
                   : LocalPlayerUtils::Faction();
}

static const AvENodeTypeConfig* ConfigOf(const AvE::NodeData& node) {
  // The rows are keyed by the name of the node type, so the names in the data must match the
  // enum's texts.
  return WorldRulesFacade::Instance().worldRules->AvENodeTypes.Find(AvE::Extensions::GetCachedString(node.type));
}

// Returns the list's entry for a tier, counted from 1; null if there is none.
template <class T>
static const T* ForTier(const std::vector<T>& list, std::int32_t tier) {
  // The sign is checked first, and cmp_less_equal compares signed with unsigned without
  // converting. With two entries, tier 2 gives index 1, while tiers 0 and 3 give null.
  return tier > 0 && std::cmp_less_equal(tier, list.size()) ? &list[tier - 1] : nullptr;
}

std::string AvEUtils::GetIslandPrefab(const AvE::NodeData& node) {
  const AvENodeTypeConfig* config = ConfigOf(node);
  const auto* islands = config ? ForTier(config->islandPrefabs, node.tier) : nullptr;
  // An empty list must be caught here, because the remainder below would divide by zero.
  if (!islands || islands->empty()) return "";
  // The seed comes from the node's position. Positions with the same product, such as (2, 3) and
  // (3, 2), share a seed. The unsigned cast keeps the remainder from being negative, so the index
  // stays within the list.
  const auto seed = static_cast<std::uint64_t>(RandomMC::GetSeed(node.pos.q * node.pos.r));
  return (*islands)[seed % islands->size()];
}

std::string AvEUtils::GetNodePrefab(std::string_view aveConfigId, const AvE::NodeData& node) {
  const AvENodeTypeConfig* config = ConfigOf(node);
  const auto* models = config ? config->nodePrefabs.Find(GetFactionForNode(node)) : nullptr;
  if (!models) return "";
  const bool isBoss = node.type == AvE::NodeType::Boss;
  // Bosses use their index plus one in place of a tier. An unknown boss has index -1, which
  // becomes 0, and ForTier then finds no model.
  const std::string* model = ForTier(*models, isBoss ? GetBossIndex(aveConfigId, CommanderOf(node)) + 1 : node.tier);
  return model ? *model : "";
}

// Looks in the boss list for the player's own faction, not the boss's. GetNodePrefab counts on -1
// for a missing configuration, faction or commander.
std::int32_t AvEUtils::GetBossIndex(std::string_view aveConfigId, std::string_view commanderId) {
  const auto* type = GetConfig(aveConfigId);
  const auto* bosses = type ? type->eliteCommanderIds.Find(LocalPlayerUtils::Faction()) : nullptr;
  if (!bosses) return -1;
  return engine::IndexOf(*bosses, commanderId);
}
