/*
 * Tests the chat manager against a local service that both calls the client and echoes the
 * client's calls. The service works on the server's threads and records what it sees under a
 * mutex, while the test runs frames until the expected records exist. The fixture enables the
 * manager for each test and disables it afterwards.
 */
#include "client/sdk/hub/chatterwell/Manager.h"

#include <gmock/gmock.h>

#include <thread>

#include "client/core/data/JSON.h"
#include "client/core/data/SignedRequest.h"
#include "engine/core/Await.h"
#include "engine/scene/World.h"
#include "standins/backend/ServerWebSocket.h"

namespace Hux::Chatterwell {
namespace {

using engine::Json;

// A chat service that says `greeting` to every client and answers each call with its arguments.
struct Service {
  std::vector<std::string> greeting;
  std::mutex mutex;
  std::vector<std::string> requests, answers;
  // Declared last, so it is destroyed before the lists and the mutex that its handler uses.
  standins::HttpServer server{[this](const standins::HttpRequest& request, standins::HttpResponse& answer) {
    auto socket = standins::ServerWebSocket::Accept(request, answer);
    if (!socket) return;
    Note(requests, request.headers.at("sec-websocket-protocol") + " " + request.query);
    for (const std::string& message : greeting) socket->Send({message});
    while (const auto text = socket->NextMessage()) {
      const Json message = JSON::Parse(*text);
      // A leading 0 marks a call and 1 a reply. The call [0,1,"say",["hello"]] is answered with
      // [1,1,null,["hello"]], which repeats its number and arguments.
      if (message.Items()[0].Integer() == 0) {
        socket->Send({JSON::Stringify(Json::List({1, message.Items()[1], Json(), message.Items()[3]}))});
      } else {
        Note(answers, *text);
      }
    }
  }};

  void Note(std::vector<std::string>& list, const std::string& text) {
    const std::lock_guard lock(mutex);
    list.push_back(text);
  }
  // Returns a copy, because the server may add to the list as soon as the lock is released.
  std::vector<std::string> Copy(const std::vector<std::string>& list) {
    const std::lock_guard lock(mutex);
    return list;
  }
};

class Ship {
 public:
  // Names the private method from inside the class, so Bind can reach it without making it public.
  static void describe(auto& type) { type.method("Turn", &Ship::Turn); }

 private:
  // The first argument of reply is the error and the second the result, so this call fails on
  // purpose.
  void Turn(const ChatterwellRPC& call) { call.reply("No " + std::string(call.args.Items()[0].Text()), {}); }
};

struct ChatterwellTest : testing::Test {
  engine::World world;
  Service service;
  Config config{.serverUrl = "ws" + service.server.Url().substr(4) + "/", .serverKey = "some key", .game = "hux"};

  ChatterwellTest() { Manager::Enabled = true; }
  ~ChatterwellTest() override { Manager::Enabled = false; }
};

TEST_F(ChatterwellTest, CallsTheServiceAndServesItsCalls) {
  // Must be set before the manager exists, because its constructor connects and the service then
  // sends these at once.
  service.greeting = {R"([0,1,"RegisterName",[]])", R"([0,2,"unknown",[]])", R"([0,3,"faulty",[]])",
                      R"([0,4,"ship.Turn",["wind"]])"};
  Manager manager(config);
  // Binding after the constructor is early enough, since queued calls are not handled before a
  // frame runs.
  manager.Bind("ship", std::make_shared<Ship>());
  manager.Bind("faulty", [](const Json&, const Manager::Respond&) { throw std::runtime_error("a handler failed"); });
  std::string result;
  manager.RPC("say", Json::List({"hello"}),
              [&, main = std::this_thread::get_id()](const std::string& error, auto& said) {
                EXPECT_EQ(std::this_thread::get_id(), main);
                result = error + JSON::Stringify(said);
              });
  // Four calls yield two answers: "unknown" has no handler, and "faulty" throws before it replies.
  EXPECT_TRUE(Until(world, [&] { return !result.empty() && service.Copy(service.answers).size() >= 2; }));
  EXPECT_EQ(result, R"(["hello"])");
  EXPECT_THAT(service.Copy(service.answers),
              testing::ElementsAre(R"([1,1,null,"This is a test"])", R"([1,4,"No wind",null])"));

  // Holds the protocol, a space and the query, as the service noted them.
  const std::string request = service.Copy(service.requests).at(0);
  const std::string head = "io.zentro.chatterwell access_token=";
  ASSERT_THAT(request, testing::StartsWith(head));
  Hmac hmac = Hmac::Sha1(engine::AsBytes(config.serverKey));
  const auto token = SignedRequest::Parse(request.substr(head.size()), hmac);
  ASSERT_TRUE(token);
  EXPECT_EQ(JSON::Parse(engine::AsText(*token))["game"].Text(), "hux");
}

TEST_F(ChatterwellTest, ConnectsOnlyIfEnabledAndRequiresSettings) {
  EXPECT_THROW(Manager(Config{}), std::invalid_argument);
  // The same empty settings are now accepted, because a disabled manager returns before it checks
  // them.
  Manager::Enabled = false;
  Manager manager(Config{});
  std::string error;
  manager.RPC("say", {}, [&](const std::string& message, const Json&) { error = message; });
  EXPECT_EQ(error, "Chatterwell is not enabled");
}

}  // namespace
}  // namespace Hux::Chatterwell
