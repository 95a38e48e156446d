/*
 * Derives the fog's status and delay for each hex from the nodes of an instance. UpdateFog
 * rebuilds its grid in passes whose order matters: first the nodes other than towers, then the
 * towers, then the surroundings of all cleared nodes, and at last it hands the result to the fog
 * controller. Hexes marked in the open node map keep the status of their node; on the others,
 * later passes overwrite earlier ones. The strategy view computes its delays with the same
 * function for towers, so both agree.
 */
#include "client/modes-extra/ave/map/AvEFogHelper.h"

#include <algorithm>

#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/world/HexUtils.h"

using AvE::NodeStatus;
using AvE::NodeType;
using WorldShared::HexUtils;

namespace {

// Scratch list shared by the functions below. ForEachNearTower iterates over it while it calls
// `reveal`, so that callback must not refill it.
std::vector<HexPos> sTempHexList;

struct Radii {
  int partial = 0, tower = 0;
};
Radii RevealRadii() {
  const auto* balance = BalanceDataFacade::Instance().balancedata;
  // Without balance data both radii are 0: the loops over rings do not run, and nothing is
  // revealed beyond a node's own hex.
  return balance && balance->ave ? Radii{balance->ave->partialRevealRadius, balance->ave->towerRevealRadius} : Radii();
}

// Calls `reveal` for each hex near a tower, even outside the map, with a random delay that is the same for all players.
template <class F>
void ForEachNearTower(HexPos tower, F reveal) {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const int radius = RevealRadii().tower;
  // The product is computed unsigned because it may overflow, which is undefined for signed
  // numbers.
  const auto columnSeed = static_cast<std::int32_t>(static_cast<std::uint32_t>(tower.q) * 481517u);
  RandomMC random(RandomMC::GetSeed(columnSeed) ^ tower.r);
  float earliest = 0;
  for (int ring = 1; ring <= radius; ++ring) {
    const float fraction = static_cast<float>(ring) / static_cast<float>(radius);
    // Each ring draws its delays between its predecessor's limit and its own, so a rising curve
    // makes the reveal spread outward. With a radius of 4, a factor of 0.5 and curve values of
    // 0.25 and 0.5, ring 1 gets 0 to 0.5 and ring 2 gets 0.5 to 1.
    const float latest = config.FogRevealTowerDelayFactor * static_cast<float>(radius) *
                         config.FogRevealTowerAnimationCurve.At(fraction);
    sTempHexList.clear();
    HexUtils::GetRing(tower, ring, sTempHexList);
    // Each hex consumes one random number, whether or not the callback uses it. Skipping some here
    // would shift the delays of all later ones.
    for (const HexPos hex : sTempHexList) reveal(hex, random.Range(earliest, latest));
    earliest = latest;
  }
}

}  // namespace

// ---- The fog

