/*
 * Tests battles on a running backend through websocket connections. The fixture creates two
 * players and a battle between them. A Follower then registers with a uid and a token, sends
 * commands as a client does, and queues what it receives together with its type. Tests read this
 * queue with Take, which waits for a message of the wanted type, so messages of other types may
 * arrive in between. They change or read the backend's own data within Transact. SilentPlayerTest
 * instead puts a BattleRoom behind its own HTTP server, to control when the battle began and how
 * long a player may be silent.
 */
#include "standins/backend/battle/BattleRooms.h"

#include <gtest/gtest.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "client/core/data/JSON.h"
#include "client/core/simulation/BufferedNetworkData.h"
#include "client/core/simulation/FrameDigest.h"
#include "client/sdk/hub/net/WebSocket.h"
#include "client/sdk/hub/ProdderEnvelope.h"
#include "engine/core/Await.h"
#include "engine/core/Class.h"
#include "standins/backend/Backend.h"
#include "standins/backend/routes/Battles.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Zentro::ProdderEnvelope;
using WylGameplay::BufferedNetworkData;

// A client that follows a battle, and sends what the test tells it to.
class Follower {
 public:
  // Sets the callbacks before it connects, since messages may arrive as soon as there is a
  // connection. It takes the token as it is, so a test can pass a wrong or an empty one.
  Follower(const CombatInstanceData& battle, std::int64_t uid, std::string token)
      : battle_(battle), uid_(uid), token_(std::move(token)) {
    socket_.OnFrames = [this](const Hux::Net::WebSocket::Frames& frames) {
      const auto [route, message] = ProdderEnvelope::Read(frames);
      const std::lock_guard lock(mutex_);
      const Json data = Hux::JSON::Parse(engine::AsText(message->GetDataFrame(0)));
      // A message without this property is filed as "reply", which keeps it apart from the types
      // that tests wait for.
      received_.emplace_back(message->GetProperty("messageType").value_or("reply"), data);
      changed_.notify_all();
    };
    socket_.OnError = [](const std::string&) {};
    Join();
  }

  // Also serves to reconnect, with the same socket and uid. Messages from the earlier connection
  // stay in the queue, so a test must take those that it does not want to confuse with new ones.
  void Join() {
    socket_.ConnectAsync(Hux::Uri(battle_.shardInfo.urlProdderr), "io.zentro.prodder");
    Send("combat-register", Json::Table({{"kid", battle_.BattleKnobId}, {"puid", uid_}, {"requestId", "1"}}));
  }
  void Send(std::string_view type, Json data) {
    data.Set("pmsgtype", type);
    Send(Hux::JSON::Stringify(data));
  }
  void Send(const std::string& text) { socket_.SendUTF8(ProdderEnvelope::Write("portal", text)); }
  // The data becomes JSON text within the command, and the command becomes JSON text within the
  // envelope. Tests therefore have to parse "dataAiLogic" once more when they look at a reflected
  // command. If `report` is given, it names the field that takes the data instead.
  void Command(std::string_view name, const Json& data, std::string_view report = {}) {
    Json command = Json::Table({{"knobCommand", name},
                                {"uuidBattleKnobId", battle_.BattleKnobId},
                                {"uuidCombatSimApp", battle_.SimId},
                                {"combatToken", token_},
                                {"playerUid", uid_}});
    if (report.empty()) {
      command.Set("dataAiLogic", data.ToText());
    } else {
      command.Set(report, data.ToText());
    }
    Send("combat-cmd", command);
  }
  // Waits for a message of that type, removes it and returns it. Returns null if none comes.
  Json Take(std::string_view type, std::chrono::milliseconds timeout = engine::kTestTimeout) {
    std::unique_lock lock(mutex_);
    Json found;
    // The condition finds and removes the oldest message of the type in one step under the lock.
    // It is checked before any waiting, so with a timeout of zero this just polls what has already
    // arrived.
    changed_.wait_for(lock, timeout, [&] {
      const auto at = std::ranges::find(received_, type, &std::pair<std::string, Json>::first);
      if (at == received_.end()) return false;
      found = at->second["payload"];
      received_.erase(at);
      return true;
    });
    return found;
  }
  std::int32_t Frame() {  // returns the frame of the latest tick
    Json last;
    // Waits for the first tick, then takes the others that are already queued without waiting.
    // Otherwise a test that was slow to get here would work with an old frame.
    for (Json tick = Take("CombatEventSimTick"); !tick.IsNull(); tick = Take("CombatEventSimTick", {})) last = tick;
    return static_cast<std::int32_t>(last["idxTickFrame"].Integer());
  }

