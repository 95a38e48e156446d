/*
 * Sends requests through the endpoint of a hub to a scripted backend and compares the texts
 * gathered in `heard` with the expected ones. Callbacks, the Echo manager and notifications about
 * the session write to that one list, so its order shows what was processed first. A typical test
 * sets the replies, calls Send, runs frames of the world until a condition holds, and then reads
 * the list, which TakeHeard also empties for the next round. Requests without a prepared reply get
 * an empty result. The last tests do without the hub and check the release of callbacks, nonces
 * and the localization of errors.
 */
#include "client/sdk/hub/HttpEndPoint.h"

#include <fmt/ranges.h>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/data/QueryString.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/HubTest.h"
#include "client/sdk/hub/net/PeerForTest.h"
#include "client/sdk/hub/net/WebRequest.h"
#include "client/sdk/hub/Nonce.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/hub/PushManager.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Class.h"
#include "engine/core/Stream.h"

namespace Hux::Zentro {
namespace {

using engine::Json;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

// A hub with the managers to which the endpoint passes parts of replies.
struct EndPointHub : Hub {
  // Runs at the end of Hub::Initialize, when the endpoint already exists. The components from the
  // config come last, so they can look up the three managers created before them.
  void InitializeComponents() override {
    LoginManager = AddManager<Zentro::LoginManager>();
    ProdderManager = AddManager<Zentro::ProdderManager>();
    PushManager = AddManager<Zentro::PushManager>();
    for (const ManagerType make : Config().GameComponents) AddManager(make());
  }
};

// Notes each push before it may throw, so a test can see both that the bad push arrived and that
// those after it were still delivered.
struct Echo : Manager {
  // Static, because the hub creates the manager through a factory function, which leaves no way to
  // pass the list of the current test. The fixture sets it before it creates the hub.
  static inline std::vector<std::string>* heard;
  void Initialize(const Config&) override {}
  void Async(const std::string& message, const Json&) override {
    heard->push_back("push " + message);
    if (message == "bad") throw std::runtime_error("the payload is invalid");
  }
};

struct HttpEndPointTest : HubTest {
  HttpEndPointTest() {
    // Static, because the constructor runs for each test, while the class needs to be registered
    // once per process.
    static const engine::Registration<EndPointHub, Hub> registration;
    Echo::heard = &heard;
    config.HubType = engine::Class::Of<EndPointHub>();
    config.ApiKey = Key("standin-test-key-0123456789-ABCDEFGHIJKLMNOPQRSTUVWXYZ-abcdefghi");
    config.GameComponents = {CreateManager<Echo>};
    // Moves the hub from idle to logging in. An idle hub skips fatal errors, so without this step
    // the tests would not hear any "failed" entries.
    Hub::Create(config).OnLoginStateChanged(LoginState::Initializing);
  }

