/*
 * Exercises the telemetry, attribution, performance, localization and benchmark managers through a
 * real hub, with backend replies fixed by the test. A test fills config, creates the hub, sets
 * loginData and any special replies, and then logs in, because a manager takes its settings from
 * the login data. What a manager did is then read from the recorded requests or from handlers.
 * Reading requests through Bodies or NextBody uses them up, so a later check sees just the newer
 * ones.
 */
#include "client/core/data/Dot.h"
#include "client/core/runtime/Telemetry.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/services/AttributionServices.h"
#include "client/sdk/services/BenchmarkManager.h"
#include "client/sdk/services/LocalizationManager.h"
#include "client/sdk/services/PerformanceManager.h"
#include "client/sdk/services/TelemetryManager.h"
#include "engine/platform/Directories.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

struct ServicesTest : FixedRepliesTest {
  // Replaces the list of components with this single manager. Handlers in config must be set
  // before the call, since the hub is created here. A test that needs two managers builds the hub
  // itself.
  template <class T>
  T& Start() {
    config.GameComponents = {CreateManager<T>};
    return *Hub::Create(config).template GetManager<T>();
  }
  // Returns the bodies of the requests to a route.
  std::vector<Json> Bodies(const std::string& path) {
    std::vector<Json> bodies;
    // TakeCalls hands over the recorded calls of all routes, so calls to other routes are lost
    // here too.
    for (const Call& call : TakeCalls()) {
      if (call.path == path) bodies.push_back(call.body);
    }
    return bodies;
  }
  // Runs the world until a request to the route has been made and returns the first body. Further
  // bodies found in the same round are dropped. If none arrives, the test fails but goes on with a
  // null Json.
  Json NextBody(const std::string& path) {
    std::vector<Json> bodies;
    EXPECT_TRUE(Until(world, [&] {
      bodies = Bodies(path);
      return !bodies.empty();
    })) << path;
    return bodies.empty() ? Json() : bodies.front();
  }
};

// The event buffer, filter and interval are static in TelemetryManager and outlive a hub. The
// constructor empties the buffer, but a filter or interval set by an earlier test stays.
struct TelemetryTest : ServicesTest {
  TelemetryTest() {
    Start<TelemetryManager>().Disconnect(false);  // discards events of other tests
  }
  static std::vector<std::string> NamesIn(const Json& body) {
    std::vector<std::string> names;
    // An event is a list of time, name, value, level and data, so "1" is the path of its name.
    for (const Json& event : body["events"].Items()) names.push_back(Dot::String("1", event));
    return names;
  }
};

TEST_F(TelemetryTest, SendsLatestEventsAfterLogin) {
  for (int i = 0; i < 300; ++i) Telemetry::Event("Early " + std::to_string(i), 1);
  // Must follow the creation of the hub, as Initialize sets the level to 1.
  Telemetry::SetUserLevel(4);
  Telemetry::Event("Odr/Set-Yield!", 2, Json::Table({{"a", 1}}));
  Login();
  const Json events = NextBody("/telemetry")["events"];
  // 301 events were recorded and the buffer keeps the latest 255, so the first 46, numbered 0 to
  // 45, are gone. Cleaning turns "Early 46" into "early46".
  ASSERT_EQ(events.Size(), 255u);
  EXPECT_THAT(Dot::String("0.1", events), "early46");
  Json last = events.Items().back();
  last.Remove(0);  // the event's time
  EXPECT_EQ(last.ToText(), R"(["odr/set-yield",2,4,{"a":1}])");
}

