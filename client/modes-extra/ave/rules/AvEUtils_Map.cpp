// Islands: where they lie, how they stand, who is on them, and how they look.
#include "client/modes-extra/ave/rules/AvEUtils.h"

bool AvEUtils::IsNodeInRange(const AvE::InstanceData&, HexPos, HexPos) { return {}; }
// The grid stays as the caller passed it.
void AvEUtils::UpdateOpenNodeMap(const AvE::InstanceData&, WorldShared::HexGrid<std::uint8_t>&) {}
// The position is only returned: the scene object is neither moved nor rotated here, so placing it
// is left to the caller.
engine::Vector3 AvEUtils::UpdateNodePositionAndRotation(const AvE::VariationData& variation, engine::SceneObject&,
                                                        bool) {
  return variation.pos;
}
AvE::NodeStatus AvEUtils::GetNodeStatus(const AvE::NodeData& node) { return node.status; }
// The result is null for any id, so callers must check it before use.
const AvE::NodeData* AvEUtils::FindBossNode(const AvE::InstanceData&, std::string_view) { return {}; }
const AvE::NodeData* AvEUtils::GetNearestCombatNode() { return {}; }
// Index 0 comes back even if the node has no NPCs, so check that npcData is not empty before
// indexing with it.
std::int32_t AvEUtils::GetFirstAvailableNPCIndex(const AvE::NodeData&) { return {}; }
std::int32_t AvEUtils::GetFirstNonClearedNPCIndex(const AvE::NodeData&) { return {}; }
std::int32_t AvEUtils::GetLastClearedNPCIndex(const AvE::NodeData&) { return {}; }
std::string AvEUtils::GetFirstCombatId(const AvE::NodeData&) { return {}; }
const AvE::NPCData* AvEUtils::GetFirstInCombatNPC(const AvE::NodeData&) { return {}; }
bool AvEUtils::IsCleared(const AvE::NodeData&) { return {}; }
bool AvEUtils::HasLogEntries(const AvE::NodeData&) { return {}; }
std::string AvEUtils::GetFactionForNode(const AvE::NodeData&) { return {}; }
std::string AvEUtils::GetIslandPrefab(const AvE::NodeData&) { return {}; }
std::string AvEUtils::GetNodePrefab(std::string_view, const AvE::NodeData&) { return {}; }
std::int32_t AvEUtils::GetBossIndex(std::string_view, std::string_view) { return {}; }