  // Applies the change before the request is queued, because Service may send it at once. The
  // entry is the path with the result, such as "/a {}", or with "!" and the error, such as "/a
  // !nsf". Returns the id for IsDone.
  int Send(const std::string& path, const std::function<void(Request&)>& change = {}) {
    const RequestPtr request = EndPoint().Post(path);
    if (change) change(*request);
    return EndPoint().Service(request, [this, path](Response& response) {
      heard.push_back(path + " " + (response.sucessful ? response.result.ToText() : "!" + response.errorStr()));
    });
  }
  bool IsRetry(int number) const {  // whether the previous attempt has failed, and the pause before this one has begun
    return EndPoint().GetDiagnosticData()["currentRetryCount"] == std::to_string(number);
  }
};

// A target for callbacks that are member functions. The argument bound at the creation of the
// callback comes after the error and the converted result.
struct Window : engine::Component {
  void OnBought(const std::string& error, const std::vector<int>& prices, const std::string& item) {
    heard->push_back(item + " " + error + fmt::format("{}", fmt::join(prices, ",")));
  }
  // Set by the test after Add, which creates the component without arguments.
  std::vector<std::string>* heard = nullptr;
};

// Passes each form of callback to a request that succeeds and to one that fails. By default the
// "^" before a ready-made error text is removed, while RawError keeps it. A result that does not
// fit the callback's parameter, here a list for a map, is reported as an unknown error.
TEST_F(HttpEndPointTest, CallsCallbacksOfEveryForm) {
  static const engine::Registration<Window, engine::Component> registration;
  Window* window = engine::SceneObject::Create("shop")->Add<Window>();
  Window* closed = engine::SceneObject::Create("closed")->Add<Window>();
  window->heard = closed->heard = &heard;
  const ReplyCallback::WithResult all = [this](const std::string& error, const Json& result) {
    heard.push_back(error + "|" + result.ToText());
  };
  const ReplyCallback::WithError error = [this](const std::string& error) { heard.push_back(error); };
  const struct {
    ReplyCallback callback;
    std::vector<std::string> heard;  // expected entries, on success and on failure
  } cases[] = {
      {all, {"|[1]", "No gold|null"}},
      {error, {"", "No gold"}},
      {RawError(all), {"|[1]", "^No gold|null"}},
      {RawError(error), {"", "^No gold"}},
      {[this](Response& response) { heard.push_back(std::to_string(response.ts) + response.errCode); }, {"5", "6nsf"}},
      {[this](const std::string& error, const std::vector<int>& numbers) {
         heard.push_back(error + fmt::format("{}", fmt::join(numbers, ",")));
       },
       {"1", "No gold"}},
      {[this](const std::string& error, const std::map<std::string, int>&) { heard.push_back(error); },
       {"ID_ZENTRO_ERROR_UNKNOWN", "No gold"}},
      {{window, &Window::OnBought, std::string("sword")}, {"sword 1", "sword No gold"}},
      {RawError(window, &Window::OnBought, std::string("bow")), {"bow 1", "bow ^No gold"}},
      {{closed, &Window::OnBought, std::string("sword")}, {}},
      {ReplyCallback::WithResult(), {}},
      {nullptr, {}},
  };
  for (const auto& each : cases) {
    // The second reply has "fatal":false, so its error reaches the callback but does not end the
    // session, which the following cases still need.
    SetReplies({{.text = R"({"result":[1],"ts":5})"},
                {.text = R"({"err":"^No gold","errCode":"nsf","ts":6,"result":{"fatal":false}})"}});
    EndPoint().Post("/buy",
                    {{"api", 1}, {"item", {{"name", "sword"}}}, {"for", std::map<std::string, int>{{"gold", 5}}}},
                    each.callback);
    // Happens in the first round, after a request was queued. The callback in the table still
    // refers to the destroyed component, and its case expects that neither reply is heard.
    if (closed) engine::DestroyNow(std::exchange(closed, nullptr));
    // Requests are handled in order, so once this one is done, the POST before it is done too.
    const int last = EndPoint().Get("/price", {{"item", "sword"}}, each.callback);
    ASSERT_TRUE(Until(world, [&] { return EndPoint().IsDone(last); }));
    EXPECT_EQ(TakeHeard(), each.heard);
  }
  const std::vector<Sent> requests = Requests();
  EXPECT_EQ(requests[0].method + requests[0].path, "POST/buy");
  // The expected text ends with a comma, because the endpoint adds its own data after those of the
  // caller.
  EXPECT_THAT(requests[0].body, StartsWith(R"({"api":1,"item":{"name":"sword"},"for":{"gold":5},)"));
  EXPECT_EQ(requests[1].method + requests[1].path, "GET/price");
  EXPECT_THAT(requests[1].query, testing::HasSubstr("item=sword"));
}

// Compares signatures with known values. That needs a fixed time, so "ts" is set by hand and
// Generate is told to omit its own, and a fixed nonce in the command. Post and Get without a
// callback just create the request here, and Generate sends it outside the queue.
TEST_F(HttpEndPointTest, SignsRequests) {
  EndPoint().AddData("", HttpEndPoint::SessionKey, "S-1001");
  const auto send = [&](const RequestPtr& request) {
    request->AddQuery("ts", 1767225600);
    EndPoint().Prepare(request);
    const auto response = std::make_shared<Response>(request);
    const auto sending = EndPoint().Generate(request, response, 0, {}, /*omitTimestamp=*/true);
    EXPECT_TRUE(Until(world, [&] { return sending->isDone(); }));
    return QueryString::Parse(Requests().back().query);
  };
  const RequestPtr command = EndPoint().Post("/world/zindleCommand/Region/StartBuildingUpgrade");
  command->AddData("cmd", R"({"baseId":"b1","entityId":"e2","buyMissingIngredients":false,"builderIndex":0,"uid":1001,)"
                          R"("tid":"5f0c1d7e-2f0a-4c55-9a51-0d6c7f1b2a33","nowMS":1767225600123})");
  command->AddData("nonce", "6955b9001a2b3c4d01f40007");
  EXPECT_EQ(send(command)["sig"].Text(), "vN8PO77l0jZFzExXrLBbVuyn3iA=");
  // The command has 156 characters. As a JSON string it gets 20 backslashes for its quotes, and
  // the braces, keys, nonce and remaining punctuation add 45, which makes 221.
  EXPECT_EQ(Requests().back().body.size(), 221u);
  const Json query = send(EndPoint().Get("/util/ping"));
  EXPECT_EQ(query["sig"].Text(), "dvd2vsuyC+rY4KzZZae6ulSmKtY=");
  // Data added for the empty path belong to requests for all paths, so the ping has the token too.
  EXPECT_EQ(query["stoken"].Text(), "S-1001");
}

// Only a complete, successful reply may reach the stream. The text of the 404 and the part of the
// reply that is cut off must not be written, but the stream is closed in each case, so that its
// owner can stop waiting.
TEST_F(HttpEndPointTest, WritesRawReplyToStream) {
  struct Output : engine::MemoryStream {
    void Close() override { isClosed = true; }
    bool isClosed = false;
  };
  const std::string map(10'000, 'm');
  const std::pair<Reply, std::string> cases[] = {{{.text = map}, map}, {{404, "no map"}, ""}, {{200, "m", true}, ""}};
  for (const auto& [reply, text] : cases) {
    SetReplies({reply});
    const auto output = std::make_shared<Output>();
    // No response object is needed, since the raw reply goes to the stream.
    const auto loading = EndPoint().Generate(EndPoint().Prepare(EndPoint().Get("/map")), nullptr, 0, output);
    EXPECT_TRUE(Until(world, [&] { return loading->isDone(); }));
    EXPECT_EQ(engine::AsText(output->bytes), text);
    EXPECT_TRUE(output->isClosed);
    EXPECT_EQ(loading->error().empty(), text == map);
  }
}

// Six attempts are needed: a lost connection, three failures with status 500 and a reply that asks
// for a retry come before the success.
TEST_F(HttpEndPointTest, RetriesAfterGrowingPausesWithTheSameNonce) {
  SetReplies({{.isCutOff = true}, {500}, {500}, {.text = R"({"err":"busy","result":{"retry":true}})"}, {500}, {}});
  Send("/a");
  for (int attempt = 2; attempt <= 5; ++attempt) {  // there is no pause before the second attempt
    ASSERT_TRUE(Until(world, [&] { return IsRetry(attempt); }));
    // The pause doubles: 4 seconds before the third attempt, then 8, 16 and 32. In the first round
    // the clock moves by 3.5 seconds, after which there must still be two requests, and then by
    // one more, to 4.5, which lets the third go out.
    const auto wait = static_cast<float>(1 << attempt);
    AdvanceClock(wait - 0.5f);
    WaitFrames(world, 5);
    EXPECT_EQ(Requests().size(), static_cast<std::size_t>(attempt));
    // Holds from the first round on, because two retries already reach kRetryProblemThreshold.
    EXPECT_TRUE(EndPoint().IsHavingNetworkProblems());
    AdvanceClock(1);
  }
  EXPECT_TRUE(Until(world, [&] { return !heard.empty(); }));
  EXPECT_THAT(heard, ElementsAre("/a {}"));

  // Each attempt has the same nonce, but a new signature.
  std::set<std::string> nonces, signatures;
  std::vector<int> retries;
  for (const Sent& sent : Requests()) {
    const Json query = QueryString::Parse(sent.query);
    nonces.insert(Dot::String("nonce", JSON::Parse(sent.body)));
    signatures.insert(Dot::String("sig", query));
    // The first attempt has no "retry" in its query, so the default of -1 stands for it.
    retries.push_back(Dot::Integer("retry", query, -1));
  }
  EXPECT_EQ(nonces.size(), 1u);
  EXPECT_EQ(signatures.size(), 6u);
  EXPECT_THAT(retries, ElementsAre(-1, 1, 2, 3, 4, 5));
}

// A GET has its nonce in the query instead of the body. The three replies serve the failed
// attempt, its retry and the second GET, so the first two nonces must be equal and the third one
// new. The clock need not move, because the first retry has no pause.
TEST_F(HttpEndPointTest, RetriedGetKeepsNonce) {
  SetReplies({{500}, {}, {}});
  for (int i = 0; i < 2; ++i) {
    const int id = EndPoint().Get("/buy", {{"item", "sword"}});
    ASSERT_TRUE(Until(world, [&] { return EndPoint().IsDone(id); }));
  }
  std::vector<std::string> nonces;
  for (const Sent& sent : Requests()) nonces.push_back(Dot::String("nonce", QueryString::Parse(sent.query)));
  ASSERT_EQ(nonces.size(), 3u);
  EXPECT_EQ(nonces[0].size(), 24u);
  EXPECT_EQ(nonces[1], nonces[0]);
  EXPECT_NE(nonces[2], nonces[0]);
}

TEST_F(HttpEndPointTest, ReportsResultsErrorsAndEndOfSession) {
  struct Case {
    Reply reply;
    std::vector<std::string> heard;
  };
  // An entry "failed" or "banned" comes from the end of the session, and one with "/a" from the
  // callback. An error ends the session unless the reply has "fatal":false, and is then told to
  // both. If the session itself is invalid or the user is banned, the callback is not called,
  // although the request counts as done. An empty "err" is still an error.
  const Case cases[] = {
      {{.text = R"({"result":{"a":1}})"}, {"/a {\"a\":1}"}},
      {{404}, {"failed Non-200", "/a !Non-200"}},
      {{400}, {"/a null"}},
      {{.text = R"({"err":"nsf","result":{"fatal":false}})"}, {"/a !nsf"}},
      {{.text = R"({"err":"","result":{"fatal":false}})"}, {"/a !ID_ZENTRO_ERROR_UNKNOWN"}},
      {{.text = R"({"err":"broken"})"}, {"failed broken", "/a !broken"}},
      {{.text = R"([1])"}, {"failed Obj is", "/a !Obj is"}},
      {{.text = "<html>"}, {"failed Failed to decode json", "/a !Failed to decode json"}},
      {{.text = R"({"err":"^Gone: ID_ZENTRO_ERROR_SESSION"})"}, {"failed ID_ZENTRO_ERROR_SESSION"}},
      {{.text = R"({"err":"x","result":{"invalid_session":true}})"}, {"failed ID_ZENTRO_ERROR_SESSION"}},
      {{.text = R"({"err":"^You cheated","result":{"banned":true}})"}, {"banned You cheated"}},
      {{.text = R"({"result":{},"ver":{"soft_maintenance":true}})"}, {"maintenance", "/a {}"}},
  };
  for (const Case& it : cases) {
    SCOPED_TRACE(it.reply.text + std::to_string(it.reply.status));
    // The previous case may have left the hub idle, and an idle hub would skip the fatal error
    // that this case expects.
    Hub::Instance()->OnLoginStateChanged(LoginState::Initializing);
    SetReplies({it.reply});
    const int id = Send("/a", [&](Request& request) { request.allow400Error = it.reply.status == 400; });
    EXPECT_TRUE(Until(world, [&] { return EndPoint().IsDone(id); }));
    std::vector<testing::Matcher<std::string>> expected;
    // Compares beginnings, because some errors continue with details after the expected words.
    for (const std::string& each : it.heard) expected.push_back(StartsWith(each));
    EXPECT_THAT(TakeHeard(), testing::ElementsAreArray(expected));
  }
}

// With mayFail, ordinary errors such as the 404 are told to the callback alone. The end of the
// session is an exception once the login is over: then it is reported as for other requests, and
// the callback is not called.
TEST_F(HttpEndPointTest, RequestThatMayFailReportsTheEndOfItsSession) {
  const auto send = [this] {
    const int id = Send("/a", [](Request& request) { request.mayFail = true; });
    EXPECT_TRUE(Until(world, [&] { return EndPoint().IsDone(id); }));
    return TakeHeard();
  };
  const Reply sessionError = {.text = R"({"err":"ID_ZENTRO_ERROR_SESSION"})"};
  const Reply pushAddress = {.text = R"({"result":{"websocket":"ws://127.0.0.1:1/"}})"};
  // There are four replies for three calls of send. The one with the address of the push socket is
  // for the request that the hub's sub-systems make when they connect.
  SetReplies({sessionError, pushAddress, {404}, sessionError});
  EXPECT_THAT(send(), ElementsAre("/a !ID_ZENTRO_ERROR_SESSION"))
      << "during a login, this is about the previous session";
  Hub::Instance()->OnLoginStateChanged(LoginState::LoggedIn);
  EXPECT_THAT(send(), ElementsAre(StartsWith("/a !Non-200")));
  // The entry is "failed" and not a disconnection, because the push socket cannot open and the hub
  // is therefore still connecting.
  EXPECT_THAT(send(), ElementsAre("failed ID_ZENTRO_ERROR_SESSION"));
}

// Overrides are paths into the result: "a.b" replaces the 1 with 2, and "c.d" creates the missing
// "c". The push for a component that does not exist is skipped, and the exception of "bad" stops
// neither "two" nor the callback.
TEST_F(HttpEndPointTest, DeliversPushesAndOverridesBeforeReply) {
  SetReplies({{.text = R"({"result":{"a":{"b":1}},"overrides":{"a.b":2,"c.d":3},"async":[
                       {"component":"Echo","message":"one"}, {"component":"Nobody","message":"lost"},
                       {"component":"Echo","message":"bad"}, {"component":"Echo","message":"two"}]})"}});
  Send("/a");
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 4; }));
  EXPECT_THAT(heard, ElementsAre("push one", "push bad", "push two", R"(/a {"a":{"b":2},"c":{"d":3}})"));
}

TEST_F(HttpEndPointTest, KeepsSendingAfterErrors) {
  SetReplies({{}, {.text = R"({"err":"ID_ZENTRO_ERROR_SESSION"})"}});
  // The exception must not keep the queue from going on to the next request.
  EndPoint().Service(EndPoint().Post("/thrower"), [](Response&) { throw std::runtime_error("a callback failed"); });
  const int lost = Send("/lost");
  Send("/a");
  EXPECT_TRUE(Until(world, [&] { return EndPoint().IsDone(lost); }));
  WaitFrames(world, 5);
  EXPECT_EQ(Requests().size(), 2u);  // after the end of a session, the queue waits until another request is added
  EXPECT_THAT(TakeHeard(), ElementsAre("failed ID_ZENTRO_ERROR_SESSION"));

  EndPoint().AddData("", HttpEndPoint::SessionKey, "new");
  // Adding a request restarts the queue. The waiting "/a" goes first, and both use the token of
  // the new session, since the common data are added when a request is sent.
  Send("/b");
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 2; }));
  EXPECT_THAT(TakeHeard(), ElementsAre("/a {}", "/b {}"));
  EXPECT_THAT(Requests().back().query, testing::HasSubstr("stoken=new"));
}

