#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "engine/core/Json.h"
#include "standins/backend/battle/BattleSetup.h"
#include "standins/backend/Outbox.h"

namespace standins {

// Returns the time of this machine's clock. The backend's clock can be ahead of it.
std::int64_t MachineMillis();

// A client that follows a battle.
struct BattleClient {
  explicit BattleClient(ServerWebSocket& socket) : outbox(socket) {}

  Outbox outbox;
  std::int64_t uid = 0;  // as claimed by the client
  std::string token;     // the player's token; empty until the client has sent it
  // About the battle that the client follows now:
  bool isAuthenticated = false;  // the client has sent a message with a valid token, and has not fallen silent since
  int unansweredTicks = 0;       // ticks, one per second, since its last message
  bool wantsSnapshot = false;
  int commandsLeft = 0;  // how many more it may send in this second
  // Summaries of the client's battle, by frame. Each one waits until the server reaches that frame.
  std::map<std::int32_t, engine::Json> digests = {};
};

// Runs one battle by the machine's clock, on a thread of its own. It accepts commands from the players, forwards them
// to all clients, and makes sure that everybody sees the same battle. Any thread may call it.
class BattleRoom {
 public:
  using Json = engine::Json;

  struct Setup : BattleSetup {
    std::int64_t startedAtMS = 0;  // by the machine's clock
    int delayMS = 0;               // how late the battle runs, so that deploys arrive before their frame is due
    int maxAbsenceSeconds = 10;    // until the computer replaces a player who is gone
    bool wasInterrupted = false;   // the backend was restarted during the battle
    bool allowsCheats = false;     // players may put any unit anywhere, for either side, and destroy buildings
    std::function<bool(const std::string& type)> shouldDrop = {};  // whether to drop the next message of that type
    // Called once when the battle ends, on its thread, with the results and a replay.
    std::function<void(const BattleResults&, const Json& replay)> onEnd = {};
  };
  explicit BattleRoom(Setup setup);
  ~BattleRoom();
  BattleRoom(const BattleRoom&) = delete;
  BattleRoom& operator=(const BattleRoom&) = delete;

  void Join(BattleClient& client);  // adds a client, which then gets a snapshot
  void Resync(BattleClient& client);
  void Leave(BattleClient& client);  // must be called before the client is destroyed; harmless if it never joined
  void OnCommand(BattleClient& client, const Json& command);  // the caller has checked the client's token

  bool IsOver() const { return isOver_; }  // does not wait, even while the battle catches up with the clock
  std::vector<std::int64_t> Uids() const;  // returns the players' uids, including players who have replaced a computer
  // Returns the results as if the battle ended now; empty before it has begun, and while it catches up with the clock.
  BattleResults CurrentResults() const;

 private:
  // One of the battle's players, and whether the computer plays for them.
  struct Seat {
    std::int64_t uid = 0;
    int type = 0;                   // see CombatPlayerType
    std::int32_t absentSince = -1;  // frame since which the player is absent; -1: present, or has not joined yet
    bool isReplaced = false;        // the computer plays until the player is back
    // Frames in which the player's commands take effect. Each frame is kept for a second after it has passed.
    std::vector<std::int32_t> commandFrames = {}, emoteFrames = {};
  };
  struct RecordedCommand {
    std::int32_t frame = 0;
    std::string text;
  };
  // How many digests of clients were the same as this battle's own, and how many were different.
  struct Reports {
    int same = 0, different = 0;
  };

  void Run();
  void Step();
  void CompareDigests();
  void SendSnapshots(bool isTickDue);
  void SendTick(bool isOnTime);
  void MarkAsAbsent(BattleClient& client);
  void MarkAllAsAbsent();
  void ReplaceAbsentPlayers();
  void SendCounts();

  bool Cheat(const std::string& name, const Json& data);
  bool Apply(const std::string& name, int player, std::int32_t frame, const Json& data);
  void Replace(int player, CombatPlayerType type);
  void ForwardToAll(const Json& command);
  void Record(std::int32_t frame, const Json& command) { recordedCommands_.push_back({frame, command.ToText()}); }
  void RecordAsPlayed(Json command, Json data, std::int32_t frame);
  void Notify(BattleClient& client, const std::string& type, const Json& payload) const;
  void NotifyAll(const std::string& type, const Json& payload) const;
  Json CommonFields() const;                            // returns the fields with which each message begins
  int SeatOf(std::int64_t uid) const;                   // -1: a spectator
  int TakeSeat(std::int64_t uid, std::int64_t player);  // replaces a computer in a developer's battle; -1: impossible

  Json GetReplay() const;

  const Setup setup_;
  std::atomic<bool> isEnding_ = false, isOver_ = false;
  std::atomic<bool> isFarBehind_ = true;  // the battle catches up with the clock, and keeps the mutex for that long
  mutable std::mutex mutex_;              // guards everything below
  std::condition_variable endRequested_;
  Simulation::Battle battle_{SimBridge::SIMCTXT_Combat_SimClient};
  WylCombatSim::SimLogicStruct frame_;
  std::set<BattleClient*> clients_;
  std::vector<Seat> seats_;
  std::map<std::int32_t, Json> digests_;  // digests of this battle, by frame
  Reports reports_;
  bool hasLateCommand_ = false;      // a command took effect later than it says, so clients need snapshots
  std::int32_t nextCorrection_ = 0;  // earliest frame for corrective snapshots between two ticks
  std::vector<RecordedCommand> recordedCommands_;
  std::thread thread_;
};

}  // namespace standins
