#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/simulation/FrameRecord.h"

namespace Simulation {

// The state of a whole battle as a string, which is sent to clients that join later.
struct Snapshot {
  static constexpr const char* kEncoding = "z64";  // compressed by zlib, then in Base64

  std::int32_t frame = 0;
  std::string text;
  std::int32_t sizeCompressed = 0;
  std::int32_t sizeUncompressed = 0;
  std::uint32_t crc32 = 0;  // of the compressed bytes
};

// A battle between two sides. The same rules, seed and commands lead to the same battle on every machine, frame by
// frame. Only one thread at a time may set it up, step, save or load it. Meanwhile, any thread can call commands,
// queries and functions marked "any thread"; they never wait for a step. Nothing here throws: invalid rules and
// arguments are logged and ignored.
//
// To set up a battle, call the functions below in their order, from LoadRules to SetPersistentBuildingHealth.
class Battle {
 public:
  // Version of snapshots and replays. It has to change whenever the same commands no longer lead to the same battle.
  static constexpr std::int32_t kVersion = 6;

  explicit Battle(SimBridge::enSimContextTypes type = SimBridge::SIMCTXT_Combat_Local);
  ~Battle();

  // ---- Setup
  bool LoadRules(const std::filesystem::path& folder);  // resets the battle; false if the folder has no rules
  void SetRandomSeed(std::uint32_t seed);
  void SetConfig(std::uint32_t combatStateConfig);  // by the hash of the row's key
  void SetMapName(std::string_view name);
  void EnableEnergy(bool isEnabled);
  void AddPlayer(std::int32_t type, std::int32_t side);  // players are numbered from 0
  void InitLoadout(int player, int handSize, std::string_view loadout, bool isShuffled);
  void InitBuffs(int player, std::string_view buffs);
  // During a battle, this takes effect with the next step.
  void SetEnergyRateMultiplier(int player, float factor);  // any thread
  void SetCommander(int player, std::string_view layout, std::string_view baseLayout, int commanderLevel,
                    int gateLevel);
  void SetImmortal(int player);
  void SetPersistentBuildingState(int player, int id, int state);      // 0: destroyed before the battle
  void SetPersistentBuildingHealth(int player, int id, float health);  // up to 1: a fraction; above: points

  // ---- Commands
  // Plays a card. Like all commands, checks only its arguments now; the rules are checked when it takes effect.
  bool Deploy(int player, int slot, const Vec3& position, int frame);
  bool DebugDeploy(int player, std::uint32_t unit, int level, const Vec3& position, int frame);  // 0: next frame
  bool ReplacePlayer(int player, int type, int frame);
  void SetEnergy(int player, float energy);
  void PausePlayer(int player, bool isPaused);
  void ReplaceLoadout(int player, int slot, std::string_view loadout);  // replaces one card
  void KillBuilding(int player);

  // ---- Steps
  // Advances to the frame that the client names in the record, and fills in the rest of the record. `fabler` says
  // whether to read or write a snapshot.
  void Process(WylCombatSim::SimLogicStruct& frame, WylCombatSim::FablerInfo& fabler);
  void Step();  // advances by one frame, without a frame record
  void Write(WylCombatSim::SimLogicStruct& frame) const;
  void SetPaused(bool isPaused);  // any thread
  bool IsPaused() const;          // any thread

  // ---- Snapshots
  Snapshot Save() const;
  bool Load(const Snapshot& snapshot);  // returns false, and changes nothing, if the snapshot is damaged
  std::uint64_t Hash() const;

  // ---- Queries about the last finished step
  std::int32_t Frame() const;
  SimBridge::eCombatPhase Phase() const;
  SimBridge::eVictoryState Victory() const;
  std::int32_t Winner() const;  // index of a player, or -1
  float Energy(int player) const;
  bool IsValidForDeploy(int player, int slot, const Vec3& position) const;
  // Previews a card played at `position`: where its units would land (as many as fit into `units`), which of them would
  // take cover, and the nearest position where the card can be played.
  bool GetDeployPreview(int player, int slot, const Vec3& position, std::span<Vec3> units, Vec3& fixedPosition,
                        std::span<std::int32_t> willCover = {}) const;
  // Returns the ids of enemies that could hit the units of a card played at `position`.
  std::vector<std::uint64_t> GetDeployThreats(int player, int slot, const Vec3& position, std::size_t maxCount) const;
  std::string DescribeComputer(int player) const;

  struct Grid {
    int width = 0, height = 0;
    float offsetX = 0, offsetZ = 0, precision = 0;
    std::vector<std::int32_t> cells;  // row by row; bits of SimBridge::ePathFlags
  };
  std::shared_ptr<const Grid> GetGrid() const;  // never null

 private:
  struct Impl;
  const std::unique_ptr<Impl> impl_;
};

}  // namespace Simulation