TEST_F(HttpEndPointTest, SentRequestIsAnsweredEvenIfTheQueueIsCleared) {
  Send("/c");
  const int dropped = Send("/d");
  EndPoint().Clear();
  // A dropped request counts as done at once, so code that waits for its id does not hang.
  EXPECT_TRUE(EndPoint().IsDone(dropped));
  // Waits for the entry and not for the id: IsDone compares with the highest finished id, so after
  // Clear it is true for "/c" as well, although its reply is still to come.
  EXPECT_TRUE(Until(world, [&] { return !heard.empty(); }));
  WaitFrames(world, 5);
  EXPECT_THAT(heard, ElementsAre("/c {}"));
}

// The callback of an old request still gets its result or error, but the rest of the reply must be
// ignored: its push, the end of the session, the ban and the demand for a retry.
TEST_F(HttpEndPointTest, LateReplyDoesNotAffectNewSession) {
  const std::string push = R"("async":[{"component":"Echo","message":"old"}])";
  const std::pair<Reply, const char*> cases[] = {
      {{.text = R"({"result":{},)" + push + "}"}, "/old {}"},
      {{.text = R"({"err":"x","result":{"invalid_session":true}})"}, "/old !x"},
      {{.text = R"({"err":"x","result":{"banned":true}})"}, "/old !x"},
      {{.text = R"({"err":"x","result":{"retry":true}})"}, "/old !x"},
  };
  for (const bool isLogout : {true, false}) {  // if false, a new login begins during the session
    for (const auto& [reply, told] : cases) {
      SetReplies({reply});
      Send("/old");
      if (isLogout) Hub::Instance()->Logout();
      EndPoint().Clear();
      Hub::Instance()->OnLoginStateChanged(LoginState::Initializing);
      // Removes what the logout has reported. No frame has run since "/old" was sent, so its reply
      // is still to come.
      heard.clear();
      Send("/new");
      EXPECT_TRUE(Until(world, [&] { return heard.size() == 2; }));
      EXPECT_THAT(TakeHeard(), ElementsAre(told, "/new {}"));
      // If the old reply had ended the session, the hub would be idle now.
      EXPECT_EQ(Hub::Instance()->State(), HubState::LoggingIn);
    }
  }

  // A new login does not wait for the retries of an old request, either.
  SetReplies({{500}, {500}});
  Send("/old");
  // Two attempts have failed, so the endpoint is in the four-second pause before the third one.
  ASSERT_TRUE(Until(world, [&] { return IsRetry(2); }));
  Hub::Instance()->Logout();
  heard.clear();
  Send("/new");
  // The clock is not moved, so this succeeds only if the logout cuts the pause short. The old
  // request then reports its latest error, and the new one follows.
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 2; }));
  EXPECT_THAT(heard, ElementsAre(StartsWith("/old !Non-200"), "/new {}"));
}

