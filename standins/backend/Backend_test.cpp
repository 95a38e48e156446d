#include "standins/backend/Backend.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/socket.h>

#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/Hmac.h"
#include "client/core/data/JSON.h"
#include "client/core/data/QueryString.h"
#include "engine/platform/TemporaryFolder.h"

namespace standins {
namespace {

using engine::AsBytes;
using engine::Json;
using Hux::Dot;
using testing::HasSubstr;
using testing::StartsWith;

constexpr std::string_view kKey = "standin-test-key-0123456789-ABCDEFGHIJKLMNOPQRSTUVWXYZ-abcdefghi";

std::unique_ptr<Peer> Connect(const Backend& backend) {
  sockaddr_in address{.sin_family = AF_INET,
                      .sin_port = htons(std::stoi(backend.Url().substr(backend.Url().rfind(':') + 1))),
                      .sin_addr = {htonl(INADDR_LOOPBACK)},
                      .sin_zero = {}};
  const int line = socket(AF_INET, SOCK_STREAM, 0);
  EXPECT_EQ(connect(line, reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0);
  return std::make_unique<Peer>(line, nullptr);
}

std::string Take(Peer& line, std::size_t size) {
  while (line.received.size() < size && line.Receive()) continue;
  const std::string taken = line.received.substr(0, size);
  line.received.erase(0, size);
  return taken;
}

std::string Exchange(const Backend& backend, const std::string& bytes) {
  const auto line = Connect(backend);
  line->Write(AsBytes(bytes));
  while (line->Receive()) continue;
  return line->received;
}

// Signs in as the client does, and asks in the name of that session.
struct Client {
  explicit Client(const Backend& backend, const std::string& device = "dev1") : backend(&backend) {
    token =
        Post("/auth/login", R"("authenticator":"device","credentials":{"udid":")" + device + "\"}")["result"]["stoken"]
            .Text();
  }

  Json Post(const std::string& path, const std::string& members, const std::string& more = "") {
    return Ask("POST", path, fmt::format(R"({{{}{}"nonce":"{}"}})", members, members.empty() ? "" : ",", nonce++),
               more);
  }
  Json Get(const std::string& path) { return Ask("GET", path, ""); }
  Json Ask(const std::string& method, const std::string& path, const std::string& body, const std::string& more = "") {
    const std::string query = more + "stoken=" + token + "&sver=3";
    std::string text = method + "\n127.0.0.1\n" + path + "\n" + query + "\n";
    if (method == "POST") text += body + "\n";
    const std::string signature = Hux::Encoding::ToBase64String(Hux::Hmac::Sha1(AsBytes(kKey)).Hash(AsBytes(text)));
    const std::string reply = Exchange(
        *backend,
        fmt::format("{} {}?{}&sig={} HTTP/1.1\r\nContent-Length:{}\r\nHost:127.0.0.1\r\nConnection:close\r\n\r\n{}",
                    method, path, query, Hux::QueryString::Escape(signature), body.size(), body));
    status = std::stoi(reply.substr(9));
    return Hux::JSON::Parse(reply.substr(reply.find("\r\n\r\n") + 4));
  }

  const Backend* backend;
  std::string token;
  int status = 0;
  int nonce = 1000 * ++clients;
  static inline int clients = 0;
};

constexpr std::string_view kPush = R"({"id":"p1","component":"InventoryManager","message":"update",)"
                                   R"("payload":[{"item":"wood","quantity":120}]})";

// The push socket, with the bytes that the backend sends after the handshake in `received`.
std::unique_ptr<Peer> OpenSocket(Client& client) {
  const std::string address(client.Get("/push/token")["result"]["websocket"].Text());
  auto line = Connect(*client.backend);
  line->Write(AsBytes("GET " + address.substr(address.find("/push")) +
                      " HTTP/1.1\r\nUpgrade: WebSocket\r\nConnection: Upgrade\r\nHost: 127.0.0.1\r\n"
                      "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n\r\n"));
  constexpr std::string_view kExpected =
      "HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
      "Sec-WebSocket-Accept: s3pPLMBiTxaQ9kYGzzhZRbK+xOo=\r\n\r\n";
  EXPECT_EQ(Take(*line, kExpected.size()), kExpected);
  return line;
}

TEST(BackendTest, PushesUntilAcknowledged) {
  Backend backend;
  Client client(backend);
  const std::string message = "\x01\x04push\x80\x68" + std::string(kPush);
  auto line = OpenSocket(client);
  backend.Push(Hux::JSON::Parse(kPush));
  EXPECT_EQ(Take(*line, message.size()), message);

  backend.DropSockets();
  EXPECT_FALSE(line->Receive());
  line = OpenSocket(client);
  EXPECT_EQ(Take(*line, message.size()), message);

  line->Write(AsBytes(std::string_view("\x81\x8bKEYS", 6)));
  std::string acknowledgement = "push\n[\"p1\"]";
  for (std::size_t i = 0; i < acknowledgement.size(); ++i) acknowledgement[i] ^= "KEYS"[i % 4];
  line->Write(AsBytes(acknowledgement));
  line->Write(
      AsBytes(std::string_view("\x89\x81\0\0\0\0!", 7)));  // a ping, whose answer comes after what was before it
  EXPECT_EQ(Take(*line, 3), "\x8a\x01!");
  EXPECT_EQ(backend.State(1001)["pushes"].Size(), 0u);
}

TEST(BackendTest, TellsWhoeverPlayedBeforeToGo) {
  Backend backend;
  const auto play = [&] {
    Client client(backend);
    return OpenSocket(client);
  };
  const auto first = play(), second = play();
  while (first->Receive()) continue;
  EXPECT_THAT(first->received, HasSubstr("ID_ZENTRO_ERROR_DUPLICATE_LOGIN"));
}

TEST(BackendTest, ActsOnceOnARetriedRequest) {
  const engine::TemporaryFolder folder;
  Backend backend({.state = folder.Path()});
  Client client(backend);
  const auto rename = [&](const std::string& name, const std::string& more = "") {
    client.nonce = 7;
    return client.Post("/account/name", R"("name":")" + name + "\"", more)["result"]["user"]["name"].Text() == "Ada";
  };
  EXPECT_TRUE(rename("Ada"));
  EXPECT_FALSE(rename("Bob"));
  EXPECT_EQ(client.status, 403);
  EXPECT_TRUE(rename("Bob", "retry=1&"));

