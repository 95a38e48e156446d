#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/battle/BattleRoom.h"
#include "standins/backend/Call.h"

namespace standins {

// The battle server, to which clients connect under "/battle". A lobby's battle starts immediately. Any other battle
// that is run by the server starts when the first client asks for it, and catches up with the clock.
class BattleRooms : public Service {
 public:
  void Serve(Backend& backend, ServerWebSocket& socket);  // blocks until the connection closes
  void DropSockets();
  // Returns a battle, and starts it if nobody has asked for it before. Returns null if the server runs no such battle.
  std::shared_ptr<BattleRoom> FindRoom(Backend& backend, const std::string& battleId);
  // Returns the setup of a battle from its record, with the current rules.
  BattleSetup MakeSetup(Call& call, const engine::Json& record) const;
  // Whether this battle has started, and is still running. Call this only from handlers or within Backend::Transact.
  bool HasRunningRoom(const std::string& battleId) const;
  // Returns the battle's players; none until it has started. Call this only from handlers or within Backend::Transact.
  std::vector<std::int64_t> UidsIn(const std::string& battleId) const;
  // Returns the results as if the battle ended now; none until it has started and keeps up with the clock. Call this
  // only from handlers or within Backend::Transact.
  BattleResults CurrentResultsOf(const std::string& battleId) const;

 private:
  using Room = std::shared_ptr<BattleRoom>;

  void OnMessage(Backend& backend, BattleClient& client, Room& room, std::string_view message);
  void CheckToken(Backend& backend, BattleClient& client, const engine::Json& command) const;
  Room CreateRoom(Call& call, const engine::Json& record);
  void WriteRules(Call& call) const;

  std::mutex mutex_;
  std::set<BattleClient*> clients_;
  const engine::TemporaryFolder rules_;  // the current rules, as files for the simulation
  std::map<std::string, Room> rooms_;    // by the battle's id; guarded by Backend::Transact, not by the mutex
};

}  // namespace standins
