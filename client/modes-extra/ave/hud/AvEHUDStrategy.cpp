// The strategy view, which shows the islands from far away.
#include <cmath>
#include <utility>

#include "client/modes-extra/ave/hud/AvEHUD.h"
#include "client/modes-extra/ave/hud/AvEStrategyOverlays.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/world/HexUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "engine/core/Find.h"

using AvE::NodeStatus;
using AvE::NodeType;
using ReactiveViewLayer::ViewElement;

// Draws the far view: an icon per island, connections if the vine style asks for them, then the
// players. The status helper has to be updated before the loop, because AddPip and AddConnections
// read their delays from it.
void AvEHUD::AddStratMap(ViewElement& root) {
  const AvE::InstanceData& instance = *aveState->InstanceData;
  if (aveState->IsReplaying()) statusHelper.Update(&instance);  // islands fade in only during a replay
  const float momentDuration = aveState->ReplayMomentDuration();
  // Outside a timed replay the moment duration is 0, so the time is derived from the fog speed: a
  // speed of 0.5 gives 2.
  const float revealTime = momentDuration != 0 ? momentDuration : 1 / AvEUIConfig::Instance().FogRevealSpeed;
  for (const Node& node : instance.nodes) {
    AddPip(root, node, revealTime);
    const bool isSeen = AvEUtils::GetNodeStatus(node) != NodeStatus::Hidden;
    if (aveState->VineStyle == AvEVineStyle::Always && isSeen) AddConnections(root, node, revealTime);
  }
  AddParticipantIcons(root);
}

// An island counts as new if it was revealed after the replay's first moment. With moments 100 and
// 200, an island revealed at 150 fades in, while one revealed at exactly 100 is there from the
// start.
bool AvEHUD::IsRevealedByReplay(const Node& node) const {
  return aveState->IsReplaying() && !aveState->replayState->moments.empty() &&
         node.revealedTS > aveState->replayState->moments.front();
}

// ---- Icons

const GlobalValues::StrategyPipInfo* AvEHUD::GetPipInfo(const AvE::InstanceData& instance, const Node& node,
                                                        int& spriteIdx) {
  spriteIdx = -1;
  const NodeStatus status = AvEUtils::GetNodeStatus(node);
  if (status == NodeStatus::Hidden) return nullptr;
  const auto& infos = BalanceDataFacade::Instance().Section(&BalanceData::global_values).AvEStrategyPipInfos;
  const std::string faction = AvEUtils::GetFactionForNode(node);
  // The first entry that matches type, status and faction wins. An entry without a faction fits
  // any, so the order of the entries matters if a specific one is to take precedence.
  const auto* info = engine::FindIf(infos, [&](const GlobalValues::StrategyPipInfo& it) {
    return it.type == static_cast<int>(node.type) && it.subtype == AvE::Extensions::GetCachedString(status) &&
           (it.faction.empty() || it.faction == faction);
  });
  if (!info || info->sprites.empty()) return info;
  if (node.IsNormalCombat()) {  // random, but always the same for an island
    // The seed comes only from the position, so the sprite stays the same across renders. Islands
    // with equal products share a seed, for example (2, 6) and (3, 4), both 12.
    RandomMC random(RandomMC::GetSeed(node.pos.q * node.pos.r));
    spriteIdx = random.Range(0, static_cast<std::int32_t>(info->sprites.size()));
  } else if (node.type == NodeType::MiniBoss) {
    spriteIdx = AvEUtils::GetFirstNonClearedNPCIndex(node);
  } else if (node.type == NodeType::Boss && !node.npcData.empty()) {
    // A boss island takes its sprite from the commander of its first NPC. If that NPC has no
    // config, the index stays -1.
    const AvENPCConfig* npc = AvEUtils::GetNPCConfig(node.npcData.front().npcId);
    if (npc) spriteIdx = AvEUtils::GetBossIndex(instance.aveConfigId, npc->commanderId);
  }
  return info;
}

// Icons shrink as the camera zooms out.
float AvEHUD::GetDynamicStratPipScale() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  const auto* director = WorldCameraStore::Instance().CameraDirector();
  const float zoom = director ? director->CurrentZoom() : 0;
  // Maps the zoom between the threshold and 1 to a fraction from 0 to 1. With a threshold of 0.4,
  // a zoom of 0.7 gives 0.3 / 0.6 = 0.5, halfway between the two scales. At or below the threshold
  // the icon has its maximum scale. The threshold must stay below 1, or the division breaks down.
  const float zoomFraction =
      engine::Clamp01((zoom - config.StratIconZoomThreshold) / (1 - config.StratIconZoomThreshold));
  return std::lerp(config.StratIconScaleMin, config.StratIconScaleMax, 1 - zoomFraction);
}

