/*
 * Drives a hub with two recording sub-systems through logins, failures, pauses and lookups, and
 * checks its state and the order of notifications. The fixture's Connect reports the login states
 * to the hub itself, so no login manager takes part. The listener and the sub-systems write to the
 * same list, which shows who was notified first. TakeHeard empties it, so the next check covers
 * only what came later.
 */
#include "client/sdk/hub/Hub.h"

#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/HubTest.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Leaves out the built-in managers, so the hub starts with just those that the test lists.
struct BareHub : Hub {
  void InitializeComponents() override {
    for (const ManagerType make : Config().GameComponents) AddManager(make());
  }
};

// Records its notifications, and connects as the test has set.
struct Service : SubSystem, Updatable {
  enum class Behavior { AtOnce, Later, Error, Fatal, Throw };
  static inline std::vector<std::string>* heard;
  Behavior behavior = Behavior::AtOnce;
  int ticks = 0;

  void Record(const std::string& what) const { heard->push_back(Name() + " " + what); }
  void Initialize(const Config&) override {}
  // With Later, nothing more happens here: the hub keeps waiting until the test sets the state.
  void Connect() override {
    Record("connects");
    if (behavior == Behavior::AtOnce) SetState(SubSystemState::Connected);
    if (behavior == Behavior::Error) SetState(SubSystemState::Error);
    if (behavior == Behavior::Fatal) FatalError("^no");
    if (behavior == Behavior::Throw) throw std::runtime_error("bad data");
  }
  void Disconnect(bool isLogout) override { Record(isLogout ? "logs out" : "disconnects"); }
  void OnLoggedIn() override { Record("logged in"); }
  void OnEnteredBackground() override { Record("sleeps"); }
  void OnEnteredForeground() override { Record("wakes"); }
  void Update() override { ++ticks; }
};
struct First : Service {};
struct Second : Service {
  bool UpdateOffline() const override { return true; }
};

struct HubStateTest : HubTest {
  HubStateTest() {
    // Static, as the fixture is constructed for each test but the class is registered once.
    static const engine::Registration<BareHub, Hub> registration;
    // Each test has a new list, so the static pointer must be set again.
    Service::heard = &heard;
    config.HubType = engine::Class::Of<BareHub>();
    config.GameComponents = {CreateManager<First>, CreateManager<Second>};
  }
  // Keeps an existing hub, so it can be called again for another session. The frame at the end
  // lets the hub act on the sub-systems' states: it is still Connecting after Later, and Idle
  // after a failure.
  void Connect() {
    if (!hub) hub = &Hub::Create(config);
    hub->OnLoginStateChanged(LoginState::Authenticating);
    EXPECT_EQ(hub->State(), HubState::LoggingIn);
    hub->OnLoginStateChanged(LoginState::LoggedIn);
    world.RunFrame();
  }
  Hub* hub = nullptr;
};

TEST_F(HubStateTest, IsConnectedOnceAllSubSystemsAre) {
  hub = &Hub::Create(config);
  Service& first = *hub->GetManager<First>();
  Service& second = *hub->GetManager<Second>();
  second.behavior = Service::Behavior::Later;
  world.RunFrame();
  // Without a session, only the sub-system with UpdateOffline is updated.
  EXPECT_EQ(first.ticks, 0);
  EXPECT_EQ(second.ticks, 1);

  Connect();
  EXPECT_EQ(hub->State(), HubState::Connecting);
  EXPECT_EQ(first.ticks, 1);
  EXPECT_THAT(TakeHeard(), ElementsAre("First connects", "Second connects"));
  second.SetState(SubSystemState::Connected);
  world.RunFrame();
  EXPECT_EQ(hub->State(), HubState::Connected);
  EXPECT_THAT(TakeHeard(), ElementsAre("logged in", "First logged in", "Second logged in"));

  // The listener hears of the end before the sub-systems are told to log out.
  hub->Logout();
  EXPECT_EQ(hub->State(), HubState::Idle);
  EXPECT_EQ(first.State(), SubSystemState::Disconnected);
  EXPECT_THAT(TakeHeard(),
              ElementsAre("disconnected ID_ZENTRO_ERROR_ZENTRO_LOGGED_OUT", "First logs out", "Second logs out"));
  hub->FatalError("late");  // ignored without a session
  EXPECT_THAT(heard, IsEmpty());
}