TEST_F(TelemetryTest, FollowsTheBackendsSettings) {
  loginData = JSON::Parse(R"({"tele": {"interval": 5, "filter": ["odr/"]}})");
  Login();
  Telemetry::Event("odr/x", 1);
  Telemetry::Event("door", 1);
  // With nothing buffered at login the timer starts at the full interval of 5, and a new event
  // does not shorten a running timer.
  world.RunFrames(45);
  EXPECT_TRUE(Bodies("/telemetry").empty());
  EXPECT_THAT(NamesIn(NextBody("/telemetry")), ElementsAre("door"));

  // The filter remains until the backend sends another.
  Hub::Instance()->Logout();
  // An empty list is still a list, so it replaces the old prefixes.
  loginData = JSON::Parse(R"({"tele": {"filter": []}})");
  Login();
  Telemetry::Event("odr/x", 1);
  EXPECT_THAT(NamesIn(NextBody("/telemetry")), ElementsAre("odr/x"));
}

TEST_F(TelemetryTest, LogoutSendsEventsButALostConnectionDropsThem) {
  loginData = JSON::Parse(R"({"tele": {"interval": 5}})");
  Login();
  Telemetry::Event("last", 1);
  // Sends the buffered event as the session ends. It is found after the next login because
  // recorded calls stay until they are taken.
  Hub::Instance()->Logout();
  Login();
  EXPECT_THAT(NamesIn(NextBody("/telemetry")), ElementsAre("last"));
  Telemetry::Event("lost", 1);
  // The argument says that this is no logout, so the buffer is emptied without a request.
  Hub::Instance()->Disconnect(false);
  Login();
  world.RunFrames(60);
  EXPECT_TRUE(Bodies("/telemetry").empty());
}

TEST_F(TelemetryTest, ErrorsDoNotEndTheSession) {
  ReplyText("/telemetry", R"({"err": "^No."})");
  Login();
  Telemetry::Event("door", 1);
  NextBody("/telemetry");
  // Gives the error reply time to be handled before the connection is checked.
  world.RunFrames(20);
  EXPECT_TRUE(Hub::Instance()->IsConnected());
}

TEST_F(ServicesTest, AttributionNeedsConsent) {
  struct Attribution : AppsFlyerService {
    explicit Attribution(std::vector<std::string>& told) : told(told) {}
    void SendEvent(const std::string& name, const Json& values) override { told.push_back(name + values.ToText()); }
    // Refers to the test's vector, because the service itself is handed over to Install.
    std::vector<std::string>& told;
  };
  std::vector<std::string> told;
  AppsFlyerService::Install(std::make_unique<Attribution>(told));
  config.GameComponents = {CreateManager<TosManager>, CreateManager<TelemetryManager>};
  Hub& hub = Hub::Create(config);
  // The facade does nothing while hub.TelemetryManager is null, and without hub.TosManager the
  // player counts as not opted out. So both pointers have to be set for this test to mean
  // anything.
  hub.TosManager = hub.GetManager<TosManager>();
  hub.TelemetryManager = hub.GetManager<TelemetryManager>();
  // In the first round level 3 is dropped because tracking is not ready yet, and level 4 is sent.
  // In the second round the opt-out stops both.
  for (const bool hasOptedOut : {false, true}) {
    loginData.Set("tos", Json::Table({{"optout_3p", hasOptedOut}}));
    Login();
    Telemetry::TrackLevelUp(3);
    hub.LoginManager->TrackingInitComplete = true;
    Telemetry::TrackLevelUp(4);
    hub.Logout();
  }
  // "level" is the user level that Initialize set to 1. Tracking a level-up does not change it.
  EXPECT_THAT(told, ElementsAre(R"(af_level_achieved{"af_level":"4","level":"1"})"));
  // Replaces the recorder, which would otherwise keep a reference to `told` after the test has
  // ended.
  AppsFlyerService::Install(std::make_unique<AppsFlyerService>());
}