 private:
  const CombatInstanceData battle_;
  const std::int64_t uid_;
  const std::string token_;
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::pair<std::string, Json>> received_;
  // Comes last, so that it is destroyed first: its callbacks use the mutex, the condition and the
  // queue above.
  Hux::Net::WebSocket socket_{"Battle", 10'000};
};

// At first the battle is just a record. The server starts it when the first Follower joins, so a
// test can still change the record in a transaction before that.
struct BattleRoomsTest : testing::Test {
  explicit BattleRoomsTest(bool allowsCheats = false) : backend(Backend::Options{.allowsCheats = allowsCheats}) {
    backend.Transact([&](Call& call) {
      call.player = call.players.Create("device", "attacker");
      attacker = call.Uid();
      defender = Uid(call.players.Create("device", "defender"));
      battle = engine::ReadRecord<CombatInstanceData>(
          StartBattleWithOptions(call, Json::Table({{"kind", "network"}, {"opponent", defender}})));
    });
  }
  // Asks the backend for the token, as for a rightful player. A Follower can be neither copied nor
  // moved, because of its mutex, and its callback keeps its address. The return statement
  // therefore builds it directly in the caller's variable.
  Follower Join(std::int64_t uid) {
    std::string token;
    backend.Transact([&](Call& call) { token = FindOrCreateToken(call, battle.BattleKnobId, uid); });
    return {battle, uid, token};
  }
  static Json DeployAt(int player, std::int64_t frame, const Vec3& position = {-10, 0, 0}, int slot = 0) {
    return Json::Table({{"deployBarIndex", slot},
                        {"position", BufferedNetworkData::Serialize(position)},
                        {"playerIdx", player},
                        {"frame", frame}});
  }

