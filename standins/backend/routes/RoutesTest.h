#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <string>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/sdk/hub/net/WebSocket.h"
#include "engine/core/Await.h"
#include "engine/core/RecordReader.h"
#include "standins/backend/Backend.h"
#include "standins/backend/Routes.h"
#include "standins/backend/World.h"

namespace standins {

// Creates a player, and sends requests as their client would.
struct RoutesTest : testing::Test {
  explicit RoutesTest(const std::string& town = "town", const std::string& siege = "")
      : backend(Backend::Options{.town = town, .siege = siege}) {
    backend.Transact([&](Call& call) {
      call.player = call.players.Create("device", "d");
      uid = call.Uid();
      Routes::Find("GET /world/data")->handler(call);
    });
  }
  // Returns false if the request was refused, or its data is invalid. `pathSuffix` is the part of the path that
  // matches the route's *.
  bool SendRequest(const std::string& route, const engine::Json& data, const std::string& pathSuffix = {}) {
    bool isAccepted = false;
    try {
      backend.Transact([&](Call& call) {
        call.player = call.players.Find(uid);
        call.data = data;
        call.pathSuffix = pathSuffix;
        Routes::Find(route)->handler(call);
        isAccepted = call.error.IsNull();
      });
    } catch (const engine::RecordError&) {  // as in the backend, this refuses the request
    }
    return isAccepted;
  }
  // For routes that refuse requests in their result: returns the reason, or "" on success.
  std::string SendAndGetError(const std::string& route, const engine::Json& data) {
    std::string error;
    backend.Transact([&](Call& call) {
      call.player = call.players.Find(uid);
      call.data = data;
      Routes::Find(route)->handler(call);
      error = call.result["err"].Text();
    });
    return error;
  }
  bool SendCommand(const std::string& name, const std::string& fields) {
    engine::Json command = Hux::JSON::Parse("{" + fields + "}");
    command.Set("uid", uid);
    command.Set("tid", "t");
    if (!command.Has("nowMS")) command.Set("nowMS", backend.Now() * 1000);
    return SendRequest("POST /world/zindleCommand/" + name, engine::Json::Table({{"cmd", command.ToText()}}));
  }
  // Reports the result of the player's first battle. Returns whether the backend accepts it.
  bool ReportResult(CombatOutcome outcome) {
    CombatParticipantResultData result;
    result.outcome = outcome;
    result.armyResult.commanderHealth = 0.5f;
    return SendRequest("POST /combat/end",
                       engine::Json::Table({{"battleKnobId", Battles()[0]["BattleKnobId"]},
                                            {"results", engine::Json::Table({{KeyOf(uid), result.ToHashtable()}})}}));
  }
  engine::Json Battles() { return backend.State(uid)["account"]["combats"]; }
  // Enters the player's first battle. The backend waits longer for results of players who entered.
  void EnterBattle() {
    const engine::Json id = Battles()[0]["BattleKnobId"];
    ASSERT_TRUE(
        SendRequest("POST /combat/combatPrepare",
                    engine::Json::Table({{"query", engine::Json::Table({{"uuidCombatConverterId", id}}).ToText()}})));
  }
  void EndBattle(CombatOutcome outcome) {
    EnterBattle();
    backend.AddTime(15);
    ASSERT_TRUE(ReportResult(outcome));
  }
  std::int64_t Victories() { return backend.State(fmt::format("goals-{}", uid))["counts"]["tf"].Integer(); }
  double AccountValue(const std::string& path) { return Hux::Dot::Find(path, backend.State(uid)["account"]).Number(); }
  engine::Json Commander() { return backend.State(uid)["account"]["commanders"][0]; }  // the player's first
  // Returns the army that a player's commander Sahri leads, or null.
  World::Entity Army(std::int64_t whose = 0) {  // 0: the player's
    World::Entity army;
    backend.Transact([&](Call& call) {
      army = World::Of(call).FindEntity(fmt::format("A-{}-cmdr_tl_sahri", whose == 0 ? uid : whose));
    });
    return army;
  }
  // Returns the last entry in a player's log.
  engine::Json LatestLog(std::int64_t whose = 0) {  // 0: the player's
    const engine::Json logs = backend.State(whose == 0 ? uid : whose)["account"]["Log"]["logs"];
    return logs[logs.Size() - 1];
  }
  // Returns the last entry of that type in a player's log; null if there is none.
  engine::Json LastLog(std::string_view type, std::int64_t whose = 0) {  // 0: the player's
    engine::Json last;
    for (const engine::Json& entry : backend.State(whose == 0 ? uid : whose)["account"]["Log"]["logs"].Items()) {
      if (entry["type"].Text() == type) last = entry;
    }
    return last;
  }
  void LogIn() {
    ASSERT_TRUE(SendRequest("POST /auth/login",
                            Hux::JSON::Parse(R"({"authenticator": "device", "credentials": {"udid": "d"}})")));
  }
  // Opens the player's push socket, so that the player counts as online.
  void Connect() {
    std::string token;
    backend.Transact([&](Call& call) { token = call.players.BeginSession(call.players.Find(uid)); });
    socket.OnFrames = [](const Hux::Net::WebSocket::Frames&) {};  // without this, the first push ends the connection
    socket.ConnectAsync(Hux::Uri("ws" + backend.Url().substr(4) + "/push?t=" + token), "");
    ASSERT_TRUE(engine::Await([&] { return backend.IsConnected(uid); }, [] {}));
  }
  // Moves the clock in steps of `seconds` until `condition()` is true. Returns false after 1000 steps.
  bool AddTimeUntil(std::int64_t seconds, const auto& condition) {
    for (int steps = 0; steps < 1000 && !condition(); ++steps) backend.AddTime(seconds);
    return condition();
  }
  // Moves the clock in one step, as when the computer wakes up. Events that were due in between are late, unlike with
  // AddTime. The socket stays open, because both of its ends were asleep.
  void Sleep(std::int64_t hours) {
    const std::int64_t added = backend.State("clock")["added"].Integer();
    backend.SetState("clock", "added", added + hours * 3'600'000);
    ASSERT_FALSE(SendRequest("POST /user_logs/claimReward", {}));  // after a refusal, the backend reloads its clock
  }

  Backend backend;
  std::int64_t uid = 0;
  Hux::Net::WebSocket socket{"Push", 0};
};

}  // namespace standins