// The first reply sets a delay of 2.5 seconds, and the second one does not mention it, which
// leaves it in force. Thus "/b" and "/c" are each still unsent after 2.3 seconds and go out after
// 2.7. The third reply sets the delay to 0, so "/d" follows without a move of the clock.
TEST_F(HttpEndPointTest, DelaysRequestsAsBackendDemands) {
  SetReplies({{.text = R"({"qos":2.5})"}, {}, {.text = R"({"qos":0})"}});
  const auto requestsAfter = [&](float seconds) {
    AdvanceClock(seconds);
    WaitFrames(world, 5);
    return Requests().size();
  };
  for (const char* path : {"/a", "/b", "/c", "/d"}) Send(path);
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 1; }));
  EXPECT_EQ(requestsAfter(2.3f), 1u);
  AdvanceClock(0.4f);
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 2; }));
  EXPECT_EQ(requestsAfter(2.3f), 2u);
  AdvanceClock(0.4f);
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 4; }));
}

TEST_F(HttpEndPointTest, PingsAfterInactivity) {
  EndPoint().StartKeepAlive();  // checks every 10 seconds whether 40 seconds have passed since the last request
  AdvanceClock(11);
  Send("/a");
  EXPECT_TRUE(Until(world, [&] { return !heard.empty(); }));
  AdvanceClock(11);
  WaitFrames(world, 5);
  EXPECT_EQ(Requests().size(), 1u);
  for (const int jump : {42, -300'000}) {  // the backend's clock may also be set back by days
    const std::size_t before = Requests().size();
    // AdvanceClock makes the periodic check run, while SetNow changes the backend's time, by which
    // inactivity is measured. A jump back by 300,000 seconds would make the last activity lie in
    // the future, and must lead to a ping rather than to days of silence.
    Time::SetNow(Time::Now() + jump);
    AdvanceClock(11);
    EXPECT_TRUE(
        Until(world, [&] { return Requests().size() > before && EndPoint().IsDone(static_cast<int>(before) + 1); }));
  }
  Time::SetNow(Time::Now() + 42);
  Send("/log", [](Request& request) { request.mayFail = true; });  // must not postpone the ping
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 2; }));
  // Set after "/log" is done, so that the next ping gets this reply. Successful pings add nothing
  // to the list, but this error ends the session.
  SetReplies({{.text = R"({"err":"ID_ZENTRO_ERROR_DUPLICATE_LOGIN"})"}});
  AdvanceClock(11);
  EXPECT_TRUE(Until(world, [&] { return heard.size() == 3; }));
  EXPECT_THAT(heard, ElementsAre("/a {}", "/log {}", "failed ID_ZENTRO_ERROR_DUPLICATE_LOGIN"));
  EXPECT_EQ(Requests().back().path, "/util/ping");
}

