/*
 * Runs whole backends inside the test process and talks to them over loopback sockets, as a game
 * client would, while their own methods are used to inspect state, inject faults and move time.
 * The helpers build on each other: Connect opens a connection, Client signs requests within a
 * session, and OpenSocket upgrades a connection to a push socket, on which SendFrame writes and
 * Ping synchronizes. Hours and days pass through AddTime instead of waiting. Tests of durability
 * copy the state folder while a backend is still running and start another backend on the copy. A
 * table of test routes supplies handlers whose effects are easy to count.
 */
#include "standins/backend/Backend.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <ctime>
#include <fstream>
#include <random>
#include <thread>

#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/Hmac.h"
#include "client/core/data/JSON.h"
#include "client/core/data/QueryString.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"
#include "engine/platform/TemporaryFolder.h"
#include "standins/backend/Routes.h"
#include "standins/backend/World.h"

namespace standins {
namespace {

using engine::AsBytes;
using engine::Json;
using Hux::Dot;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

constexpr std::string_view kKey = "standin-test-key-0123456789-ABCDEFGHIJKLMNOPQRSTUVWXYZ-abcdefghi";

// Returns the bare descriptor, so that a test can set socket options and close it abruptly;
// Connect hands it to a Peer instead. A failed connection is reported, but does not end the test.
int OpenConnection(const Backend& backend) {
  sockaddr_in address{.sin_family = AF_INET,
                      .sin_port = htons(std::stoi(backend.Url().substr(backend.Url().rfind(':') + 1))),
                      .sin_addr = {htonl(INADDR_LOOPBACK)},
                      .sin_zero = {}};
  const int peer = socket(AF_INET, SOCK_STREAM, 0);
  EXPECT_EQ(connect(peer, reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0);
  return peer;
}

std::unique_ptr<Peer> Connect(const Backend& backend) {
  return std::make_unique<Peer>(OpenConnection(backend), nullptr);
}

// Takes exactly `size` bytes off the front and leaves the rest in `received` for the next call,
// because one Receive may bring several frames. If the connection ends first, the text is shorter,
// and the caller's comparison fails.
std::string ReadText(Peer& peer, std::size_t size) {
  while (peer.received.size() < size && peer.Receive()) continue;
  const std::string bytes = peer.received.substr(0, size);
  peer.received.erase(0, size);
  return bytes;
}

// Reads until the backend closes the connection, so the bytes should ask for "Connection: close";
// on a connection that is kept open the loop would go on waiting.
std::string SendAndReceive(const Backend& backend, const std::string& bytes) {
  const auto peer = Connect(backend);
  peer->Write(AsBytes(bytes));
  while (peer->Receive()) continue;
  return peer->received;
}

// Signs in like the client, and sends requests within that session.
struct Client {
  // The sign-in itself goes out with an empty token; the one from its reply is part of every later
  // query.
  explicit Client(const Backend& backend, const std::string& device = "dev1") : backend(&backend) {
    token =
        Post("/auth/login", R"("authenticator":"device","credentials":{"udid":")" + device + "\"}")["result"]["stoken"]
            .Text();
  }

  // `members` are JSON members without the braces: "a":1 with nonce 1000 becomes
  // {"a":1,"nonce":"1000"}. The nonce advances with each call, so a test that wants to repeat a
  // request has to set it back first.
  Json Post(const std::string& path, const std::string& members, const std::string& more = "") {
    return SendRequest("POST", path,
                       fmt::format(R"({{{}{}"nonce":"{}"}})", members, members.empty() ? "" : ",", nonce++), more);
  }
  Json Get(const std::string& path) { return SendRequest("GET", path, ""); }
  Json SendRequest(const std::string& method, const std::string& path, const std::string& body,
                   const std::string& more = "") {
    // `more` comes first and must bring its own "&" at the end: "retry=1&" gives
    // retry=1&stoken=...&sver=3.
    const std::string query = more + "stoken=" + token + "&sver=3";
    // The signature covers the method, host, path, query and, for POST, the body, each followed by
    // a line break. It is computed before `sig` is appended, and it must be escaped because Base64
    // can contain "+", "/" and "=", which mean something else in a query.
    std::string text = method + "\n127.0.0.1\n" + path + "\n" + query + "\n";
    if (method == "POST") text += body + "\n";
    const std::string signature = Hux::Encoding::ToBase64String(Hux::Hmac::Sha1(AsBytes(kKey)).Hash(AsBytes(text)));
    const std::string reply = SendAndReceive(
        *backend,
        fmt::format("{} {}?{}&sig={} HTTP/1.1\r\nContent-Length:{}\r\nHost:127.0.0.1\r\nConnection:close\r\n\r\n{}",
                    method, path, query, Hux::QueryString::Escape(signature), body.size(), body));
    // The status follows the nine characters of "HTTP/1.1 ". If no reply came at all, substr
    // throws and the test fails.
    status = std::stoi(reply.substr(9));
    body_ = reply.substr(reply.find("\r\n\r\n") + 4);
    return Hux::JSON::Parse(body_);
  }
  // SendRequest tries to parse each body as JSON but also keeps its bytes, which are what counts
  // for a file.
  std::string GetFile(const std::string& path) {
    Get(path);
    return body_;
  }

  const Backend* backend;
  std::string token;
  int status = 0;
  // Each client starts its own range, 1000, 2000 and so on, so that clients do not share nonces by
  // chance. This initializer runs before the constructor's body, which already needs a nonce to
  // sign in.
  int nonce = 1000 * ++clients;
  static inline int clients = 0;

 private:
  std::string body_;
};

constexpr std::string_view kPush = R"({"id":"p1","component":"InventoryManager","message":"update",)"
                                   R"("payload":[{"item":"wood","quantity":120}]})";

// Opens the push socket. `received` then contains what the backend has sent after the handshake.
std::unique_ptr<Peer> OpenSocket(Client& client) {
  const std::string address(client.Get("/push/token")["result"]["websocket"].Text());
  auto peer = Connect(*client.backend);
  // The key is fixed, so the accept value that the WebSocket protocol derives from it is fixed
  // too, and the whole handshake can be compared byte for byte. Reading no more than its length
  // leaves pushes that arrived along with it in `received`.
  peer->Write(AsBytes("GET " + address.substr(address.find("/push")) +
                      " HTTP/1.1\r\nUpgrade: WebSocket\r\nConnection: Upgrade\r\nHost: 127.0.0.1\r\n"
                      "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n\r\n"));
  constexpr std::string_view kExpected =
      "HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
      "Sec-WebSocket-Accept: s3pPLMBiTxaQ9kYGzzhZRbK+xOo=\r\n\r\n";
  EXPECT_EQ(ReadText(*peer, kExpected.size()), kExpected);
  return peer;
}

// Sends one complete text frame, masked as the protocol demands of clients. The length shares a
// byte with the mask bit, so the text must not exceed 125 bytes; larger values announce a longer
// header. `text` is a copy because the mask is applied in place.
void SendFrame(Peer& peer, std::string text) {
  const std::string head = {'\x81', static_cast<char>(0x80 | text.size()), 'K', 'E', 'Y', 'S'};
  for (std::size_t i = 0; i < text.size(); ++i) text[i] ^= "KEYS"[i % 4];
  peer.Write(AsBytes(head + text));
}

constexpr const char* kRegister = "portal\n{\"pmsgtype\":\"register\",\"cid\":\"c1\"}";

// Waits until all earlier messages have been handled, and checks that nothing else has arrived.
void Ping(Peer& peer) {
  // A ping with one byte of content and a mask of zeros, which leaves the "!" as it is. The length
  // is given explicitly because the text contains null bytes. Anything the backend sent earlier
  // would stand before the pong and spoil the comparison.
  peer.Write(AsBytes(std::string_view("\x89\x81\0\0\0\0!", 7)));
  EXPECT_EQ(ReadText(peer, 3), "\x8a\x01!");
}

TEST(BackendTest, PushesUntilAcknowledged) {
  Backend backend;
  Client client(backend);
  // The backend sends a push as two frames: 0x01 starts a text message with the 4 bytes "push",
  // and 0x80 ends it with the 0x68 = 104 bytes of JSON.
  const std::string message = "\x01\x04push\x80\x68" + std::string(kPush);
  auto peer = OpenSocket(client);
  backend.Push(Hux::JSON::Parse(kPush));
  EXPECT_EQ(ReadText(*peer, message.size()), message);

  backend.DropSockets();
  EXPECT_FALSE(peer->Receive());
  // The first delivery was not acknowledged, so the same push must arrive again on a new socket.
  peer = OpenSocket(client);
  EXPECT_EQ(ReadText(*peer, message.size()), message);

  // The acknowledgement lists the ids of pushes. The ping after it makes sure that it has been
  // handled before the next socket opens.
  SendFrame(*peer, "push\n[\"p1\"]");
  Ping(*peer);
  peer = OpenSocket(client);
  Ping(*peer);  // unacknowledged pushes would arrive before the reply
}

std::size_t CountPushes(Backend& backend) {
  std::size_t count = 0;
  backend.Transact([&](Call& call) { count = call.players.Pushes(Players::kFirstUid).size(); });
  return count;
}

// After a long absence, the player's next session starts with current data anyway.
TEST(BackendTest, DropsPushesAfterLongAbsence) {
  Backend backend;
  Client client(backend);
  const auto countKept = [&] { return CountPushes(backend); };
  const auto push = [&] { backend.Push(Json::Table({{"component", "InventoryManager"}, {"message", "update"}})); };
  push();
  EXPECT_GT(countKept(), 0u);
  const auto peer = OpenSocket(client);
  while (!backend.IsConnected(Players::kFirstUid)) std::this_thread::yield();
  // These two hours pass while the player is connected and must not count as absence; the same two
  // hours after Close must.
  backend.AddTime(7200);
  push();
  EXPECT_GT(countKept(), 0u) << "pushes must be kept while the player is connected";
  // The backend notices the closed socket on its own time. Without this wait, the time added next
  // could still count as time connected.
  peer->Close();
  while (backend.IsConnected(Players::kFirstUid)) std::this_thread::yield();
  backend.AddTime(7200);
  push();
  // The last push is dropped as well, not just the older ones.
  EXPECT_EQ(countKept(), 0u);
}

TEST(BackendTest, KeepsPushesOfOlderVersionsUpToALimit) {
  Backend backend;
  Client client(backend);
  // Signing in may itself leave pushes, so the test compares with this count instead of zero.
  const std::size_t before = CountPushes(backend);
  const auto keep = [&](int count) {  // saves pushes in the format of older versions
    backend.Transact([&](Call& call) {
      for (int i = 0; i < count; ++i)
        call.state[fmt::format("push-{}-{}", Players::kFirstUid, i)] = Hux::JSON::Parse(kPush);
    });
  };
  keep(1);
  backend.Push(Hux::JSON::Parse(kPush));
  EXPECT_EQ(CountPushes(backend), before + 2);
  // Overwrites the one record that keep(1) saved and adds 2,999 more. The limit takes effect with
  // the next regular push.
  keep(3000);
  backend.Push(Hux::JSON::Parse(kPush));
  EXPECT_EQ(CountPushes(backend), 0u) << "too many unacknowledged pushes must be dropped";
}

TEST(BackendTest, KeepsOneWorldWithArmiesAndPatrolsForAllPlayers) {
  Backend backend;
  // Finds where a player's first entity stands. The reply carries the entities as a text that is
  // JSON itself, so it has to be parsed a second time.
  const auto homeOf = [](Client& client) {
    const Json world = client.Get("/world/data")["result"];
    return Dot::Find("0.pos.next", Hux::JSON::Parse(world["userEntities"].Text())).ToText();
  };
  Client ann(backend, "dev1");
  const std::string home = homeOf(ann);
  const auto peer = OpenSocket(ann);
  SendFrame(*peer, kRegister);
  // Reads until the text has arrived, whatever else comes before it. Since `received` keeps
  // everything, a text that came earlier counts too, so the test has to clear it before it expects
  // something new.
  const auto hears = [&](std::string_view text) {
    while (!engine::ContainsText(peer->received, text) && peer->Receive()) continue;
    return engine::ContainsText(peer->received, text);
  };
  for (const int sector : {5, 6, 9, 10}) {
    SendFrame(*peer, fmt::format(R"(portal
{{"pmsgtype":"sector-request","requestId":"r{0}","sectors":[{{"index":{0},"fetch":true,"watch":true}}]}})",
                                 sector));
    EXPECT_TRUE(hears(fmt::format("requestId=r{}", sector)));
  }
  EXPECT_TRUE(hears("B-1001"));

