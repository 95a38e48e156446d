#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/simulation/FrameRecord.h"

namespace Simulation {

// A whole battle as text, to be sent to those who join it.
struct Snapshot {
  static constexpr const char* kEncoding = "z64";  // packed by zlib, then in Base64

  std::int32_t frame = 0;
  std::string text;
  std::int32_t sizeCompressed = 0;
  std::int32_t sizeUncompressed = 0;
  std::uint32_t crc32 = 0;  // of the compressed bytes
};

// A battle between two sides. The same rules, seed and commands give the same battle on every machine, frame by frame.
// One thread at a time sets it up, steps, saves and loads it; what is marked "any thread" may be called meanwhile, and
// never waits for a step. Nothing here throws: what is wrong with rules or arguments is logged, and left out.
class Battle {
 public:
  // Of snapshots and replays. Another one from the day on which the same commands lead elsewhere.
  static constexpr std::int32_t kForm = 5;

  explicit Battle(SimBridge::enSimContextTypes type = SimBridge::SIMCTXT_Combat_Local);
  ~Battle();

  // ---- Set-up, in this order. The first call forgets all that was before.
  bool LoadRules(const std::filesystem::path& folder);  // false: there are none
  void SetRandomSeed(std::uint32_t seed);
  void SetConfig(std::uint32_t combatStateConfig);  // the hash of its key
  void SetMapName(std::string_view name);
  void EnableEnergy(bool isEnabled);
  void AddPlayer(std::int32_t type, std::int32_t side);  // they count from 0
  void InitLoadout(int player, int handSize, std::string_view loadout, bool isShuffled);
  void InitBuffs(int player, std::string_view buffs);
  // Of a battle under way: from the next step.
  void SetEnergyRateMultiplier(int player, float factor);  // any thread
  void SetCommander(int player, std::string_view layout, std::string_view baseLayout, int commanderLevel,
                    int gateLevel);
  void SetImmortal(int player);
  void SetPersistentBuildingState(int player, int id, int state);      // 0: destroyed before the battle
  void SetPersistentBuildingHealth(int player, int id, float health);  // up to 1 a fraction, above it points

  // ---- Commands. Any thread. Arguments alone decide whether they are accepted; the rest when their frame comes.
  bool Deploy(int player, int slot, const Vec3& position, int frame);
  bool DebugDeploy(int player, std::uint32_t unit, int level, const Vec3& position, int frame);  // 0: now
  bool ReplacePlayer(int player, int type, int frame);
  void SetEnergy(int player, float energy);
  void PausePlayer(int player, bool isPaused);
  void ReplaceLoadout(int player, int slot, std::string_view loadout);  // of one card
  void KillBuilding(int player);

  // ---- Steps
  // One logic frame as the client asks for it: it says in the record which one is due, and in `fabler` whether a
  // snapshot is to be read or written. Everything else in the record is filled in.
  void Process(WylCombatSim::SimLogicStruct& frame, WylCombatSim::FablerInfo& fabler);
  void Step();  // to the next frame, without a record
  void Write(WylCombatSim::SimLogicStruct& frame) const;
  void SetPaused(bool isPaused);  // any thread
  bool IsPaused() const;          // any thread

  // ---- The whole state
  Snapshot Save() const;
  bool Load(const Snapshot& snapshot);  // false: it is damaged, and the battle stays as it was
  std::uint64_t Hash() const;

  // ---- What is known of the last finished step. Any thread.
  std::int32_t Frame() const;
  SimBridge::eCombatPhase Phase() const;
  SimBridge::eVictoryState Victory() const;
  std::int32_t Winner() const;  // a player; -1: nobody
  float Energy(int player) const;
  bool IsValidForDeploy(int player, int slot, const Vec3& position) const;
  // Where the units of a card would stand, as many as fit, the nearest place where it can be played, and which of the
  // units would go into a cover.
  bool GetDeployPreview(int player, int slot, const Vec3& position, std::span<Vec3> units, Vec3& fixedPosition,
                        std::span<std::int32_t> willCover = {}) const;
  // Enemies that could hit what is played there.
  std::vector<std::uint64_t> GetDeployThreats(int player, int slot, const Vec3& position, std::size_t most) const;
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
