#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>

#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/battle/BattleRoom.h"
#include "standins/backend/Call.h"

namespace standins {

// The battle server: its clients connect under "/battle". A battle whose record says that a server runs it begins when
// the first of them asks for it, as far on as the clock says.
class BattleRooms : public Service {
 public:
  void Serve(Backend& backend, MessageSocket& socket);  // on the connection's thread, until it has ended
  void DropSockets();
  // The battle of that record with the rules of now.
  BattleSetup SetupOf(Call& call, const engine::Json& record) const;
  // Whether somebody has asked for a battle that goes on. Within calls only.
  bool IsWatched(const std::string& battleId) const;
  // Nobody, and nothing, before somebody has asked for it. Within calls only.
  std::vector<std::int64_t> UidsIn(const std::string& battleId) const;
  BattleResults StandingOf(const std::string& battleId) const;

 private:
  using Room = std::shared_ptr<BattleRoom>;

  void Hear(Backend& backend, BattleClient& client, Room& room, std::string_view message);
  void Prove(Backend& backend, BattleClient& client, const engine::Json& command) const;
  Room FindRoom(Backend& backend, const std::string& battleId);  // null: there is no such battle
  Room Open(Call& call, const engine::Json& record);
  void WriteRules(Call& call) const;

  std::mutex mutex_;
  std::set<BattleClient*> clients_;
  const engine::TemporaryFolder rules_;
  std::map<std::string, Room> rooms_;  // by the battle's id; within calls only
};

}  // namespace standins