void AvEFogHelper::UpdateFog(const AvE::InstanceData* instance, const WorldShared::HexGrid<std::uint8_t>& openNodes,
                             bool animate) {
  if (!instance || !instance->HasMap() || !fogController) return;
  AvEFogController& fog = *fogController;
  if (fog.NumHexesX != instance->mapWidth || fog.NumHexesY != instance->mapHeight) {
    // Init drops hexes and scale overrides, so it must precede the passes below.
    fog.Init(instance->mapWidth, instance->mapHeight);
  }
  openNodeMap = &openNodes;
  if (hexes_.Width() != fog.NumHexesX || hexes_.Height() != fog.NumHexesY) hexes_ = {fog.NumHexesX, fog.NumHexesY};
  // Statuses are computed from scratch each time. UpdateHex ignores a target that has not changed,
  // so only real changes start a transition.
  for (int r = 0; r < hexes_.Height(); ++r) std::fill_n(hexes_.Row(r), hexes_.Width(), Hex());

  const Radii radii = RevealRadii();
  for (const AvE::NodeData& node : instance->nodes) {
    if (node.type == NodeType::Tower || !Contains(node.pos)) continue;
    const NodeStatus status = AvEUtils::GetNodeStatus(node);
    hexes_.At(node.pos.q, node.pos.r).status = status;
    if (status == NodeStatus::Cleared) UpdateEmptyHexFogStatusInArea(node.pos, radii.partial, NodeStatus::Revealed);
  }
  for (const AvE::NodeData& node : instance->nodes) {  // fog never covers a tower
    if (node.type != NodeType::Tower || !Contains(node.pos)) continue;
    // The controller reads the scale when it creates the hex, which happens in GetHex further
    // down.
    fog.SetScaleOverride(node.pos, fog.WatchTowerFogCutoutScale);
    hexes_.At(node.pos.q, node.pos.r).status = NodeStatus::Cleared;
    if (AvEUtils::GetNodeStatus(node) == NodeStatus::Cleared) RevealNodesNearTower(node.pos);
  }
  for (const AvE::NodeData& node : instance->nodes) {
    if (AvEUtils::GetNodeStatus(node) == NodeStatus::Cleared) {
      // Runs last, so that empty hexes next to a cleared node or tower end up Cleared and without
      // delay, even if a tower has just made them Revealed.
      UpdateEmptyHexFogStatusInArea(node.pos, 1, NodeStatus::Cleared);
    }
  }
  for (int x = 0; x < hexes_.Width(); ++x) {
    for (int y = 0; y < hexes_.Height(); ++y) {
      const Hex& hex = hexes_.At(x, y);
      fog.UpdateHex(fog.GetHex(x, y), hex.status, animate, hex.delay);
    }
  }
  // The map is only borrowed for this call, so IsOpen must not be used outside it.
  openNodeMap = nullptr;
}

bool AvEFogHelper::IsOpen(HexPos pos) const {
  return openNodeMap->Contains(pos.q, pos.r) && openNodeMap->At(pos.q, pos.r) != 0;
}

void AvEFogHelper::UpdateEmptyHexFogStatus(HexPos pos, NodeStatus status, float delay) {
  if (Contains(pos) && !IsOpen(pos)) hexes_.At(pos.q, pos.r) = {status, delay};
}

void AvEFogHelper::UpdateEmptyHexFogStatusInArea(HexPos pos, int radius, NodeStatus status) {
  UpdateEmptyHexFogStatus(pos, status, 0);
  sTempHexList.clear();
  for (int ring = 1; ring <= radius; ++ring) HexUtils::GetRing(pos, ring, sTempHexList);
  for (const HexPos hex : sTempHexList) UpdateEmptyHexFogStatus(hex, status, 0);
}

void AvEFogHelper::RevealNodesNearTower(HexPos tower) {
  ForEachNearTower(tower, [this](HexPos pos, float delay) {
    if (!Contains(pos)) return;
    Hex& hex = hexes_.At(pos.q, pos.r);
    if (!IsOpen(pos)) {
      hex = {NodeStatus::Revealed, delay};
    } else if (hex.status == NodeStatus::Revealed) {
      // An open node keeps its status and only takes over the delay. This reads the status set in
      // the first pass of UpdateFog.
      hex.delay = delay;
    }
  });
}

// ---- Strategy view

void AvEStratMapNodeStatusHelper::Update(const AvE::InstanceData* instance) {
  if (!instance || !instance->HasMap()) return;
  if (delays_.Width() != instance->mapWidth || delays_.Height() != instance->mapHeight) {
    delays_ = {instance->mapWidth, instance->mapHeight};
  }
  for (int r = 0; r < delays_.Height(); ++r) std::fill_n(delays_.Row(r), delays_.Width(), 0.0f);
  for (const AvE::NodeData& tower : instance->nodes) {
    if (tower.type != NodeType::Tower || AvEUtils::GetNodeStatus(tower) != NodeStatus::Cleared) continue;
    ForEachNearTower(tower.pos, [&](HexPos pos, float delay) {
      const AvE::NodeData* node = delays_.Contains(pos.q, pos.r) ? instance->NodeAt(pos) : nullptr;
      const bool isRevealed =
          node && node->type != NodeType::Tower && AvEUtils::GetNodeStatus(*node) == NodeStatus::Revealed;
      // Nodes that no cleared tower reveals keep a delay of 0. Where towers overlap, the last one
      // in the list wins, as in RevealNodesNearTower.
      if (isRevealed) delays_.At(pos.q, pos.r) = delay;
    });
  }
}
