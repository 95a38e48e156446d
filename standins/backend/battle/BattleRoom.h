#pragma once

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

// A client that follows a battle.
struct BattleClient {
  explicit BattleClient(MessageSocket& socket) : outbox(socket) {}

  Outbox outbox;
  std::int64_t uid = 0;  // who it says it is
  std::string token;     // of his, once it has shown it; empty until then
  // Of the battle that it follows.
  bool isProven = false;  // it has spoken there, with its token
  bool wantsSnapshot = false;
  int commandsLeft = 0;                               // in this second
  std::map<std::int32_t, engine::Json> digests = {};  // of frames that are yet to come here
};

// Runs one battle by the machine's clock, on a thread of its own. It takes commands from those who may give them, hands
// them on to everybody, and sees to it that all fight the same battle. Any thread may call it.
class BattleRoom {
 public:
  using Json = engine::Json;

  struct Setup : BattleSetup {
    std::int64_t begun = 0;  // by the machine's clock, in milliseconds
    int delay = 0;           // after which a frame is seen. Deploys are here before it is their time
    bool allowsCheats = false;  // who fights in it may put any unit anywhere, for either side, and fell a building
    std::function<bool(const std::string& type)> isLost = {};  // whether the next message of that type is
    // Called once, on the battle's thread, with all that was done in it for those who want to see it again.
    std::function<void(const BattleResults&, const Json& replay)> onEnd = {};
  };
  explicit BattleRoom(Setup setup);
  ~BattleRoom();
  BattleRoom(const BattleRoom&) = delete;
  BattleRoom& operator=(const BattleRoom&) = delete;

  void Join(BattleClient& client);  // a snapshot follows
  void Resync(BattleClient& client);
  void Leave(BattleClient& client);                      // before it goes; also when it has never joined
  void Hear(BattleClient& client, const Json& command);  // it is proven

  bool IsOver() const;
  std::vector<std::int64_t> Uids() const;  // of the record's players, or who has taken their places
  BattleResults Standing() const;          // what would come of it now; empty before it has begun

 private:
  // Who plays for a player.
  struct Seat {
    std::int64_t uid = 0;
    int type = 0;              // see CombatPlayerType
    std::int32_t lostAt = -1;  // the frame since which nobody is connected for him; -1: somebody is
    bool isReplaced = false;   // by the computer, until he is back
  };
  struct Deed {
    std::int32_t frame = 0;
    std::string text;
  };
  // How often clients saw the same battlefield as there was here, and how often another one.
  struct Reports {
    int same = 0, different = 0;
  };

  void Run();
  void Step();
  void CompareDigests();
  void SendSnapshots();
  void SendTick();
  void MindTheAbsent();
  void SendCounts();

  bool Cheat(const std::string& name, const Json& data);
  bool Apply(const std::string& name, int player, std::int32_t frame, const Json& data);
  void Replace(int player, CombatPlayerType type);
  void Reflect(const Json& command);
  void Remember(std::int32_t frame, const Json& command) { deeds_.push_back({frame, command.ToText()}); }
  void RememberAsPlayed(Json command, Json data, std::int32_t frame);
  void Tell(BattleClient& client, const std::string& type, const Json& payload) const;
  void TellAll(const std::string& type, const Json& payload) const;
  Json AboutThis() const;              // with which each message begins
  int SeatOf(std::int64_t uid) const;  // -1: he only watches
  int TakeSeat(std::int64_t uid, std::int64_t player);  // of a computer, where developers fight; -1: it is not free

  Json GetReplay() const;

  const Setup setup_;
  mutable std::mutex mutex_;  // of all below
  std::condition_variable isEndingNow_;
  Simulation::Battle battle_{SimBridge::SIMCTXT_Combat_SimClient};
  WylCombatSim::SimLogicStruct frame_;
  std::set<BattleClient*> clients_;
  std::vector<Seat> seats_;
  std::map<std::int32_t, Json> digests_;  // by frame
  Reports reports_;
  std::vector<Deed> deeds_;
  bool isEnding_ = false, isOver_ = false;
  std::thread thread_;
};

}  // namespace standins