// Adds the icon of one island, or nothing if it is hidden, has no matching icon entry or has no
// position.
void AvEHUD::AddPip(ViewElement& root, const Node& node, float revealTime) const {
  int spriteIdx = -1;
  const auto* info = GetPipInfo(*aveState->InstanceData, node, spriteIdx);
  const Vector3* island = info ? FindIslandPosition(node.pos) : nullptr;
  if (!island) return;
  const bool isNew = IsRevealedByReplay(node);
  AvEStrategyPipOverlay::Properties pip;
  pip.worldPos = *island;
  pip.pipInfo = *info;
  // Changes the overlay's own copy, so the shared balance data keeps its empty prefab.
  if (info->prefab.empty()) pip.pipInfo.prefab = "UI/SharedComponents/Widgets/ui_ave_strategyObj_01_pre";
  pip.spriteIdx = spriteIdx;
  // Passed as a function, so the overlay can ask for the current scale instead of keeping the one
  // from this render.
  pip.getDynamicScale = &AvEHUD::GetDynamicStratPipScale;
  // The helper's delay is counted in reveal steps: a delay of 3 with a reveal time of 0.5 starts
  // the fade at 1.5. Known islands get 0 for both values and appear at once.
  pip.delay = isNew ? statusHelper.GetStatusDelay(node.pos) * revealTime : 0;
  pip.revealTime = isNew ? revealTime : 0;
  root.Add(AvEStrategyPipOverlay::CreateElement(std::to_string(node.nodeId), std::move(pip)));
}

// ---- Connections

// A connection between two islands is drawn once, by the western one.
void AvEHUD::AddConnections(ViewElement& root, const Node& node, float revealTime) const {
  const AvE::InstanceData& instance = *aveState->InstanceData;
  const auto [q, r] = node.pos;
  // Nodes on the outermost rows and columns draw no connections. On a map 10 wide, these are the
  // columns 0 and 9.
  const bool isAtBorder = q == 0 || r == 0 || q == instance.mapWidth - 1 || r == instance.mapHeight - 1;
  if (node.type == NodeType::Empty || isAtBorder || !FindIslandPosition(node.pos)) return;
  const bool isNew = IsRevealedByReplay(node);
  const float delay = isNew ? statusHelper.GetStatusDelay(node.pos) * revealTime : 0;
  for (int i = 0; i < 6; ++i) {
    const auto direction = static_cast<HexDir>(i);
    // Bit i of the mask stands for the direction with that number, so a mask of 5 connects
    // directions 0 and 2.
    if (!(node.adjMask & 1 << i)) continue;
    const HexPos end = WorldShared::HexUtils::GetHexCorner(node.pos, direction);
    const Node* neighbor = AvEUtils::GetNode(instance, end);
    const bool isWestern =
        direction == HexDir::NorthWest || direction == HexDir::SouthWest || direction == HexDir::West;
    // The western neighbor draws this connection itself. If there is no node at that end, nobody
    // else would draw it, so it is kept and its far end is treated as Hidden.
    if (neighbor && isWestern) continue;
    const NodeStatus status = neighbor ? AvEUtils::GetNodeStatus(*neighbor) : NodeStatus::Hidden;
    root.Add(AvEStrategyNodeConnectionOverlay::Element(node, end, status, delay, isNew ? revealTime : 0));
  }
}

// ---- Players

// During a replay, only the local player is shown.
void AvEHUD::AddParticipantIcons(ViewElement& root) const {
  const AvE::InstanceData& instance = *aveState->InstanceData;
  UserProfileStore& profiles = UserProfileStore::Instance();
  for (const auto& [uid, participant] : instance.participants) {
    const bool isLocal = uid == LocalPlayerUtils::uid();
    const Vector3* island = FindIslandPosition(participant.pos);
    if (!island || (!isLocal && aveState->IsReplaying())) continue;
    std::string icon = profiles.GetUserPicture(uid);
    // Without a picture there is nothing to draw, so the player is left out, even the local one.
    if (icon.empty()) continue;
    root.Add(Element<AvEStrategyParticipantIcon>("Participant " + std::to_string(uid),
                                                 {.icon = std::move(icon),
                                                  .name = profiles.GetUserName(uid),
                                                  .isLocal = isLocal,
                                                  .getWorldPos = [position = *island] { return position; }}));
  }
}