// The peer reads the request but does not answer, so the endpoint is destroyed in the middle of an
// attempt. Its destructor must release the callback even then, or the objects that the callback
// holds would live on with the request.
TEST(HttpEndPointEndTest, ReleasesPendingCallback) {
  engine::World world;
  // Atomic, because the peer sets it on another thread while this one waits in a loop.
  std::atomic<bool> isAsked = false;
  Net::PeerForTest peer([&](Net::PeerForTest::Connection client) {
    client.ReadHead();
    isAsked = true;
    client.WaitForEnd();
  });
  const auto captured = std::make_shared<int>();
  {
    HttpEndPoint endPoint("http://" + peer.server, {});
    endPoint.Get("/a", {}, [captured](Response&) {});
    while (!isAsked) std::this_thread::yield();
  }
  EXPECT_EQ(captured.use_count(), 1);  // a network thread still has the request
}

// The 24 hex digits are 8 for the time in seconds, 12 for the device and 4 for the counter. In the
// nonce of SignsRequests, for example, 6955b900 is 1767225600, the time used there.
TEST(NonceTest, ConsistsOfTimeDeviceAndCounter) {
  const std::string one = Nonce::Generate();
  const std::string next = Nonce::Generate();
  EXPECT_THAT(one, testing::MatchesRegex("[0-9a-f]{24}"));
  EXPECT_NEAR(std::stoi(one.substr(0, 8), nullptr, 16), Time::Now(), 60);
  EXPECT_EQ(one.substr(8, 12), next.substr(8, 12));
  EXPECT_NE(one.substr(20), next.substr(20));
}

