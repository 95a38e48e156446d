#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/core/simulation/FrameRecord.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/CombatRewards.h"
#include "engine/core/Object.h"

namespace engine {
class SceneObject;
}

namespace WylGameplay {

struct TransitionState;

enum class eEnteredFrom { None, World, Loader, Campaign };

// The parameters of a battle. They are passed along with the transition to the combat mode:
//
//   auto init = std::make_shared<CombatModeInit>();
//   init->EnteredFrom = eEnteredFrom::World;
//   init->CombatType = SimBridge::SIMCTXT_Combat_Local;
//   init->combatData = std::make_shared<CombatInstanceData>(record);
//   GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_COMBAT, init);
struct CombatModeInit {
  using Object = engine::Ref<engine::SceneObject>;

  std::string MapNameOverride;  // overrides the map in the battle's data
  eEnteredFrom EnteredFrom = eEnteredFrom::None;
  SimBridge::enSimContextTypes CombatType = SimBridge::SIMCTXT_None;
  std::int32_t PositionHash = 0;                         // hash of the hex that the map showed; 0: none
  std::shared_ptr<CombatInstanceData> combatData;        // a copy, because the battle changes it
  std::optional<std::vector<std::string>> ReplayEvents;  // the recorded commands, for a replay
  Object GO_Camera, GM_Manager, GO_PersistentGeo, GO_GroundGeo, GO_CustomParent;  // found in the battle's scene

  std::string GetMapName() const;
  const std::string& GetCombatStateConfigId() const { return combatData->CombatStateConfigId; }
  CombatRewards::RewardSet GetRewardSet() const;               // possible rewards
  std::array<std::int32_t, 3> GetOpponentTowerLevels() const;  // gate, sentry and main tower
  void Activate(const TransitionState& state) const;           // shows the scene's hidden objects

  // The two sides from the player's point of view; for spectators, `me` is the defender. Null if a side has no player.
  struct Sides {
    const CombatInstanceData::Player* me = nullptr;
    const CombatInstanceData::Player* opponent = nullptr;
  };
  Sides GetSides() const;
};

// A request to join a battle.
struct CombatJoinInit {
  std::string BattleKnobId;
  Hux::Action<bool> Callback;  // see CombatManager::JoinCombat
  SimBridge::enSimContextTypes TypeOverride = SimBridge::SIMCTXT_None;
  std::int32_t PositionHash = 0;
  bool Observer = false;
};

}  // namespace WylGameplay

// Dispatched when the player has left the combat mode.
struct CombatShutdown {};