TEST_F(HubStateTest, EndsLoginWhenSubSystemFails) {
  const std::pair<Service::Behavior, const char*> cases[] = {
      {Service::Behavior::Error, "failed ID_ZENTRO_ERROR_UNKNOWN"},
      {Service::Behavior::Throw, "failed ID_ZENTRO_ERROR_UNKNOWN"},
      {Service::Behavior::Fatal, "failed ^no"}};
  hub = &Hub::Create(config);
  for (const auto& [behavior, notice] : cases) {
    hub->GetManager<First>()->behavior = behavior;
    Connect();
    EXPECT_EQ(hub->State(), HubState::Idle);
    std::vector<std::string> expected = {"First connects", notice, "First disconnects", "Second disconnects"};
    // A fatal error ends the login at once, so Second never connects, yet it is told to
    // disconnect. After the other failures Second still connects, and its entry goes to index 1,
    // before the notice.
    if (behavior != Service::Behavior::Fatal) expected.insert(expected.begin() + 1, "Second connects");
    EXPECT_EQ(TakeHeard(), expected);
  }
}

TEST_F(HubStateTest, ChecksSessionAfterPause) {
  // A null notice means that the session goes on. An error marked as not fatal still ends it, but
  // is reported as a disconnection instead of x; the duplicate login keeps its own id.
  const std::pair<Reply, const char*> cases[] = {
      {{}, nullptr},
      {{.text = R"({"err":"x","result":{"fatal":false}})"}, "disconnected ID_ZENTRO_ERROR_ZENTRO_DISCONNECTED"},
      {{.text = R"({"err":"ID_ZENTRO_ERROR_DUPLICATE_LOGIN"})"}, "disconnected ID_ZENTRO_ERROR_DUPLICATE_LOGIN"}};
  for (const auto& [reply, notice] : cases) {
    Connect();
    TakeHeard();
    SetReplies({reply});
    world.Pause(true);
    world.Pause(false);
    EXPECT_THAT(TakeHeard(), ElementsAre("First sleeps", "Second sleeps", "First wakes", "Second wakes"));
    // The outcome of the ping is heard only after this wait, not when the game wakes.
    EXPECT_TRUE(Until(world, [&] { return !EndPoint().GetDiagnosticData().contains("current"); }));
    EXPECT_EQ(Requests().back().path, "/util/ping");
    std::vector<std::string> expected;
    if (notice) expected = {notice, "First disconnects", "Second disconnects"};
    EXPECT_EQ(TakeHeard(), expected);
  }
  const std::size_t count = Requests().size();
  world.Pause(true);  // without a session there is nothing to check
  world.Pause(false);
  // Five frames give an unwanted ping time to go out.
  WaitFrames(world, 5);
  EXPECT_EQ(Requests().size(), count);
}

TEST_F(HubStateTest, IgnoresImpossibleTimes) {
  Connect();
  const int now = Time::Now();
  // 1e300 is far beyond the largest 32-bit int, 2147483647. The margin of 100 below allows for
  // time that passes during the test.
  SetReplies({{.text = R"({"ts":1e300,"result":{}})"}});
  const int id = EndPoint().Service(EndPoint().Post("/util/ping"));
  ASSERT_TRUE(Until(world, [&] { return EndPoint().IsDone(id); }));
  EXPECT_LT(Time::Now(), now + 100);
}

TEST_F(HubStateTest, ExistsAtMostOnceAndOnlyIfValid) {
  config.ApiEndpoint = "ftp://a";
  EXPECT_THROW(Hub::Create(config), std::invalid_argument);
  EXPECT_EQ(Hub::Instance(), nullptr);
  config.ApiEndpoint = "http://a";
  hub = &Hub::Create(config);
  EXPECT_THROW(Hub::Create(config), std::logic_error);
  EXPECT_EQ(Hub::Instance(), hub);
}

TEST_F(HubStateTest, FindsManagersByClassAndName) {
  hub = &Hub::Create(config);
  const Manager* second = hub->Managers().at(1);
  // Both managers derive from Service, and the one added first is returned.
  EXPECT_EQ(hub->GetManager<Service>(), hub->Managers().front());
  EXPECT_EQ(hub->GetManager<Second>(), second);
  EXPECT_EQ(hub->GetManager("Second"), second);
  EXPECT_EQ(hub->GetManager("Hux.Zentro.Second"), second);
  struct Third : Service {};
  // GetManager caches this null for Third. Adding a manager must replace or drop that entry, or
  // the last check would get the cached null.
  EXPECT_EQ(hub->GetManager<Third>(), nullptr);
  const Third* third = hub->AddManager<Third>();
  EXPECT_EQ(hub->GetManager<Third>(), third);
}

}  // namespace
}  // namespace Hux::Zentro
