#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/kernel/IApparatus.h"
#include "client/kernel/StateMachine.h"
#include "client/modes/TransitionModes.h"

namespace WylGameplay {

// Holds the modes of the game, which is always in one of them or on the way from one to another. `TransitionTo` is the
// only way to change modes:
//
//   GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_WORLD, WorldModeInitData{...});
class GameModeCog : public WylCommon::Cog<GameModeCog> {
 public:
  static constexpr std::string_view MODE_NONE = "None";  // active before the first mode, and after a failed transition
  static constexpr std::string_view MODE_STARTUP = "Startup";
  static constexpr std::string_view MODE_MODE_SELECT = "ModeSelect";
  static constexpr std::string_view MODE_USER_SELECT = "UserSelect";
  static constexpr std::string_view MODE_DEBUG_SCENE = "DebugScene";
  static constexpr std::string_view MODE_DEBUG_WINDOW = "DebugWindow";
  static constexpr std::string_view MODE_NUE_CHOOSE_FACTION = "NueChooseFaction";
  static constexpr std::string_view MODE_MIGRATING_CONTINENT = "MigratingContinent";
  static constexpr std::string_view MODE_WORLD = "World";
  static constexpr std::string_view MODE_REGION = "Region";
  static constexpr std::string_view MODE_COMBAT = "Combat";
  static constexpr std::string_view MODE_COMBAT_RALLY_SUMMARY = "CombatRallySummary";
  static constexpr std::string_view MODE_CAMPAIGN = "Campaign";
  static constexpr std::string_view MODE_AVE = "AvE";
  static constexpr std::string_view MODE_COMBAT_LOADER = "CombatLoader";
  static constexpr std::string_view MODE_ZOO = "Zoo";
  static constexpr std::string_view MODE_ZOO_LOADER = "ZooLoader";
  static constexpr std::string_view MODE_MAINTENANCE = "Maintenance";  // has no mode: TransitionTo throws

  static constexpr std::string_view TRANSITION_TO_STARTUP = "t_to_startup";
  static constexpr std::string_view TRANSITION_TO_MODE_SELECT = "t_to_mode_select";
  static constexpr std::string_view TRANSITION_TO_USER_SELECT = "t_to_user_select";
  static constexpr std::string_view TRANSITION_TO_DEBUG_SCENE = "t_to_debug_scene";
  static constexpr std::string_view TRANSITION_TO_DEBUG_WINDOW = "t_to_debug_window";
  static constexpr std::string_view TRANSITION_TO_NUE_CHOOSE_FACTION = "t_to_nue_choose_faction";
  static constexpr std::string_view TRANSITION_TO_MIGRATING_CONTINENT = "t_to_migrating_continent";
  static constexpr std::string_view TRANSITION_TO_WORLD = "t_to_world";
  static constexpr std::string_view TRANSITION_TO_REGION = "t_to_region";
  static constexpr std::string_view TRANSITION_TO_COMBAT = "t_to_combat";
  static constexpr std::string_view TRANSITION_TO_COMBAT_RALLY_SUMMARY = "t_to_combat_rally_summary";
  static constexpr std::string_view TRANSITION_TO_CAMPAIGN = "t_to_campaign";
  static constexpr std::string_view TRANSITION_TO_AVE = "t_to_ave";
  static constexpr std::string_view TRANSITION_TO_COMBAT_LOADER = "t_to_combat_loader";
  static constexpr std::string_view TRANSITION_TO_ZOO = "t_to_zoo";
  static constexpr std::string_view TRANSITION_TO_ZOO_LOADER = "t_to_zoo_loader";
  static constexpr std::string_view TRANSITION_TO_MAINTENANCE = "t_to_maintenance";

  explicit GameModeCog(WylCommon::IApparatus& apparatus);

  WylCommon::IApparatus& Apparatus() const { return m_apparatus; }

  // Leaves the current mode immediately; the new one starts some frames later. `data` is what the new mode expects.
  // Before a campaign battle is left for the town or the map, asks the player first, because it would not count. Does
  // nothing during another transition: check IsTransitioning first if the call must not get lost. Throws if there is no
  // mode of that name.
  void TransitionTo(std::string_view modeName, engine::Value data = {},
                    std::optional<TransitionType> transitionOverride = {});
  // Calls TransitionTo, but does nothing before there are modes. For the developers' menu, which can be used earlier.
  static void TransitionIfPossible(std::string_view modeName, engine::Value data = {});
  static bool IsTransitioning();  // false while no client is running
  // Returns the name of the current mode, or "t_to_..." during a transition.
  const std::string& GetCurrentStateName() const { return m_stateMachine.GetCurrentState(); }
  GameMode* getMode(std::string_view id) const;  // null if there is none

  void Cog_UpdateTickMain(WylCommon::CogManager&, float dt) override;

 private:
  static constexpr float fixedPhysicsDeltaTime = 0.033f;
  struct TransitionModesMap {
    std::string stateName;
    std::shared_ptr<TransitionModes> transitionState;
  };

  void BeginTransition(std::string_view modeName, engine::Value data, std::optional<TransitionType> transitionOverride);
  void CreateStateMachine();
  template <class T>
  void AddMode(std::string_view name);
  template <class T>
  void AddMode(std::string_view name, std::string_view transitionName,
               TransitionType defaultTransition = TransitionType::None, TransitionModes::Types fromModes = {});
  void UpdatePhysicsSimulation(float dt);

  WylCommon::IApparatus& m_apparatus;
  WylStateMachine::StateMachine m_stateMachine;
  std::map<std::string, std::shared_ptr<GameMode>, std::less<>> m_stateMap;
  std::map<std::string, TransitionModesMap, std::less<>> m_transitionMap;  // by target mode
  float timer = 0;                                                         // seconds still to be simulated by physics
  std::int64_t lastFrame = -1;
};

}  // namespace WylGameplay
