/*
 * Gathers the number of entities, their total health and their combined flags for each player
 * slot, then writes a table for the first m_numPlayers slots. It trusts the frame's counts as loop
 * limits, so they must already lie within their arrays, as after ClampCountsToArrays.
 */
#include "client/core/simulation/FrameDigest.h"

#include <string>

namespace WylCombatSim {

engine::Json DigestPlayers(const SimLogicStruct& frame) {
  struct PlayerDsyncInfo {
    std::int32_t numEntities = 0;
    float sumEntityHealth = 0;
    std::int32_t sumEntityState = 0;
  } players[PlayerFrameDataInfo::NUM_PLAYERS];
  const EntitiesSnapshot& entities = frame.entitiesSnapshot;
  for (int i = 0; i < entities.m_numEntityInfos; ++i) {
    const EntityInfo& entity = entities.m_entityInfos[i];
    // Skips entities without a valid player, whose index would fall outside `players`.
    if (entity.playerIdx < 0 || entity.playerIdx >= PlayerFrameDataInfo::NUM_PLAYERS) continue;
    PlayerDsyncInfo& player = players[entity.playerIdx];
    ++player.numEntities;
    // Float addition rounds, so the total can depend on the order of the entities.
    player.sumEntityHealth += entity.health;
    // Collects bits rather than adding: flags 5 and 4 give 5.
    player.sumEntityState |= entity.flags;
  }
  engine::Json digests = engine::Json::Table();
  for (int i = 0; i < frame.playerFrameDataInfo.m_numPlayers; ++i) {
    const PlayerDsyncInfo& player = players[i];
    digests.Set(std::to_string(i),
                engine::Json::Table({{"numEntities", player.numEntities},
                                     {"sumEntityHealth", static_cast<std::int32_t>(player.sumEntityHealth)},
                                     {"sumEntityHealthFloat", player.sumEntityHealth},
                                     {"sumEntityState", player.sumEntityState}}));
  }
  return digests;
}

}  // namespace WylCombatSim
