#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/combat/session/PlayerManagerInfo.h"
#include "client/kernel/Cog.h"

struct CombatStateConfig;
namespace WylCombatSim {
struct SimContextKnob;
struct SimLogicFrame;
}  // namespace WylCombatSim

namespace WylGameplay {

// Knows the players of each battle: who they are, which of them is the player of this device, and who plays for them, a
// human or the computer.
//
// Before a battle, AddPlayer and InitPlayer write down on the main thread what is known of its players; the simulation's
// thread then tells the library, with AddPlayersToSimulation and InitPlayersInSimulation, as often as it has to begin
// anew. All else is for the main thread.
class PlayerManager : public WylCommon::Cog<PlayerManager> {
 public:
  static constexpr std::int32_t PLAYER_TYPE_HUMAN = 100;
  static constexpr std::int32_t PLAYER_TYPE_AI = 101;
  static constexpr std::int32_t PLAYER_TYPE_NETWORKED = 102;
  static constexpr std::int32_t PLAYER_TYPE_NEUTRAL = 103;
  static constexpr std::int32_t PLAYER_TYPE_PENDING = 104;
  static constexpr std::int32_t PLAYER_AI_TYPE_AI = 0;
  static constexpr std::int32_t PLAYER_AI_TYPE_PLAYER = 1;
  static constexpr std::int64_t AI_1_UserId = 101;
  static constexpr std::int64_t AI_2_UserId = 102;
  static constexpr std::int64_t Neutral_UserId = 201;

  using Knob = WylCombatSim::SimContextKnob;

  static PlayerManager* GetInstanceFromApparatus() { return GetInstance(); }

  // ---- Before the battle
  void AddPlayer(Knob& knob, std::int64_t uid, WylCombatSim::UniqId teamHash, std::int32_t type, SimBridge::Side side);
  void LastChanceLocalPlayerAssignment(Knob& knob);  // after all have been added
  void InitPlayer(Knob& knob, const CombatInstanceData::Player& player, const CombatStateConfig& combatConfig);
  static void AddPlayersToSimulation(const Knob& knob);   // after stage 3 of the library
  static void InitPlayersInSimulation(const Knob& knob);  // after stage 4

  // ---- Who is who
  std::int32_t LocalPlayerIndex() const;  // throws while there is none
  std::int32_t UnsafeLocalPlayerIndex() const { return m_localPlayerIndex; }  // -1 while there is none
  void SetLocalPlayerIndex(std::int32_t index) { m_localPlayerIndex = index; }
  static bool IsLocalOrFriendlyPlayer(const Knob& knob, std::int64_t uid);
  std::int32_t GetPlayerIndex(const Knob& knob, std::int64_t uid) const;         // -1 for a stranger
  std::int32_t GetPlayerIndexFromUID(const Knob& knob, std::int64_t uid) const;  // and for nobody
  PlayerManagerInfo* getPlayerInfo(Knob& knob, std::int32_t index) const;        // null, and logged, for a wrong one
  const PlayerManagerInfo* getPlayerInfo(const Knob& knob, std::int32_t index) const;
  PlayerManagerInfo* LocalPlayerInfo(Knob& knob) const { return getPlayerInfo(knob, LocalPlayerIndex()); }
  std::int32_t GetNumPlayers(const Knob& knob) const;
  std::int32_t GetPlayerTypeByIndex(const Knob& knob, std::int32_t index) const;
  SimBridge::Side GetPlayerSideByIndex(const Knob& knob, std::int32_t index) const;
  bool IsOnLocalSide(const Knob& knob, std::int32_t index) const;  // the player of this device, or who fights with him
  std::string GetPlayerName(const Knob& knob, std::int32_t index, bool& isLocal) const;
  std::string GetPlayerNameOverride(const Knob& knob, std::int32_t index) const;  // empty without one
  std::string GetPlayerCommanderIdByIndex(const Knob& knob, std::int32_t index) const;
  // Null without one; as long as the battle.
  const CombatInstanceData::Player* GetCombatInstanceDataPlayerByIndex(const Knob& knob, std::int32_t index) const;
  std::int32_t GetUnitLevelForPlayer(const Knob& knob, std::int32_t index, std::string_view unitConfigId) const;
  std::int32_t GetUnitBuffsForPlayer(const Knob& knob, std::int32_t index, std::string_view unitConfigId) const;
  float GetPlayerEnergy(const Knob& knob, std::int32_t index) const;
  std::string GetAIDebug() const;  // what the computer thinks, for developers

  // ---- During the battle
  void ApplyLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame);
  void ApplySnapshot(Knob& knob);

  // Who plays for somebody from `frame` on; `broadcast` tells the other clients too.
  void ReplaceSimPlayer(Knob& knob, std::int64_t uid, std::int32_t type);
  void ReplaceSimPlayer(Knob& knob, std::int32_t playerIndex, std::int32_t type, std::int32_t frame, bool broadcast);
  void StartCombatForLocalPlayer(Knob& knob);
  bool PlaysHimself(const Knob& knob, std::int32_t index) const;  // or will, in the frame that he was ordered to
  bool EndCombatForLocalPlayer(Knob& knob, bool& wasHuman);  // whether the computer plays on for him
  void LocalPlayerReconnected(Knob& knob);
  std::int32_t TogglePlayerType(Knob& knob);  // the new type; -1 without a local player

 private:
  static std::int32_t replaceFrame(const Knob& knob);
  void TellOfChange(const Knob& knob, std::int32_t index, std::int32_t type) const;

  std::int32_t m_localPlayerIndex = -1;
};

}  // namespace WylGameplay
