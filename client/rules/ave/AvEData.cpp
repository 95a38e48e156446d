/*
 * Provides names for enumerators and finds islands on a squad's map by id or by hex. OnRead()
 * checks the map after loading and numbers the islands in a grid, which NodeAt() then uses instead
 * of searching the list.
 */
#include "client/rules/ave/AvEData.h"

#include <algorithm>
#include <array>

#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace AvE {

template <class E>
static const std::string& NameOf(E value) {
  // Built once, on the first call for each enum, and never changed, so the returned references
  // stay valid. at() does the range check that makes Count throw.
  static const auto names = [] {
    std::array<std::string, static_cast<std::size_t>(E::Count)> enumNames;
    for (std::size_t i = 0; i < enumNames.size(); ++i) enumNames[i] = engine::EnumName(static_cast<E>(i));
    return enumNames;
  }();
  return names.at(static_cast<std::size_t>(value));
}

const std::string& Extensions::GetCachedString(NodeStatus status) { return NameOf(status); }
const std::string& Extensions::GetCachedString(NodeType type) { return NameOf(type); }

const NodeData* InstanceData::FindNode(std::int32_t nodeId) const {
  if (nodeId < 0) return nullptr;
  const auto index = static_cast<std::size_t>(nodeId);  // ids usually equal indexes
  // The id must be compared because OnRead() can drop islands and shift later ones: if island 1 of
  // 0, 1 and 2 is dropped, id 2 moves to index 1 and the search below finds it.
  if (index < nodes.size() && nodes[index].nodeId == nodeId) return &nodes[index];
  return engine::Find(nodes, nodeId, &NodeData::nodeId);
}

const NodeData* InstanceData::NodeAt(HexPos pos) const {
  if (nodeIndices.Width() > 0) {
    // The grid stores index plus 1, so 0 can mean no island; a hex outside the map is treated the
    // same way.
    const std::int16_t nodeNumber = nodeIndices.Contains(pos.q, pos.r) ? nodeIndices.At(pos.q, pos.r) : std::int16_t{0};
    return nodeNumber > 0 ? &nodes.at(nodeNumber - 1) : nullptr;
  }
  return engine::Find(nodes, pos, &NodeData::pos);
}

void InstanceData::OnRead() {
  if (std::min(mapWidth, mapHeight) < 1 || std::max(mapWidth, mapHeight) > kMaxSize) {
    engine::log::Error("Invalid size of a map, {} by {} hexes: {}", mapWidth, mapHeight, _id);
    // Sizes of 0 make HasMap() return false, which marks the record as unusable.
    mapWidth = mapHeight = 0;
    nodes.clear();
    return;
  }
  nodeIndices = {mapWidth, mapHeight};
  // At most 64 * 64 = 4096 islands can get a hex, so the count fits into 16 bits.
  std::int16_t count = 0;
  const std::size_t leftOut = std::erase_if(nodes, [&](const NodeData& node) {
    if (!nodeIndices.Contains(node.pos.q, node.pos.r) || nodeIndices.At(node.pos.q, node.pos.r) > 0) return true;
    // Counts only islands that are kept, so the numbers match their places after the erasure: if
    // the second of three is dropped, the third gets 2 and ends up at index 1. Reordering `nodes`
    // later would make the grid wrong.
    nodeIndices.At(node.pos.q, node.pos.r) = ++count;
    return false;
  });
  if (leftOut > 0) engine::log::Error("{} islands of {} have no hex of their own", leftOut, _id);
}

}  // namespace AvE