  // As after a crash: nobody tells the first backend that it ends. The session goes on too.
  Backend next({.state = folder.Path()});
  client.backend = &next;
  EXPECT_TRUE(rename("Bob", "retry=1&"));
  EXPECT_EQ(next.State(1001)["user"]["name"].Text(), "Ada");
}

TEST(BackendTest, SignsIn) {
  Backend backend;
  Client client(backend);
  EXPECT_EQ(client.Get("/account/data")["result"]["Log"]["uid"].Integer(), 1001);
  EXPECT_EQ(client.Get("/unheard/of")["result"], Json::Table());
  backend.Fail({.route = "/util/ping", .reply = Json::Table({{"err", "no"}, {"qos", 2}})});
  EXPECT_EQ(client.Post("/util/ping", "")["err"].Text(), "no");
  EXPECT_EQ(client.Post("/util/ping", "")["err"], Json());
  backend.Fail({.route = "/util/ping", .form = ReplyForm::BrokenJson});
  EXPECT_TRUE(client.Post("/util/ping", "").IsNull());
}

TEST(BackendTest, KnowsWhoMayBeWho) {
  Backend backend;
  Client client(backend), other(backend, "dev2");
  const std::string device = R"("authenticator":"device","credentials":{"udid":"dev1"})";
  const auto signIn = [&] { return client.Post("/auth/login", device)["result"]["user"]["uid"].Integer(); };
  const Json refusal = other.Post("/account/link", device)["result"];
  EXPECT_TRUE(refusal["already_linked"].Bool());
  EXPECT_FALSE(refusal["fatal"].Bool(true));
  EXPECT_TRUE(client.Post("/auth/users/new", device)["result"]["disconnect"].Bool());
  EXPECT_EQ(signIn(), 1003);
  client.token = client.Post("/auth/login", device)["result"]["stoken"].Text();
  EXPECT_TRUE(client.Post("/auth/users/switch", R"("target":"1002",)" + device).Has("err"));  // another's
  EXPECT_FALSE(client.Post("/auth/users/switch", R"("target":"1001",)" + device).Has("err"));
  EXPECT_EQ(signIn(), 1001);
}

TEST(BackendTest, ChecksSignatures) {
  Backend backend;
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
  forged[forged.find("e2")] = 'f';
  for (const std::string& request : {post, get}) {
    EXPECT_THAT(Exchange(backend, request), HasSubstr("ID_ZENTRO_ERROR_SESSION"));  // right, but of no session
  }
  EXPECT_THAT(Exchange(backend, forged), StartsWith("HTTP/1.1 403 "));
}

}  // namespace
}  // namespace standins