  Backend backend;
  std::int64_t attacker = 0, defender = 0;
  CombatInstanceData battle;
};

TEST_F(BattleRoomsTest, OnlyAllowedCommandsArePassedOnWithoutTheirToken) {
  Follower one = Join(attacker);
  Follower other = Join(defender);
  // The liar has a player's uid but a wrong token, and the watcher's uid is not in the battle.
  // Both must still get a snapshot, as following a battle needs no valid token.
  Follower liar(battle, attacker, "guessed"), watcher(battle, 77, "");
  // Waits until everybody has joined. Who joins later could miss the commands that are reflected
  // to the others.
  for (Follower* each : {&one, &other, &liar, &watcher}) EXPECT_FALSE(each->Take("CombatSnapshot").IsNull());
  const std::int32_t now = one.Frame();

  one.Command("LibSimHandleTapInput", DeployAt(0, now + 30));
  const Json reflected = other.Take("CombatEventReflect");
  EXPECT_EQ(Hux::JSON::Parse(reflected["msgContent"]["dataAiLogic"].Text()), DeployAt(0, now + 30));
  // The sender gets its own command back, too. Taking it from these three followers also clears it
  // from their queues, which the check at the end relies on.
  EXPECT_EQ(one.Take("CombatEventReflect"), reflected);
  EXPECT_EQ(watcher.Take("CombatEventReflect"), reflected);
  EXPECT_FALSE(reflected["msgContent"].Has("combatToken")) << "the combat token must not be broadcast";

  liar.Command("LibSimHandleTapInput", DeployAt(0, now + 30));
  watcher.Command("LibSimHandleTapInput", DeployAt(0, now + 30));
  // The defender's commands fail in different ways: the opponent's index, a frame far ahead, a
  // negative frame, a position that is not a number, slot 8, a command that clients may not send,
  // and a cheat that this backend does not allow.
  other.Command("LibSimHandleTapInput", DeployAt(0, now + 30));
  other.Command("LibSimHandleTapInput", DeployAt(1, now + 100'000));
  other.Command("LibSimHandleTapInput", DeployAt(1, -1));
  other.Command("LibSimHandleTapInput", DeployAt(1, now + 30, {NAN, 0, 0}));
  other.Command("LibSimHandleTapInput", DeployAt(1, now + 30, {10, 0, 0}, 8));
  other.Command("ReplacePlayer", Json::Table({{"playerIdx", 1}, {"type", 103}, {"frame", now + 30}}));
  other.Command("LibSimKillBuilding", Json::Table({{"playerIdx", 1}, {"frame", now + 30}}));
  other.Send("{nonsense");
  liar.Send(std::string(100'000, 'x'));
  // A valid command goes last on the defender's connection. If it is the next one that the
  // followers see, the defender's earlier ones were dropped, and the test need not wait for a
  // timeout to know it.
  other.Command("LibSimObserver", Json::Table({{"playerIdx", 1}, {"emoteType", 3}, {"frame", now + 30}}));
  for (Follower* each : {&one, &other, &watcher}) {
    EXPECT_EQ(each->Take("CombatEventReflect")["msgContent"]["knobCommand"].Text(), "LibSimObserver");
  }
}

TEST_F(BattleRoomsTest, MoreConnectionsDoNotAllowMoreCards) {
  Follower one = Join(attacker);
  Follower again = Join(attacker);
  Follower other = Join(defender);
  for (Follower* each : {&one, &again, &other}) EXPECT_FALSE(each->Take("CombatSnapshot").IsNull());
  const std::int32_t now = one.Frame();
  // The attacker sends 10 cards on each of two connections, 20 in all, and 8 must pass. With a
  // limit for each connection instead of each player, up to 16 would. The positions differ in x
  // between the connections and in z by steps of 0.5, so no two cards are the same.
  for (Follower* each : {&one, &again}) {
    for (int i = 0; i < 10; ++i) {
      each->Command("LibSimHandleTapInput", DeployAt(0, now + 800, {each == &one ? -10.0f : -12.0f, 0, 0.5f * i}));
    }
    each->Command("LibSimObserver", Json::Table({{"playerIdx", 0}, {"emoteType", 3}, {"frame", now}}));
  }
  int cards = 0, emotes = 0;  // each connection sends its emote last, after its cards
  // After both emotes, the cards of both connections have been handled, in whatever order they
  // were mixed, so the count is final. A missing message ends the test, as it would otherwise
  // count as a card and keep the loop going.
  while (emotes < 2) {
    const Json next = other.Take("CombatEventReflect");
    ASSERT_FALSE(next.IsNull());
    ++(next["msgContent"]["knobCommand"].Text() == "LibSimObserver" ? emotes : cards);
  }
  EXPECT_EQ(cards, 8);
}

TEST_F(BattleRoomsTest, ReconnectingResumesTheSameBattle) {
  Follower one = Join(attacker);
  Follower other = Join(defender);
  const std::int64_t before = one.Take("CombatSnapshot")["msgContent"]["gameData"]["logicFrameNumber"].Integer();
  EXPECT_GT(one.Frame(), 0);
  backend.DropSockets();
  one.Join();
  const Json snapshot = one.Take("CombatSnapshot")["msgContent"]["gameData"];
  EXPECT_GT(snapshot["logicFrameNumber"].Integer(), before);
  // The start must still be that of the record, give or take 500 ms. Together with the higher
  // frame above, this shows that the battle went on and did not begin anew.
  EXPECT_NEAR(snapshot["utcMayhemBegunMillis"].Integer(), battle.StartTimestamp, 500);
}

TEST_F(BattleRoomsTest, BattleGoesOnWhenTheComputerWakesUp) {
  Follower one = Join(attacker);
  EXPECT_FALSE(one.Take("CombatSnapshot").IsNull());
  backend.SetState("clock", "added", 3'600'000);
  backend.Transact([](Call& call) { call.Refuse(); });  // a refused call makes the backend reload its clock
  EXPECT_EQ(backend.State(attacker)["account"]["combats"].Size(), 1U);
}

// A battle with a human attacker. Any message from a follower counts as the attacker's answer, even the message that it
// sends when it joins.
struct SilentPlayerTest : BattleRoomsTest {
  // Creates the room directly from the record, so that the test decides when it began and how many
  // seconds of silence it accepts. Call this before a Follower is created: the server's handler
  // needs the room, and the Follower copies `battle` with the address that is set here.
  void Open(std::chrono::seconds begunAgo, int maxAbsenceSeconds) {
    const auto begun = std::chrono::system_clock::now().time_since_epoch() - begunAgo;
    backend.Transact([&](Call& call) {
      BattleRoom::Setup setup{call.Get<BattleRooms>().MakeSetup(call, FindBattle(call, battle.BattleKnobId))};
      setup.battle.Players[0].Type = static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN);
      setup.startedAtMS = std::chrono::duration_cast<std::chrono::milliseconds>(begun).count();
      setup.maxAbsenceSeconds = maxAbsenceSeconds;
      room.emplace(std::move(setup));
    });
    // Replaces the leading "http" with "ws" and keeps the rest, so that followers connect to this
    // server instead of the backend.
    battle.shardInfo.urlProdderr = "ws" + server.Url().substr(4) + "/battle";
  }
  static std::int64_t NextType(Follower& follower) {  // returns the type of the player that takes over for the attacker
    const Json command = follower.Take("CombatEventReflect")["msgContent"];
    return Hux::JSON::Parse(command["dataAiLogic"].Text())["type"].Integer();
  }

  // Declared before the server, whose handler uses it, so that the server is destroyed first.
  std::optional<BattleRoom> room;
  HttpServer server{[this](const HttpRequest& request, HttpResponse& answer) {
    std::optional<ServerWebSocket> socket = ServerWebSocket::Accept(request, answer);
    BattleClient client(*socket);
    client.uid = attacker;
    room->Join(client);
    while (socket->NextMessage()) room->OnCommand(client, Json::Table({{"knobCommand", "SimTickReply"}}));
    // The client is a local variable of this handler, so the room must let go of it before the
    // handler returns.
    room->Leave(client);
  }};
};

// A network can fail without closing the connection.
TEST_F(SilentPlayerTest, ComputerReplacesAPlayerOnlyWhileTheyAreSilent) {
  // One second of silence is accepted. Joining counts as an answer, then the follower says
  // nothing, and the computer must take over. The empty command further down is the next answer.
  Open(std::chrono::seconds(0), 1);
  Follower one(battle, attacker, "");
  EXPECT_EQ(NextType(one), static_cast<int>(CombatPlayerType::PLAYER_TYPE_AI));
  one.Send("combat-cmd", Json::Table());
  EXPECT_EQ(NextType(one), static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN)) << "the player must take over again";
}

TEST_F(SilentPlayerTest, ComputerPlaysInTheMinutesThatTheBattleMakesUpFor) {
  Open(std::chrono::seconds(60), 10);
  // The results stay empty until the battle has caught up with the 60 seconds that it is behind.
  // The attacker connects after that, so the first replacement that it sees is the one back to a
  // human.
  ASSERT_TRUE(engine::Await([&] { return !room->CurrentResults().empty(); }, [] {})) << "must catch up with the clock";
  Follower one(battle, attacker, "");
  EXPECT_EQ(NextType(one), static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN))
      << "the player must take over from the computer";
}

TEST_F(BattleRoomsTest, ClientOutOfSyncGetsASnapshot) {
  Follower one = Join(attacker);
  EXPECT_FALSE(one.Take("CombatSnapshot").IsNull());
  // Claims to differ at frame 64. The snapshot that follows must be of that frame or a later one,
  // as an older one could not settle the difference.
  one.Command("SkirmDSyncInformer", Json::Table({{"logicFrameNumber", 64}, {"mapPlayerDsyncInfo", Json::Table()}}),
              "dsyncInfoEmbeddedJson");
  EXPECT_GE(one.Take("CombatSnapshot")["msgContent"]["gameData"]["logicFrameNumber"].Integer(), 64);
}

TEST_F(BattleRoomsTest, FirstMessageInATeamBattleTakesOverFromTheComputer) {
  backend.Transact([&](Call& call) {
    // This refers to the stored record, so the changes below take effect without writing it back;
    // hence the deep copies for new players. The result is two against two: the players keep
    // indexes 0 and 1, their allies 77 and 78 get 2 and 3, and the neutral player stays last.
    Json players = FindBattle(call, battle.BattleKnobId)["Players"];
    const Json neutral = players[2].DeepCopy();
    players.Remove(2);
    for (std::size_t side : {0, 1}) {
      Json ally = players[side].DeepCopy();
      ally.Set("Uid", 77 + static_cast<int>(side));
      players.Append(ally);
    }
    players.Append(neutral);
  });
  Follower one = Join(attacker);
  EXPECT_FALSE(one.Take("CombatSnapshot").IsNull());
  EXPECT_TRUE(one.Take("CombatEventReflect", {}).IsNull()) << "the computer must play while the player still loads";
  one.Command("SimTickReply", Json::Table());
  const Json command = one.Take("CombatEventReflect")["msgContent"];
  const Json data = Hux::JSON::Parse(command["dataAiLogic"].Text());
  // The default of -1 tells a missing index from the expected 0.
  EXPECT_EQ(data["playerIdx"].Integer(-1), 0);
  EXPECT_EQ(data["type"].Integer(), static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN));
  EXPECT_FALSE(one.Take("CombatSnapshot").IsNull()) << "the player's own client must learn of the change by a snapshot";
}

TEST_F(BattleRoomsTest, PlayersKeepTheirSideWhenTheBackendRestarts) {
  // The backend ran the battle before its restart.
  backend.Transact([&](Call& call) { MarkAsRunOnBackend(call, battle.BattleKnobId); });
  Follower one = Join(attacker);
  EXPECT_FALSE(one.Take("CombatSnapshot").IsNull());
  one.Command("SimTickReply", Json::Table());
  const Json command = one.Take("CombatEventReflect")["msgContent"];
  EXPECT_EQ(Hux::JSON::Parse(command["dataAiLogic"].Text())["type"].Integer(),
            static_cast<int>(CombatPlayerType::PLAYER_TYPE_HUMAN));
}

TEST_F(BattleRoomsTest, LatecomerInADevelopersBattleReplacesTheComputer) {
  backend.Transact([&](Call& call) {
    Json record = FindBattle(call, battle.BattleKnobId);
    record.Set("CombatType", CombatType::CombatLoader);
    // A computer player takes the defender's place before the battle starts, so the defender joins
    // later as a guest without a place.
    Json computer = record["Players"][1];
    computer.Set("Uid", 101);
    computer.Set("Type", CombatPlayerType::PLAYER_TYPE_AI);
  });
  Follower one = Join(attacker);
  Follower guest = Join(defender);
  EXPECT_FALSE(guest.Take("CombatSnapshot").IsNull());
  guest.Command("LibSimHandleTapInput", DeployAt(1, guest.Frame() + 30, {10, 0, 0}));
  // The replacement must come before the card, since the guest has to hold the place for which the
  // card is played.
  EXPECT_EQ(one.Take("CombatEventReflect")["msgContent"]["knobCommand"].Text(), "ReplacePlayer");
  EXPECT_EQ(one.Take("CombatEventReflect")["msgContent"]["knobCommand"].Text(), "LibSimHandleTapInput");
  backend.Transact([&](Call& call) {
    const std::vector<std::int64_t> uids = call.Get<BattleRooms>().UidsIn(battle.BattleKnobId);
    ASSERT_GT(uids.size(), 1u);
    EXPECT_EQ(uids[1], defender) << "the guest must have taken the computer's place";
  });
}

// LibSimKillBuilding passes only if cheats are allowed; the plain fixture shows that it is dropped
// otherwise.
struct CheatingRoomsTest : BattleRoomsTest {
  CheatingRoomsTest() : BattleRoomsTest(true) {}
};

TEST_F(CheatingRoomsTest, StandingShowsResultsDuringTheBattle) {
  Follower one = Join(attacker);
  EXPECT_FALSE(one.Take("CombatSnapshot").IsNull());
  one.Command("LibSimKillBuilding", Json::Table({{"playerIdx", 1}}));
  CombatParticipantResultData ownResult;
  // The command takes effect some frames later, so this looks again after another tick, up to 10
  // times, and stops at the first star.
  for (int seconds = 0; ownResult.stars == 0 && seconds < 10; ++seconds) {
    EXPECT_FALSE(one.Take("CombatEventSimTick").IsNull());
    backend.Transact(
        [&](Call& call) { ownResult = call.Get<BattleRooms>().CurrentResultsOf(battle.BattleKnobId)[attacker]; });
  }
  EXPECT_EQ(ownResult.stars, 1);
  EXPECT_EQ(ownResult.armyResult.commanderHealth, 1);
}

// A replay has no server that corrects late commands.
TEST_F(BattleRoomsTest, ReplayRecordsWhenLateCommandsTookEffect) {
  constexpr int kPlayedMS = 9'000;  // most of the duration of the shortest possible battle, so that it ends soon
  backend.Transact([&](Call& call) {
    call.player = call.players.Find(attacker);
    battle = engine::ReadRecord<CombatInstanceData>(
        StartBattleWithOptions(call, Json::Table({{"kind", "network"}, {"opponent", defender}, {"state", "quick"}})));
    Json record = FindBattle(call, battle.BattleKnobId);
    record.Set("StartTimestamp", record["StartTimestamp"].Integer() - kPlayedMS);
  });
  Follower one = Join(attacker);
  EXPECT_FALSE(one.Take("CombatSnapshot").IsNull());
  const std::int32_t now = one.Frame();
  // This leaves room for a late command that is still valid: if `now` is 201, the card asks for
  // frame 101 and not for a negative one.
  ASSERT_GT(now, 200);
  one.Command("LibSimHandleTapInput", DeployAt(0, now - 100));

  Json deeds;
  const auto readDeeds = [&](Call& call) {
    deeds = call.state["battle-" + battle.BattleKnobId]["replay"]["gameplayEvents"];
  };
  // The replay appears in the state once the battle is over, so this keeps asking until then.
  EXPECT_TRUE(engine::Await([&] { return !deeds.IsNull(); }, [&] { backend.Transact(readDeeds); }));
  ASSERT_EQ(deeds.Size(), 1u);
  const Json deed = Hux::JSON::Parse(deeds.Items().front().Text());
  // The card asked for a frame 100 before `now`. The replay must name the later frame in which it
  // was really played, or playing it back would give another battle.
  EXPECT_GT(Hux::JSON::Parse(deed["dataAiLogic"].Text())["frame"].Integer(), now);
}

}  // namespace
}  // namespace standins
