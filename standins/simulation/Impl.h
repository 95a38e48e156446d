#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <vector>

#include "standins/simulation/Battle.h"
#include "standins/simulation/Turn.h"

namespace Simulation {

// A copy of the state after the last step, which other threads can read during the next one.
struct View {
  struct VisibleEntity {
    std::uint64_t id = 0;
    std::int32_t kind = 0, player = 0;
    Point position;
    std::int32_t freeSlots = 0;  // room for more units to take cover
  };
  std::int32_t frame = 0;
  SimBridge::eCombatPhase phase = SimBridge::kCP_Uninitialized;
  SimBridge::eVictoryState victory = SimBridge::kVS_None;
  std::int32_t winner = -1;
  std::vector<Player> players;
  std::vector<VisibleEntity> entities;
  std::shared_ptr<const Rules> rules;
  std::shared_ptr<const Map> map;  // with the current buildings
  std::shared_ptr<const Battle::Grid> grid = std::make_shared<const Battle::Grid>();

  const Player* PlayerAt(int index) const;
  const Kind* CardAt(int player, int slot) const;  // null if there is none
};

// A command, and the frame in which it takes effect on this machine. That frame is later than the command's own if the
// command arrived too late.
struct ScheduledCommand {
  Command command;
  std::int32_t dueFrame = 0;
  bool isDone = false;
  bool operator<(const ScheduledCommand& other) const { return command < other.command; }
};

struct Battle::Impl {
  explicit Impl(SimBridge::enSimContextTypes type)
      : isLocal(type >= SimBridge::SIMCTXT_Combat_SingleAgainstAI && type <= SimBridge::SIMCTXT_Combat_Replay) {}

  // Only for the thread that steps:
  const bool isLocal;
  std::shared_ptr<const Rules> rules;
  BattleSettings settings;
  Map map;
  State state;
  StepEvents stepEvents;
  std::vector<ScheduledCommand> scheduledCommands;  // sorted; executed commands are kept for half a minute
  struct PastFrame {
    State before;
    std::vector<WylCombatSim::SimEvent> events;  // events of the frame that followed
  };
  std::deque<PastFrame> pastFrames;                    // the last seconds; empty unless the battle follows a server
  std::vector<WylCombatSim::SimEvent> reportedEvents;  // events of recalculated frames that the client already has
  bool isBegun = false;

  std::atomic<bool> isPaused = false;

  mutable std::mutex inboxMutex;
  std::vector<Command> inbox;

  mutable std::mutex viewMutex;
  View view;

  Turn NewTurn() { return {*rules, settings, map, state, stepEvents}; }
  Player* PlayerAt(int index);
  std::int64_t EnergyLeft(std::size_t player) const;  // minus the cost of cards that have not appeared yet
  void Begin();
  void Advance();
  void TakeInbox();
  void Publish(bool hasNewMap = false);
  void Post(const Command& command);
  void RemoveBuilding(Building& building);
  bool Restore(const Snapshot& snapshot);
  void ScheduleCommand(const Command& command);
  void ReplaceState(State newState);
  bool GoBackBefore(std::int32_t frame);  // false if that is too long ago
  void AdvanceWithHistory();              // advances by a frame in a battle that follows a server
  template <class Function>
  auto ReadView(const Function& read) const {
    std::lock_guard lock(viewMutex);
    return read(view);
  }

  // Frame.cpp
  void Write(WylCombatSim::SimLogicStruct& frame) const;
};

}  // namespace Simulation
