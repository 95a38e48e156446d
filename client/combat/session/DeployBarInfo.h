#pragma once

#include <cstdint>
#include <map>

struct EntityConfig;
namespace WylCombatSim {
struct SimLogicFrame;
}

namespace WylGameplay {

// Each player's selected card, and the last frame, which lists the cards of all players.
struct DeployBarInfo {
  static constexpr std::int32_t INVALID_UNIT_INDEX = -1;
  static constexpr std::int32_t INVALID_PLAYER_INDEX = -1;

  // Valid until two more frames are applied.
  const WylCombatSim::SimLogicFrame* cachedRef_lastAppliedLogicFrame = nullptr;
  // Both by player index.
  std::map<std::int32_t, std::int32_t> m_currentUnitIndex;
  std::map<std::int32_t, const EntityConfig*> m_currentEntityConfig;
  std::int32_t m_currentPlayerIdx = INVALID_PLAYER_INDEX;  // the player who selected a card last
};

}  // namespace WylGameplay