  Client bob(backend, "dev2");
  EXPECT_NE(homeOf(bob), home);
  EXPECT_EQ(homeOf(ann), home);
  EXPECT_TRUE(hears("messageType=sectorsChanged"));
  EXPECT_TRUE(hears("B-1002"));

  const std::string army = "A-1001-cmdr_tl_sahri";
  const auto send = [&](const char* route, const std::string& members) {
    return std::string(ann.Post(fmt::format("/world/{}/c1", route), members)["result"]["err"].Text());
  };
  // An army has an entity in the world only while it is out, so its absence means that it is at
  // home.
  const auto isOut = [&] {
    bool isOut = false;
    backend.Transact([&](Call& call) { isOut = World::Of(call).FindEntity(army) != nullptr; });
    return isOut;
  };
  const std::string order = R"("commanderId":"cmdr_tl_sahri","armyId":"0","dest_q":32,"dest_r":27)";
  EXPECT_EQ(send("assembleAndSendArmy", R"("commanderId":"cmdr_tl_sahri","armyId":"0")"), "cannot_move")
      << "an army without a destination must stay at home";
  EXPECT_EQ(send("assembleAndSendArmy", order), "");
  EXPECT_NE(send("assembleAndSendArmy", order), "") << "an army that is out must not be sent again";
  EXPECT_TRUE(hears(army));
  // After two minutes the army is still out. Only then is it ordered back, and two more minutes
  // are enough for the way home, after which its entity must be gone.
  backend.AddTime(120);
  EXPECT_TRUE(isOut());
  EXPECT_EQ(send("sendArmyHome", R"("eid":")" + army + '"'), "");
  backend.AddTime(120);
  EXPECT_FALSE(isOut());
  ann.Post("/_s/world", R"("eid":"scout","uid":1001,"at":[50,50])");
  EXPECT_TRUE(hears("scout")) << "a player must hear of their own army in any sector";

  const auto patrols = [&] {  // returns the patrols' positions and destinations
    std::vector<Json> positions;
    backend.Transact([&](Call& call) {
      const World& world = World::Of(call);
      for (const auto& [eid, route] : world.patrols)
        positions.push_back(engine::WriteRecord(world.FindEntity(eid)->pos));
    });
    return positions;
  };
  // Without this, news of patrols from the first part of the test would satisfy the check below.
  peer->received.clear();
  const std::vector<Json> before = patrols();
  backend.AddTime(120);
  EXPECT_NE(patrols(), before);
  EXPECT_TRUE(hears("A-2-cmdr")) << "a watching player must hear of patrols";
  backend.DropSockets();
  while (backend.IsConnected(1001)) std::this_thread::yield();
  // The first hour lets marches end that were under way when the player left; only the second hour
  // is compared.
  backend.AddTime(3600);
  const std::vector<Json> after = patrols();
  backend.AddTime(3600);
  EXPECT_EQ(patrols(), after) << "patrols must rest while no player is connected";
}

TEST(BackendTest, SurvivesInvalidRequestsAndLostConnections) {
  Backend backend;
  constexpr linger kAtOnce{.l_onoff = 1, .l_linger = 0};  // resets the connection, so that it cannot be answered
  for (int i = 0; i < 100; ++i) {
    const int peer = OpenConnection(backend);
    // MSG_NOSIGNAL turns a write to a closed connection into an error, where a SIGPIPE would end
    // the whole test program.
    EXPECT_GT(send(peer, "nonsense\r\n\r\n", 12, MSG_NOSIGNAL), 0);
    setsockopt(peer, SOL_SOCKET, SO_LINGER, &kAtOnce, sizeof(kAtOnce));
    close(peer);
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  // One ordinary request after a hundred broken connections shows that the backend still accepts
  // and answers.
  EXPECT_THAT(SendAndReceive(backend, "GET / HTTP/1.1\r\nConnection: close\r\n\r\n"), StartsWith("HTTP/1.1 200 "));
}

// Handling one request blocks all others.
TEST(BackendTest, RejectsRequestsThatWouldTakeLong) {
  Backend backend;
  // An index makes a list long enough to hold it, so each short parameter asks for 65,536 items,
  // and 4,000 of them for about 262 million. The second query stays modest for each list, but 700
  // lists of 1,000 items still make 700,000.
  std::string query;  // it would take minutes to fill all these lists
  for (int i = 0; i < 4000; ++i) query += fmt::format("{}.65535=&", i);
  std::string shorter = "x.-2000000000=&";  // a negative index must not make room for more items
  for (int i = 0; i < 700; ++i) shorter += fmt::format("{}.999=&", i);
  const std::string head = " HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\n";
  // The shorter query goes first, so it is the one that Calls()[0] shows below.
  for (const std::string& lists : {shorter, query}) {
    EXPECT_THAT(SendAndReceive(backend, "GET /inventory?" + lists + head + "\r\n"), StartsWith("HTTP/1.1 403 "));
  }
  EXPECT_EQ(backend.Calls()[0]["data"].Size(), 2u) << "all lists together must stay short";
  const std::string body(1'000'000, ' ');
  EXPECT_THAT(
      SendAndReceive(backend, fmt::format("POST /inventory{}Content-Length: {}\r\n\r\n{}", head, body.size(), body)),
      StartsWith("HTTP/1.1 413 "));
}

// The game asks for many entities in one request, and each of their ids is a parameter of its own.
TEST(BackendTest, LongListsInQueriesArriveWhole) {
  Backend backend;
  std::string query;
  // Each index extends the same list by a single item, so a limit on what an index may add must
  // not affect this request.
  for (int i = 0; i < 500; ++i) query += fmt::format("ids.{}=a&", i);
  SendAndReceive(backend, "GET /inventory?" + query + " HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\n\r\n");
  EXPECT_EQ(backend.Calls()[0]["data"]["ids"].Size(), 500u);
}

TEST(BackendTest, LogsOutTheFirstClientWhenAnotherConnects) {
  Backend backend;
  // Both calls sign in with the same device and therefore as the same player. The client is gone
  // when the lambda returns, but its socket stays open in the returned peer.
  const auto play = [&] {
    Client client(backend);
    return OpenSocket(client);
  };
  const auto first = play();
  const auto second = play();
  while (first->Receive()) continue;
  EXPECT_THAT(first->received, HasSubstr("ID_ZENTRO_ERROR_DUPLICATE_LOGIN"));
}

TEST(BackendTest, ActsOnceOnARetriedRequestAndRefusesReplays) {
  const engine::TemporaryFolder folder;
  Backend backend({.state = folder.Path()});
  Client client(backend);
  // Sends the same nonce each time, so the backend sees one request repeated, and tells whether
  // the reply names Ada. A repetition without the retry mark is refused with 403; with it, the
  // first answer comes again, so even a request for "Bob" returns "Ada".
  const auto rename = [&](const std::string& name, const std::string& more = "") {
    client.nonce = 7;
    return client.Post("/account/name", R"("name":")" + name + "\"", more)["result"]["user"]["name"].Text() == "Ada";
  };
  EXPECT_TRUE(rename("Ada"));
  EXPECT_FALSE(rename("Bob"));
  EXPECT_EQ(client.status, 403);
  EXPECT_TRUE(rename("Bob", "retry=1&"));
  Client other(backend, "dev2");
  for (int i = 0; i < 1000; ++i) other.Post("/util/ping", "");
  EXPECT_TRUE(rename("Bob", "retry=1&")) << "other players' requests must not make the backend forget an answer";

  // A copy of the folder without a shutdown, as after a crash. The session remains valid.
  const engine::TemporaryFolder copy;
  std::filesystem::copy(folder.Path(), copy.Path());
  Backend next({.state = copy.Path()});
  // Moves the client to the second backend with its old token; the first one is still running on
  // its own folder.
  client.backend = &next;
  EXPECT_TRUE(rename("Bob", "retry=1&"));
  EXPECT_EQ(next.State(1001)["user"]["name"].Text(), "Ada");
}

// ---- Example: a gift of coins to another player, which takes a minute

void AddCoins(Call& call, Json player, std::int64_t count) {
  Json inventory = FindOrAddTable(player, "account.inventory");
  const std::int64_t coins = inventory["sc"].Integer() + count;
  if (coins < 0) return call.Refuse("^You do not have that many.");
  inventory.Set("sc", coins);
  call.Push(Uid(player), "InventoryManager", "update", Json::Table({{"item", "sc"}, {"quantity", coins}}));
}

// Runs a minute after Send, perhaps in another backend after a restart, so it relies only on the
// data saved with the event and looks the recipient up again.
void Arrive(Call& call) {
  AddCoins(call, call.players.Find(Dot::Long("to", call.data)), Dot::Long("coins", call.data));
}

void Send(Call& call) {
  // A negative count must be refused here, since it would take coins from the recipient and give
  // them to the sender.
  const bool isValid = Dot::Long("coins", call.data) > 0 && !call.players.Find(Dot::Long("to", call.data)).IsNull();
  if (!isValid) return call.Refuse("ID_ZENTRO_ERROR_UNKNOWN");
  // The event is scheduled before the coins are taken. If AddCoins then refuses, the whole call is
  // undone, including this event, so no gift arrives that nobody paid for.
  call.Later(60, Arrive, call.data);
  AddCoins(call, call.player, -Dot::Long("coins", call.data));
  call.result = Json::Table({{"isSent", true}});
}

// Each run raises the rank by one, starting at 1 because a missing value reads as 0. The rank
// therefore reveals whether a repeated request has acted twice.
void Promote(Call& call) {
  Json& ranks = call.state["ranks"];
  ranks.Set("last", ranks["last"].Integer() + 1);
  call.result.Set("rank", ranks["last"]);
}

// Answers in two ways, with a notification to the caller and with a result. Socket requests carry
// JSON, so 7 stays a number; a script's query gives the text "8".
void Look(Call& call) {
  call.Notify(call.Uid(), "seen", call.data["at"]);
  call.result = Json::List({call.data["at"]});
}

void ShowFile(Call& call) {
  // `pathSuffix` is what the "*" of the route has matched. The file contains a null byte and bytes
  // that are not text, so damage on the way would show.
  if (call.pathSuffix == "map") {
    call.file = engine::Bytes{0x1f, 0x8b, 0, 0xff};
  } else {
    call.status = 404;
  }
}

// A service keeps values in memory between calls, which undoing the state alone would not restore.
// After a failed call it must be loaded again: 0 comes from Load, -1 would mean that Load never
// ran, and 9 that the failed call's value survived.
struct Tally : Service {
  void Load(Call& call) override { count = call.state["tally"]["count"].Integer(); }
  std::int64_t count = -1;
};

// Records the second in which it runs and schedules itself for the next day until its number has
// counted down to 1, so a start with 30 gives 30 entries. Two runs within one second would share
// an entry.
void Tick(Call& call) {
  call.state["ticks"].Set(std::to_string(call.Now()), call.data);
  if (call.data.Integer() > 1) call.Later(86'400, Tick, call.data.Integer() - 1);
}

// A plain variable outside the state, so it keeps counting when a failed call is undone.
int attempts = 0;
// Throws the first time, refuses the second time and succeeds the third time. It writes its tick
// before failing, so that a tick left behind by a failed attempt would be noticed.
void FailTwice(Call& call) {
  call.state["ticks"].Set(std::to_string(call.Now()), call.data);
  if (++attempts == 1) throw std::runtime_error("the handler failed");
  if (attempts == 2) call.Refuse();
}

// Saved events refer to their handler by name, so each handler that is passed to Later or AtMS
// needs an EVENT entry here to be found after a restart.
const Routes routes({{"POST /test/send", Send},
                     {"EVENT test-arrive", Arrive},
                     {"GET /test/promote", Promote},
                     {"SOCKET portal/test-look", Look},
                     {"SOCKET portal/test-refuse", [](Call& call) { call.Refuse("^Not now."); }},
                     {"SCRIPT test-look", Look},
                     {"GET /test/files/*", ShowFile},
                     {"EVENT test-tick", Tick},
                     {"EVENT test-fail-twice", FailTwice}});

TEST(BackendTest, UndoesRefusedCallsAndRunsEventsAfterARestart) {
  const engine::TemporaryFolder folder, left;
  Backend first({.state = folder.Path()});
  Client ada(first), bob(first, "dev2");
  const auto coins = [](Backend& backend, int uid) { return Dot::Integer("account.inventory.sc", backend.State(uid)); };
  const Json refused = ada.Post("/test/send", R"("to":1002,"coins":6000)");  // too many coins, which undoes the call
  EXPECT_TRUE(refused.Has("err"));
  // The default is true, so the reply must say explicitly that the error is not fatal.
  EXPECT_FALSE(Dot::Bool("result.fatal", refused, true));  // a fatal error would end the session
  EXPECT_TRUE(ada.Post("/test/send", R"("to":1002,"coins":-9)").Has("err"));
  const Json reply = ada.Post("/test/send", R"("to":1002,"coins":1000)");
  EXPECT_EQ(Dot::Integer("async.0.payload.quantity", reply), 4000);

  // The gift is still on its way when the folder is copied, so only a saved event can deliver it
  // in the second backend.
  std::filesystem::copy(folder.Path(), left.Path());
  Backend next({.state = left.Path()});
  ada.backend = bob.backend = &next;
  const auto peer = OpenSocket(bob);
  // After 30 of the 60 seconds nothing may have arrived, which the ping confirms on the socket; 31
  // more seconds pass the due time.
  next.AddTime(30);
  EXPECT_EQ(coins(next, 1002), 5000);
  Ping(*peer);
  next.AddTime(31);
  EXPECT_EQ(coins(next, 1001), 4000);
  EXPECT_EQ(coins(next, 1002), 6000);
  while (!engine::ContainsText(peer->received, "6000}") && peer->Receive()) continue;
  EXPECT_THAT(peer->received, HasSubstr(R"("payload":{"item":"sc","quantity":6000})"));
}

TEST(BackendTest, DamagedRecordsAffectNobodyElseAndStayForRepair) {
  const engine::TemporaryFolder folder;
  const std::string file = folder.Path() + "/state.log";
  const std::string damaged = "player-1002 {\"user\":\n";
  {
    Backend backend({.state = folder.Path()});
    const Client ada(backend);
    backend.Transact([](Call& call) { call.Later(5, Tick, 1); });
  }
  // Each line of the log is a key, a space and JSON. These lines add a player record, an answer
  // and an event that are all cut off, and between them a whole event that belongs to the damaged
  // player. The first backend has been destroyed by now, so nothing else writes to the file.
  std::ofstream(file, std::ios::app) << damaged
                                     << "answered-1001 {\ndue-1 {\"at\":1,\"event\":\"x\",\"uid\":1002}\ndue-2 {\n\n";
  Backend backend({.state = folder.Path()});
  Client ada(backend);
  const Client newcomer(backend, "dev2");
  EXPECT_THAT(ada.token, StartsWith("S-1001-"));
  EXPECT_THAT(newcomer.token, StartsWith("S-1003-")) << "a player whose record is damaged must keep their id, 1002";
  EXPECT_EQ(ada.Post("/account/name", R"("name":"Ada")")["result"]["user"]["name"].Text(), "Ada");
  backend.AddTime(10);
  EXPECT_EQ(backend.State("ticks").Size(), 1u) << "events after a damaged one must still happen";
  EXPECT_THAT(std::string(engine::AsText(engine::ReadFile(file))), HasSubstr(damaged))
      << "the damaged record must stay, so that it can be repaired by hand";
  EXPECT_FALSE(backend.State("due-1").IsNull()) << "the events of a damaged player must wait for the repair";
}

TEST(BackendTest, SellsForGems) {
  Backend backend;
  Client ada(backend);
  // The cost applies to the purchase as a whole: two items for 10 leave the balance 10 lower, not
  // 20.
  const std::int64_t gems = Dot::Long("account.res.hc.v", backend.State(1001));
  const Json reply = ada.Post("/inventory/purchase", R"("items":{"hourglass_5m":2},"cost":10)");
  EXPECT_EQ(Dot::Long("result.hourglass_5m", reply), 2);
  EXPECT_EQ(Dot::Long("async.0.payload.balance", reply), gems - 10);
}

TEST(BackendTest, RunsAMonthOfEventsInOrder) {
  Backend backend;
  const std::int64_t start = backend.Now() + 10;
  backend.Transact([&](Call& call) {
    // The later of the two chains is scheduled first, so the right order must come from the times
    // and not from the order of these calls. The third event is cancelled by the id that AtMS
    // returns, and would otherwise add ticks of its own.
    call.AtMS((start + 3600) * 1000, Tick, 30);
    call.AtMS(start * 1000, Tick, 30);
    call.Cancel(call.AtMS(start * 1000 + 1, Tick, 7));
  });
  // The last tick falls 29 days and one hour after the start, just within this range, so both
  // chains finish with 30 ticks each.
  backend.RunUntil(start + 30 * 86'400);
  EXPECT_GE(backend.Now(), start + 30 * 86'400);
  const Json ticks = backend.State("ticks");
  ASSERT_EQ(ticks.Size(), 60u);
  for (int i = 0; i < 60; ++i) {
    // Even entries belong to the chain that begins at `start`, odd ones to the chain an hour
    // later. Entry 5 is two days and 3,600 seconds after the start and has the number 30 - 2 = 28.
    EXPECT_EQ(ticks.Members()[i].name, std::to_string(start + i / 2 * 86'400 + i % 2 * 3600));
    EXPECT_EQ(ticks.Members()[i].value.Integer(), 30 - i / 2);
  }
}

TEST(BackendTest, TriesFailedEventsAgain) {
  constexpr std::int64_t kMonthMS = 30 * 86'400'000LL;
  attempts = 0;
  Backend backend;
  backend.Transact([](Call& call) { call.Later(86'400, FailTwice, 7); });
  // The clock's offset is in milliseconds. Setting it directly, unlike AddTime, does not run the
  // events in between one by one, so the event is a month overdue when the backend next looks.
  backend.SetState("clock", "added", kMonthMS);  // as if nobody had played for a month
  EXPECT_THROW(backend.Transact([](Call&) { throw std::runtime_error("makes the backend read its clock again"); }),
               std::runtime_error);
  backend.Transact([](Call&) {});
  EXPECT_EQ(attempts, 1) << "the backend must not make up for each hour in which nobody has played";
  // Leaves room for two more attempts an hour apart: the second is refused and the third succeeds.
  backend.AddTime(2 * 3600 + 60);
  const Json ticks = backend.State("ticks");
  ASSERT_EQ(ticks.Size(), 1u);
  EXPECT_EQ(ticks.Members()[0].value, 7);
  // Another day must bring no further tick, because an event that has succeeded is finished.
  backend.AddTime(86'400);
  EXPECT_EQ(backend.State("ticks").Size(), 1u);
}

TEST(BackendTest, TimeDoesNotGoBackWithTheMachinesClock) {
  constexpr std::int64_t kHours = 10 * 3600, kDays = 2 * 86'400, kTolerance = 60;
  const engine::TemporaryFolder folder;
  // The file holds microseconds. The stream is a temporary, so the file is closed at the end of
  // the statement, before a backend reads it.
  const auto playUntil = [&](std::int64_t seconds) {  // pretends that a session ended `seconds` from now
    std::ofstream(folder.Path() + "/time.json") << (std::time(nullptr) + seconds) * 1'000'000;
  };
  int starts = 0;
  // The backend is destroyed on return, so each call is one complete session whose end the next
  // one finds in the folder.
  const auto start = [&] {  // returns how far the new session's clock is ahead
    Backend backend({.state = folder.Path()});
    backend.SetState("market", "wood", ++starts);
    return backend.Now() - std::time(nullptr);
  };
  playUntil(kHours);
  // With a saved time ten hours ahead, the clock goes on from there instead of jumping back. The
  // second start must find the same lead, not twenty hours.
  EXPECT_NEAR(start(), kHours, kTolerance);
  EXPECT_NEAR(start(), kHours, kTolerance) << "later sessions must not be even further ahead";
  playUntil(-kDays);
  EXPECT_NEAR(start(), 0, kTolerance) << "after a longer absence, the machine's clock must count again";
  EXPECT_NEAR(start(), 0, kTolerance);
}

TEST(BackendTest, FailedCallChangesNothing) {
  Backend backend;
  Client client(backend);
  const auto peer = OpenSocket(client);
  // Touches everything that a call can change: the state, the events, a service in memory and the
  // pushes. All of it must vanish when the call throws.
  const auto spoil = [&](Call& call) {
    call.state["market"].Set("wood", 5);
    call.Later(1, Tick);
    call.Get<Tally>().count = 9;
    backend.Push(Hux::JSON::Parse(kPush));  // handlers may call all methods of the backend
    throw std::runtime_error("the handler failed");
  };
  EXPECT_THROW(backend.Transact(spoil), std::runtime_error);
  // Passes the moment at which the discarded event would have run. The ping then shows that the
  // discarded push was not sent either.
  backend.AddTime(10);
  Ping(*peer);
  EXPECT_TRUE(backend.State("market").IsNull());
  EXPECT_TRUE(backend.State("ticks").IsNull());
  backend.Transact([](Call& call) { EXPECT_EQ(call.Get<Tally>().count, 0); });
}

TEST(BackendTest, ConfirmsOnlySavedChanges) {
  const engine::TemporaryFolder folder;
  Backend backend({.state = folder.Path()});
  Client client(backend);
  const auto rename = [&](const std::string& more) {
    // Each attempt repeats the same nonce, so the last one succeeds only if the failed attempts
    // were not remembered as answered.
    client.nonce = 7;
    client.Post("/account/name", R"("name":"Ada")", more);
    return client.status;
  };
  rlimit room{};
  getrlimit(RLIMIT_FSIZE, &room);
  // Leaves room for 10 more bytes in the log, so saving the next change fails. Only the soft limit
  // is lowered; the hard one stays, so that the old limit can be restored.
  const rlimit none{std::filesystem::file_size(folder.Path() + "/state.log") + 10, room.rlim_max};
  // By default this signal would end the process when a write exceeds the limit; ignored, it lets
  // the write fail with an error.
  const auto before = std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &none);  // as on a full disk
  // The results are checked only after the limit is lifted, because it applies to the whole
  // process, including whatever the test framework writes.
  const int first = rename("");
  const int second = rename("retry=1&");
  setrlimit(RLIMIT_FSIZE, &room);
  std::signal(SIGXFSZ, before);
  EXPECT_EQ(first, 500);
  EXPECT_EQ(second, 500);
  EXPECT_NE(backend.State(1001)["user"]["name"].Text(), "Ada");
  EXPECT_EQ(rename("retry=1&"), 200);

  const engine::TemporaryFolder copy;
  std::filesystem::copy(folder.Path(), copy.Path());
  EXPECT_EQ(Backend({.state = copy.Path()}).State(1001)["user"]["name"].Text(), "Ada");
}

TEST(BackendTest, ActsOnceOnARetriedGet) {
  const engine::TemporaryFolder folder, copy;
  Backend backend({.state = folder.Path()});
  Client client(backend);
  const auto promote = [&](int nonce, const std::string& more = "") {
    // A GET has no body, so its nonce is part of the query.
    return Dot::Integer("result.rank",
                        client.SendRequest("GET", "/test/promote", "", fmt::format("nonce={}&{}", nonce, more)));
  };
  EXPECT_EQ(promote(1), 1);
  EXPECT_EQ(promote(1, "retry=1&"), 1);
  backend.AddFault({.route = "/test/promote", .status = 500});
  // The reply to this request is an injected error and is ignored. Had the failed request raised
  // the rank, or the retry not acted at all, the next rank would not be 2.
  promote(2);
  EXPECT_EQ(promote(2, "retry=1&"), 2) << "a retry after a failed request must act once";

  std::filesystem::copy(folder.Path(), copy.Path());
  Backend next({.state = copy.Path()});
  client.backend = &next;
  EXPECT_EQ(promote(2, "retry=1&"), 2);
  // A retry whose first attempt never arrived is new to the backend and must act.
  EXPECT_EQ(promote(3, "retry=1&"), 3);
}

TEST(BackendTest, SessionTokensAreNotSaved) {
  const engine::TemporaryFolder folder;
  Backend backend({.state = folder.Path()});
  Client client(backend);
  // The nonce makes this a request that the backend has to remember for retries, so a record of it
  // goes to the log, where the token from the query must not appear.
  client.SendRequest("GET", "/account/data", "", "nonce=4&");
  const engine::Bytes stateLog = engine::ReadFile(folder.Path() + "/state.log");
  EXPECT_THAT(std::string(engine::AsText(stateLog)), Not(HasSubstr(client.token)));
}

// The network loses requests and replies and duplicates some, and the backend restarts now and then.
TEST(BackendTest, StaysConsistentOnABadNetwork) {
  const engine::TemporaryFolder folder;
  auto backend = std::make_unique<Backend>(Backend::Options{.state = folder.Path()});
  Client client(*backend), friends(*backend, "dev2");
  // The fixed seed gives the same sequence of losses and restarts in each run, so a failure can be
  // repeated.
  std::mt19937 dice(7);
  std::int64_t rank = 0, coins = 5000;
  for (int action = 0; action < 300; ++action) {
    const bool isGift = dice() % 2 == 0;
    const int nonce = 100'000 + action;
    const auto sendRequest = [&](const std::string& more) {
      // Post advances the nonce, so it must be set again before each attempt at the same action.
      client.nonce = nonce;
      return isGift ? client.Post("/test/send", R"("to":1002,"coins":1)", more)
                    : client.SendRequest("GET", "/test/promote", "", fmt::format("nonce={}&{}", nonce, more));
    };
    Json receivedReply;
    for (int attempt = 0; receivedReply.IsNull(); ++attempt) {
      if (dice() % 20 == 0) {
        // The old backend must be gone before the new one opens the same folder; a plain
        // assignment would build the new one first.
        backend.reset();
        backend = std::make_unique<Backend>(Backend::Options{.state = folder.Path()});
        client.backend = backend.get();
      }
      // Lost requests are never sent, so the next attempt carries the retry mark although the
      // backend has seen nothing. Unheard ones act, but their reply is thrown away. Twice sends
      // the same request again and ignores the second answer, which may be a refusal.
      enum { Lost, Unheard, Twice, Fine };
      const auto luck = dice() % (Fine + 1);
      if (luck == Lost) continue;
      const std::string more = attempt > 0 ? "retry=1&" : "";
      const Json answer = sendRequest(more);
      if (luck == Twice) sendRequest(more);
      if (luck != Unheard) receivedReply = answer;
    }
    // Whatever the network did, one action must have counted exactly once: a gift takes one coin,
    // a promotion adds one rank. Stopping at the first mismatch matters because all later numbers
    // would be off as well.
    ASSERT_EQ(
        isGift ? Dot::Integer("async.0.payload.quantity", receivedReply) : Dot::Integer("result.rank", receivedReply),
        isGift ? --coins : ++rank);
  }
  EXPECT_EQ(Dot::Integer("account.inventory.sc", backend->State(1001)), coins);
  EXPECT_EQ(backend->State("ranks")["last"].Integer(), rank);
}

TEST(BackendTest, AnswersWithFilesAndOnTheSocketButNotToOtherSites) {
  Backend backend;
  Client client(backend);
  client.Get("/test/files/none");
  EXPECT_EQ(client.status, 404);
  EXPECT_EQ(client.GetFile("/test/files/map"), std::string("\x1f\x8b\0\xff", 4));

  const auto peer = OpenSocket(client);
  SendFrame(*peer, R"(portal
{"pmsgtype":"test-look","requestId":"r1","at":7})");
  // The first frame holds the 0x13 = 19 bytes of the topic and the request's id, the second the 3
  // bytes of the result. Look also sent a notification, which is held back until the client
  // registers.
  const std::string reply = "\x01\x13portal\nrequestId=r1\x80\x03[7]";
  EXPECT_EQ(ReadText(*peer, reply.size()), reply);
  SendFrame(*peer, kRegister);
  // The "7" is a string of its own because "\x017" would be read as a single character.
  const std::string news = std::string("\x01\x17portal\nmessageType=seen\x80\x01") + "7";
  EXPECT_EQ(ReadText(*peer, news.size()), news) << "news of the world must wait until the client has registered";
  SendFrame(*peer, R"(portal
{"pmsgtype":"test-refuse","requestId":"r2"})");
  // On the socket a refusal is answered with an empty table, so that the client still gets a reply
  // for its request id.
  const std::string refusal = "\x01\x13portal\nrequestId=r2\x80\x02{}";
  EXPECT_EQ(ReadText(*peer, refusal.size()), refusal);

  const auto script = [&](const std::string& headers) {
    return SendAndReceive(backend, "GET /_s/test-look?at=8 HTTP/1.1\r\nConnection: close\r\n" + headers + "\r\n");
  };
  EXPECT_THAT(script(""), EndsWith("[\"8\"]\n"));
  EXPECT_THAT(script("Sec-Fetch-Site: none\r\n"), EndsWith("[\"8\"]\n")) << "a typed address must be answered";
  EXPECT_THAT(script("Sec-Fetch-Site: cross-site\r\n"), StartsWith("HTTP/1.1 403")) << "another site must be refused";
  const std::string socket = "GET /battle HTTP/1.1\r\nConnection: close\r\nUpgrade: websocket\r\nHost: 127.0.0.1\r\n";
  EXPECT_THAT(SendAndReceive(backend, socket + "Origin: http://elsewhere.net\r\n\r\n"), StartsWith("HTTP/1.1 403"))
      << "another site must not open a socket";
}

TEST(BackendTest, AnswersSignedInPlayersUnlessToldToFail) {
  Backend backend;
  Client client(backend);
  EXPECT_EQ(client.Get("/account/data")["result"]["Log"]["uid"].Integer(), 1001);
  // An unknown route is answered with an empty result and not with an error.
  EXPECT_EQ(client.Get("/unheard/of")["result"], Json::Table());
  backend.AddFault({.route = "/util/ping", .reply = Json::Table({{"err", "no"}, {"qos", 2}})});
  EXPECT_EQ(client.Post("/util/ping", "")["err"].Text(), "no");
  // A fault applies to one request only; the next one is answered normally.
  EXPECT_EQ(client.Post("/util/ping", "")["err"], Json());
  backend.AddFault({.route = "/util/ping", .form = ReplyForm::BrokenJson});
  // The parser returns null for broken JSON.
  EXPECT_TRUE(client.Post("/util/ping", "").IsNull());
}

TEST(BackendTest, PicturesHaveAVersionForTheCacheOfClients) {
  Backend backend;
  Client client(backend);
  const Json picture = client.Get("/account/data")["result"]["keyart"]["assets"][0];
  const std::string path(picture["path"].Text());
  const std::string url(picture["url"].Text());
  EXPECT_EQ(std::ranges::count(path, '/'), 2) << path;  // KeyArt/VERSION/NAME
  // The address must end with the version and the name, so that a new version gets a new address
  // and cached pictures are not reused.
  EXPECT_THAT(url, EndsWith(path.substr(path.find('/'))));
  client.GetFile(url.substr(backend.Url().size()));
  EXPECT_EQ(client.status, 200);
}

TEST(BackendTest, SwitchesOnlyBetweenPlayersOfTheSameDevice) {
  Backend backend;
  Client client(backend), other(backend, "dev2");
  const std::string device = R"("authenticator":"device","credentials":{"udid":"dev1"})";
  // Signs in without taking over the new token, so it only tells which player the device currently
  // leads to: 1001 at first, then 1003, since 1002 went to the other device.
  const auto signIn = [&] { return client.Post("/auth/login", device)["result"]["user"]["uid"].Integer(); };
  const Json refusal = other.Post("/account/link", device)["result"];
  EXPECT_TRUE(refusal["already_linked"].Bool());
  EXPECT_FALSE(refusal["fatal"].Bool(true));
  EXPECT_TRUE(client.Post("/auth/users/new", device)["result"]["disconnect"].Bool());
  EXPECT_EQ(signIn(), 1003);
  // The session so far belongs to player 1001, so the client has to continue with one of the new
  // player.
  client.token = client.Post("/auth/login", device)["result"]["stoken"].Text();
  // Player 1002 belongs to another device.
  EXPECT_TRUE(client.Post("/auth/users/switch", R"("target":"1002",)" + device).Has("err"));
  EXPECT_FALSE(client.Post("/auth/users/switch", R"("target":"1001",)" + device).Has("err"));
  EXPECT_EQ(signIn(), 1001);
}

TEST(BackendTest, SignInAsksForNoRequestThatNeedsItsSession) {
  Backend backend(Backend::Options{.alliance = "member"});
  Client client(backend);
  // The client behaves like one that has just started and has no session yet. Messages that come
  // with the sign-in reply must not make it send a request before it has stored the new token.
  client.token.clear();
  const Json reply = client.Post("/auth/login", R"("authenticator":"device","credentials":{"udid":"dev2"})");
  EXPECT_TRUE(reply["result"].Has("stoken"));
  EXPECT_THAT(reply["async"].ToText(), Not(HasSubstr("refresh")));
}

TEST(BackendTest, ChecksSignaturesAndSessions) {
  Backend backend;
  // These requests are fixed texts, unlike those of Client, which computes its signatures. Length
  // and signature belong to exactly these bytes, so any change to the body or the query needs new
  // ones.
  const std::string body =
      R"({"cmd":"{\"baseId\":\"b1\",\"entityId\":\"e2\",\"buyMissingIngredients\":false,\"builderIndex\":0,\"uid\":1001,)"
      R"(\"tid\":\"5f0c1d7e-2f0a-4c55-9a51-0d6c7f1b2a33\",\"nowMS\":1767225600123}","nonce":"6955b9001a2b3c4d01f40007"})";
  const std::string post =
      "POST /world/zindleCommand/Region/StartBuildingUpgrade?sver=3&stoken=S-1001&ts=1767225600"
      "&sig=vN8PO77l0jZFzExXrLBbVuyn3iA%3D HTTP/1.1\r\nContent-Type:application/json\r\nContent-Length:221\r\n"
      "Host:127.0.0.1\r\nConnection:close\r\n\r\n" +
      body;
  const std::string get =
      "GET /util/ping?sver=3&stoken=S-1001&ts=1767225600&sig=dvd2vsuyC%2BrY4KzZZae6ulSmKtY%3D HTTP/1.1\r\n"
      "Host:127.0.0.1\r\nConnection:close\r\n\r\n";
  std::string forged = post;
  // Changes the entity's id from "e2" to "f2" and keeps the length, so only the signature can
  // reveal it.
  forged[forged.find("e2")] = 'f';
  for (const std::string& request : {post, get}) {
    // The request is signed, but has no session.
    EXPECT_THAT(SendAndReceive(backend, request), HasSubstr("ID_ZENTRO_ERROR_SESSION"));
  }
  EXPECT_THAT(SendAndReceive(backend, forged), StartsWith("HTTP/1.1 403 "));
}

}  // namespace
}  // namespace standins