TEST_F(ServicesTest, QualitySettingsComeWithTheLoginOrOnRequest) {
  std::vector<std::string> loaded;
  config.PerformanceConfig.DataLoadedHandler = [&](const Json& data) { loaded.push_back(data.ToText()); };
  config.PerformanceConfig.GetPlatformHandler = [] { return 1; };
  Start<PerformanceManager>();
  loginData = JSON::Parse(R"({"performance": {"a": 1}})");
  Login();
  EXPECT_TRUE(Calls("/performance/profile").empty());
  Hub::Instance()->Logout();

  // Login data without "performance" makes the manager request the profile instead.
  loginData = Json::Table();
  Reply("/performance/profile", Json::Table({{"b", 2}}));
  Login();
  EXPECT_EQ(Calls("/performance/profile").at(0)["platform"].Text(), "1");
  Hub::Instance()->Logout();
  ReplyWithError("/performance/profile", "^No.");
  Login();
  // The third login got an error, so it must not have called the handler.
  EXPECT_THAT(loaded, ElementsAre(R"({"a":1})", R"({"b":2})"));
}

TEST_F(ServicesTest, BackendCanReplaceTexts) {
  auto& texts = Start<LocalizationManager>();
  // ID_MOON has an empty text and must count as missing. The last entry of "loc" has no key at
  // all.
  loginData = JSON::Parse(R"({
      "loc": [{"k": "ID_SUN", "v": {"en": "Sun", "de": "Sonne"}}, {"k": "ID_MOON", "v": {"en": ""}}, {"k": "", "v": "x"}],
      "shop": {"__loc": {"shop": {"_hash": "h1", "#!#shop.bow": "Bow"}}, "deeper": {"__loc": {"lost": {}}}}})");
  Login();
  EXPECT_EQ(Localizer::GetString("ID_SUN"), "Sun");
  EXPECT_FALSE(Localizer::HasString("ID_MOON"));
  EXPECT_EQ(texts.GetLocHash("shop"), "h1");

  const Json offer =
      JSON::Parse(R"({"name": "plain", "name_loc": "#!#shop.bow", "text": "#!#shop.arrow", "old": "#!#lost.x"})");
  // The text for the key in "name_loc" wins over the plain "name".
  EXPECT_EQ(Dot::Loc("name", offer), "Bow");
  // The key has no text yet, so the given default is returned.
  EXPECT_EQ(Dot::Loc("text", offer, "none"), "none");
  EXPECT_EQ(Dot::Loc("old", offer, "none"), "none");
  texts.Async("Loc-Cache-Update", JSON::Parse(R"({"shop": {"#!#shop.arrow": "Arrow"}})"));
  EXPECT_EQ(Dot::Loc("text", offer), "Arrow");
  EXPECT_EQ(Dot::Loc("name", offer, "none"), "none") << "a push must replace all texts of its system";
}

TEST_F(ServicesTest, MeasuresTheDeviceOnce) {
  // Removes what an earlier run may have stored, so that the device is measured again.
  engine::preferences::Delete("benchmark");
  Start<BenchmarkManager>();
  loginData = JSON::Parse(R"({"benchmark": {"hooks": ["login"], "processes": true}})");
  Login();
  const Json results = NextBody("/benchmark/performance")["benchmark"];
  for (const char* name : {"write", "read", "integermath", "fpmath", "memcopy"}) {
    // The default of -1 makes a missing measurement fail.
    EXPECT_GE(results[name].Integer(-1), 0) << name;
  }
  EXPECT_FALSE(std::filesystem::exists(engine::directories::Persistent() + "/0.file"));
  Hub::Instance()->Logout();
  Login();
  world.RunFrames(5);
  EXPECT_TRUE(Bodies("/benchmark/performance").empty());
}

TEST_F(ServicesTest, RefusedLoadTimesDoNotEndTheSession) {
  auto& benchmarks = Start<BenchmarkManager>();
  ReplyText("/benchmark/loadtime", R"({"err": "^No."})");
  Login();
  benchmarks.ReportLoadtimeDetails("{}");
  EXPECT_EQ(NextBody("/benchmark/loadtime")["data"].Text(), "{}");
  // Waits until the refusal has been handled. Checked earlier, the connection would look fine
  // whatever the reply did.
  EXPECT_TRUE(Until(world, [] { return Hub::Instance()->ApiEndPoint()->IsIdle(); }));
  EXPECT_TRUE(Hub::Instance()->IsConnected());
}

}  // namespace
}  // namespace Hux::Zentro
