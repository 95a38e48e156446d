/*
 * Connects web socket clients to running battles and creates the battles' rooms from stored
 * records. Serve reads one socket's messages in a loop and OnMessage acts on them: registering
 * finds or creates a room, and later commands pass the token check before they reach it. Rooms are
 * shared pointers, held by rooms_ and by the clients that registered. Here mutex_ guards only
 * clients_, while FindRoom changes rooms_ inside a backend transaction. When a battle ends, its
 * room calls back to store the replay and the results.
 */
#include "standins/backend/battle/BattleRooms.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/core/data/JSON.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/routes/Battles.h"
#include "standins/backend/routes/DataRoutes.h"

namespace standins {
namespace {

using engine::Json;

// Answers a client that asks for the time on this machine's clock.
Json AnswerTimeRequest(const Json& question) {
  // The question is JSON embedded as a string. Its own fields are kept and sent back with the two
  // times.
  Json times = Hux::JSON::Parse(question["payload"].Text());
  if (!times.IsTable()) return Json::Table();
  times.Set("tymQueryReadMillis", MachineMillis());
  times.Set("tymReplySentMillis", MachineMillis());
  return Json::Table({{"payload", times.ToText()}});
}

}  // namespace

void BattleRooms::Serve(Backend& backend, ServerWebSocket& socket) {
  BattleClient client(socket);
  {
    const std::lock_guard lock(mutex_);
    clients_.insert(&client);
  }
  Room room;
  while (const std::optional<std::string> message = socket.NextMessage()) {
    try {
      OnMessage(backend, client, room, *message);
    } catch (const std::exception& error) {
      // A bad message does not end the connection, but it gets no reply either, because OnMessage
      // posts replies only near its end.
      engine::log::Info("Ignored a battle command of player {}: {}", client.uid, error.what());
    }
  }
  // The room and clients_ hold plain pointers to the client, which lives on this stack, so both
  // must forget it before the method returns.
  if (room) room->Leave(client);
  const std::lock_guard lock(mutex_);
  clients_.erase(&client);
}

// Holding the mutex keeps the clients alive during the loop, because Serve needs it to remove a
// client before destroying it.
void BattleRooms::DropSockets() {
  const std::lock_guard lock(mutex_);
  for (BattleClient* client : clients_) client->outbox.Drop();
}

void BattleRooms::OnMessage(Backend& backend, BattleClient& client, Room& room, std::string_view message) {
  if (engine::TakeUntil('\n', message) != "portal") return;
  Json data = Hux::JSON::Parse(message);
  const std::string type(data["pmsgtype"].Text());
  const std::string id(data["requestId"].Text());
  Json reply = Json::Table({{"ok", 1}});
  if (type == "combat-cmd") {
    CheckToken(backend, client, data);
    data.Remove("combatToken");  // secret, and all clients get the command
    if (room) room->OnCommand(client, data);
  } else if (type == "combat-register") {
    // Must come before the uid changes: Leave uses the old uid to mark that player's seat as
    // absent.
    if (room) room->Leave(client);
    client.token.clear();
    client.uid = data["puid"].Integer();
    room = FindRoom(backend, std::string(data["kid"].Text()));
  } else if (type == "combat-unregister" && room) {
    room->Leave(client);
    room = nullptr;
  } else if (type == "combat-resync" && room) {
    room->Resync(client);
  } else if (type == "combat-tsc") {
    reply = AnswerTimeRequest(data);
  }
  if (!id.empty()) client.outbox.Post(fmt::format("portal\nrequestId={}", id), Hux::JSON::Stringify(reply));
  // Joins only after the reply is posted, because Join immediately sends the subscriber count to
  // this client too.
  if (type == "combat-register" && room) room->Join(client);
}

// Anybody may watch, but whoever gives commands for a player must know the token that only this player was told.
void BattleRooms::CheckToken(Backend& backend, BattleClient& client, const Json& command) const {
  const std::string token(command["combatToken"].Text());
  if (command["playerUid"].Integer() != client.uid) throw std::runtime_error("the command names another player");
  // Only a client without an accepted token costs a transaction. Later commands are compared with
  // the stored token, until registering again clears it.
  if (client.token.empty()) {
    bool isValid = false;
    backend.Transact(
        [&](Call& call) { isValid = IsValidToken(call, command["uuidBattleKnobId"].Text(), client.uid, token); });
    if (isValid) client.token = token;
  }
  // The check for an empty token matters: after a failed validation client.token is still empty,
  // and an empty token would equal it.
  if (token.empty() || token != client.token) throw std::runtime_error("the token is missing or wrong");
}

// ---- Battles

BattleRooms::Room BattleRooms::FindRoom(Backend& backend, const std::string& battleId) {
  Room room;
  backend.Transact([&](Call& call) {
    // A room is over only after its onEnd has returned, so destroying it here does not join a
    // thread that still needs a transaction.
    std::erase_if(rooms_, [](const auto& each) { return each.second->IsOver(); });
    const Json record = FindBattle(call, battleId);
    room = engine::FindByKey(rooms_, battleId);
    if (room || record["SimState"].Integer() == 0) return;
    room = CreateRoom(call, record);
    rooms_[battleId] = room;
  });
  return room;
}

// A finished room stays in the map until the next FindRoom, hence the second check.
bool BattleRooms::HasRunningRoom(const std::string& battleId) const {
  const Room room = engine::FindByKey(rooms_, battleId);
  return room && !room->IsOver();
}

// Can block while the battle catches up with the clock, because the room keeps its mutex for that
// long. CurrentResultsOf returns empty results when the battle is far behind.
std::vector<std::int64_t> BattleRooms::UidsIn(const std::string& battleId) const {
  const Room room = engine::FindByKey(rooms_, battleId);
  return room ? room->Uids() : std::vector<std::int64_t>();
}

BattleResults BattleRooms::CurrentResultsOf(const std::string& battleId) const {
  const Room room = engine::FindByKey(rooms_, battleId);
  return room ? room->CurrentResults() : BattleResults();
}

BattleSetup BattleRooms::MakeSetup(Call& call, const Json& record) const {
  // The setup carries only the path of the rules, so the files must be on disk before a battle
  // uses it.
  WriteRules(call);
  const auto config = engine::ReadRecordText<config::CombatConfigManager::ConfigData>(
      call.Get<DataFiles>().FilesOf("combat").at("combat/config.json"), "combat/config.json");
  auto battle = engine::ReadRecord<CombatInstanceData>(record);
  const bool usesEnergy = battle.UseEnergy != 0 || config.EnableEnergyInCombat;
  return {std::move(battle), rules_.Path(), config.DeployLoadoutHandSize, config.RandomizeDeployLoadout, usesEnergy};
}

BattleRooms::Room BattleRooms::CreateRoom(Call& call, const Json& record) {
  Backend& backend = call.backend;
  // How far the backend's clock is ahead of this machine's. The time of the call can be earlier, if it is an event.
  const std::int64_t ahead = backend.NowMS() - MachineMillis();
  const ClientConfig::Info& timing = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  BattleRoom::Setup setup{MakeSetup(call, record)};
  // Converts from the backend's clock to the machine's: if the backend is 5000 ms ahead, a start
  // at 105000 becomes 100000.
  setup.startedAtMS = setup.battle.StartTimestamp - ahead;
  // If true, seats recorded as the computer's count as replaced players, who take over again with
  // their first command.
  setup.wasInterrupted = MarkAsRunOnBackend(call, setup.battle.BattleKnobId);
  // With 100 and 200 ms, for example, the first frame is due 333 ms after the start: 300 of delay
  // plus 1000 / 30.
  setup.delayMS = timing.CombatJitterMill + timing.CombatTrailingMill;
  setup.allowsCheats = backend.Settings().allowsCheats;
  setup.shouldDrop = [&backend](const std::string& type) { return backend.TakeFault("/battle/" + type).has_value(); };
  // Runs later on the battle's thread, so it opens a transaction of its own instead of capturing
  // call, and copies the id because setup is moved away below.
  setup.onEnd = [&backend, id = setup.battle.BattleKnobId](const BattleResults& results, const Json& replay) {
    backend.Transact([&](Call& end) {
      SaveReplay(end, id, replay);
      EndBattle(end, id, results);
    });
  };
  // The constructor starts the battle's thread, so the setup must be complete by now.
  return std::make_shared<BattleRoom>(std::move(setup));
}

void BattleRooms::WriteRules(Call& call) const {
  for (const std::string_view set : {"rules", "world", "combat"}) {
    for (const auto& [name, text] : call.Get<DataFiles>().FilesOf(set)) {
      // Names can contain folders: combat/config.json ends up in the combat folder below the
      // rules' path.
      engine::WriteFile(std::filesystem::path(rules_.Path()) / name, engine::AsBytes(text));
    }
  }
}

}  // namespace standins