// An error is normally a key of the localizer, and the placeholders of its text are filled from
// "errArgs". A leading "^" marks a finished text, which is shown as it is, so "{name}" stays
// unfilled. Whatever leaves no text to show, such as an unknown key, an empty translation, a
// number or "^" alone, becomes the text for unknown errors.
TEST(ResponseTest, LocalizesErrors) {
  ASSERT_TRUE(
      Localizer::LoadCSV(engine::AsBytes("ID_ZENTRO_ERROR_UNKNOWN,Oh no\nID_MUTE,\nID_FULL,\"{name} is full\"\n")));
  Response response(std::make_shared<Request>("http://a/b", false));
  response.result = JSON::Parse(R"({"errArgs":{"name":"Troy"}})");
  // Without an error there is no text, not even the one for unknown errors.
  EXPECT_EQ(response.localizedError(), "");
  const std::pair<Json, const char*> cases[] = {
      {"ID_FULL", "Troy is full"}, {"^{name}", "{name}"}, {"ID_OTHER", "Oh no"}, {"", "Oh no"}, {5, "Oh no"},
      {"ID_MUTE", "Oh no"},        {"^", "Oh no"}};
  for (const auto& [error, text] : cases) {
    response.error = error;
    EXPECT_EQ(response.localizedError(), text) << error.ToText();
  }
  // The table is shared by the whole process, and other tests expect the bare key
  // ID_ZENTRO_ERROR_UNKNOWN.
  Localizer::Clear();
}

}  // namespace
}  // namespace Hux::Zentro
