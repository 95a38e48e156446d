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

// Tracks the players of each battle: who they are, which of them is the local player, and whether a human or the
// computer controls them.
//
// Before a battle, AddPlayer and InitPlayer record its players on the main thread. The simulation's thread then passes
// them to the library with AddPlayersToSimulation and InitPlayersInSimulation, again at each attempt to set up the
// battle. Everything else is for the main thread only.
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
  // If the user does not take part in the battle, chooses which player to show as the local one. Call after adding all
  // players.
  void LastChanceLocalPlayerAssignment(Knob& knob);
  void InitPlayer(Knob& knob, const CombatInstanceData::Player& player, const CombatStateConfig& combatConfig);
  static void AddPlayersToSimulation(const Knob& knob);   // call after stage 3 of LibraryInit
  static void InitPlayersInSimulation(const Knob& knob);  // call after stage 4

  // ---- Players
  std::int32_t LocalPlayerIndex() const;                                      // throws if it is unknown
  std::int32_t UnsafeLocalPlayerIndex() const { return m_localPlayerIndex; }  // -1: unknown
  void SetLocalPlayerIndex(std::int32_t index) { m_localPlayerIndex = index; }
  static bool IsLocalOrFriendlyPlayer(const Knob& knob, std::int64_t uid);
  std::int32_t GetPlayerIndex(const Knob& knob, std::int64_t uid) const;         // -1: not in this battle
  std::int32_t GetPlayerIndexFromUID(const Knob& knob, std::int64_t uid) const;  // also -1 for uid 0
  PlayerManagerInfo* getPlayerInfo(Knob& knob, std::int32_t index) const;        // null if missing, which is logged
  const PlayerManagerInfo* getPlayerInfo(const Knob& knob, std::int32_t index) const;
  PlayerManagerInfo* LocalPlayerInfo(Knob& knob) const { return getPlayerInfo(knob, LocalPlayerIndex()); }
  std::int32_t GetNumPlayers(const Knob& knob) const;
  std::int32_t GetPlayerTypeByIndex(const Knob& knob, std::int32_t index) const;
  SimBridge::Side GetPlayerSideByIndex(const Knob& knob, std::int32_t index) const;
  bool AreOnSameSide(const Knob& knob, std::int32_t index, std::int32_t other) const;
  bool IsOnLocalSide(const Knob& knob, std::int32_t index) const;  // whether this is the local player or a teammate
  std::string GetPlayerName(const Knob& knob, std::int32_t index, bool& isLocal) const;
  std::string GetPlayerNameOverride(const Knob& knob, std::int32_t index) const;  // name in the battle's data, or empty
  std::string GetPlayerCommanderIdByIndex(const Knob& knob, std::int32_t index) const;
  // Returns null if the battle's data has no such player. The result is valid until the battle ends.
  const CombatInstanceData::Player* GetCombatInstanceDataPlayerByIndex(const Knob& knob, std::int32_t index) const;
  std::int32_t GetUnitLevelForPlayer(const Knob& knob, std::int32_t index, std::string_view unitConfigId) const;
  std::int32_t GetUnitBuffsForPlayer(const Knob& knob, std::int32_t index, std::string_view unitConfigId) const;
  float GetPlayerEnergy(const Knob& knob, std::int32_t index) const;
  std::string GetAIDebug() const;  // state of the computer player, for developers

  // ---- During the battle
  void ApplyLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame);
  void ApplySnapshot(Knob& knob);

  // Lets a human or the computer control a player from `frame` on; `broadcast` also tells the other clients.
  void ReplaceSimPlayer(Knob& knob, std::int64_t uid, std::int32_t type);
  void ReplaceSimPlayer(Knob& knob, std::int32_t playerIndex, std::int32_t type, std::int32_t frame, bool broadcast);
  void StartCombatForLocalPlayer(Knob& knob);
  bool IsHumanControlled(const Knob& knob, std::int32_t index) const;  // whether a human is in control, or soon will be
  bool EndCombatForLocalPlayer(Knob& knob, bool& wasHuman);            // returns whether the computer takes over
  void LocalPlayerReconnected(Knob& knob);
  std::int32_t TogglePlayerType(Knob& knob);  // returns the new type; -1: no local player

 private:
  static std::int32_t replaceFrame(const Knob& knob);
  void NotifyOfChange(const Knob& knob, std::int32_t index, std::int32_t type) const;

  std::int32_t m_localPlayerIndex = -1;
};

}  // namespace WylGameplay
