#include "client/devtools/automation/AuthService.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <mutex>
#include <thread>

#include "client/core/data/SecurePrefs.h"
#include "client/devtools/automation/AutomationConfigProvider.h"
#include "client/devtools/automation/GorvaneSettings.h"
#include "client/devtools/automation/ServiceFactory.h"
#include "client/devtools/automation/ServiceRecords.h"
#include "client/startup/ContentForTest.h"
#include "engine/core/Await.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/platform/Platform.h"
#include "engine/scene/World.h"
#include "standins/backend/HttpServer.h"

namespace Vardel::Gorvane {
namespace {

// Runs an automation service that sends the reply set by the test, and records its requests.
struct AutomationServiceTest : testing::Test {
  AutomationServiceTest() {
    Hux::MountShippedContent();
    EXPECT_TRUE(Until(world, Hux::Assets::IsInitialized));
    setenv("halvaneUrl", server.Url().c_str(), 1);
    Hux::SecurePrefs::DeleteKey({"Gorvane.AuthKey", "Gorvane.PreregId"});
  }
  ~AutomationServiceTest() override {
    GorvaneSettings::Instance().FacebookClientId.clear();
    unsetenv("halvaneUrl");
  }

  void Await(const engine::RoutineHandle& routine) {
    EXPECT_TRUE(Until(world, [&] { return !routine.IsRunning(); }));
  }

  std::mutex mutex;  // guards `requests`, `reply` and `status`
  std::vector<std::string> requests;
  std::string reply = R"({"httpStatusCode":200})";
  int status = 200;
  standins::HttpServer server{[this](const standins::HttpRequest& request, standins::HttpResponse& response) {
    const std::lock_guard lock(mutex);
    const std::string* token = engine::FindByKey(request.headers, "x-gorvane-auth");
    requests.push_back(request.method + request.path + " " + std::string(engine::AsText(request.body)) +
                       (token ? " by " + *token : ""));
    response.Send(status, reply);
  }};
  engine::World world;
  const engine::time::FixedStep step{0.05f};
};

TEST_F(AutomationServiceTest, ResponsesAreReadAsRecordsOrHttpStatus) {
  const auto api = ServiceFactory::Resolve<GorvaneApi>();
  EXPECT_EQ(api, ServiceFactory::Resolve<GorvaneApi>());
  ServiceFactory::Resolve<AuthService>()->SetAuthToken("me");
  GorvaneResponse received;
  const GorvaneApi::Handler<GorvaneResponse> onResponse = [&](const GorvaneResponse& response) { received = response; };
  const struct {
    std::string reply;
    int status, code;
  } cases[] = {
      {R"({"httpStatusCode":201,"error":"b"})", 200, 201}, {"{}", 500, 0}, {"broken", 404, 404}, {"", 200, 200}};
  for (const auto& c : cases) {
    {
      const std::lock_guard lock(mutex);  // the server may still be sending the previous response
      reply = c.reply;
      status = c.status;
    }
    Await(api->Get("a", onResponse));
    EXPECT_EQ(received.httpStatusCode, c.code) << c.reply;
  }
  requests.clear();
  Await(api->Post("a", std::string("text"), onResponse));
  Await(api->Put("a", GorvaneTestSettingDto{.key = "b", .value = "c"}, onResponse));
  Await(api->Delete("a", onResponse));
  EXPECT_EQ(requests, (std::vector<std::string>{"POST/a text by me", R"(PUT/a {"key":"b","value":"c"} by me)",
                                                "DELETE/a  by me"}));

  setenv("halvaneUrl", "http://tests.example.com", 1);
  Await(api->Get("a", onResponse));
  EXPECT_EQ(received.httpStatusCode, 502) << "a token must not be sent over plain HTTP";
}

TEST_F(AutomationServiceTest, SignInSurvivesARestart) {
  auto service = ServiceFactory::Resolve<AuthService>();
  int answers = 0;
  const AuthService::OnComplete onComplete = [&] { ++answers; };
  service->LoginFacebook(onComplete);
  EXPECT_EQ(answers, 1) << "a login without a client id must end immediately";
  EXPECT_TRUE(requests.empty());

  GorvaneSettings::Instance().FacebookClientId = "1&2";
  const std::size_t pages = engine::platform::OpenedUrls().size();
  service->LoginFacebook(onComplete);
  ASSERT_TRUE(Until(world, [&] { return answers == 3; })) << "polling must go on until the player has signed in";
  ASSERT_EQ(engine::platform::OpenedUrls().size(), pages + 1);
  EXPECT_NE(engine::platform::OpenedUrls().back().find("&client_id=1%262"), std::string::npos);
  EXPECT_TRUE(AuthService::IsPriorSessionLoginPending());
  {
    const std::lock_guard lock(mutex);
    reply = R"({"httpStatusCode":200,"authToken":"me"})";
  }
  EXPECT_TRUE(Until(world, [&] { return service->IsLoggedIn(); }));

  engine::DestroyNow(&service->Owner());
  service = ServiceFactory::Resolve<AuthService>();
  EXPECT_EQ(service->AuthToken(), "me");
  service->Logout();
  EXPECT_EQ(AuthService::PersistedAuthToken(), "");
}

TEST_F(AutomationServiceTest, HarnessProvidesTheConfigurationUrl) {
  setenv("automationConfigUrl", (server.Url() + "/a\\ b").c_str(), 1);
  EXPECT_EQ(AutomationConfigProvider::AutomationConfigUrl(), server.Url() + "/a b");
  setenv("automationConfigUrl", server.Url().c_str(), 1);
  std::string config;
  engine::Routine download =
      AutomationConfigProvider::GetAutomationConfig([&](const std::string& text) { config = text; });
  Await(ServiceFactory::Resolve<GorvaneApi>()->StartRoutine(std::move(download)));
  EXPECT_EQ(config, reply);
  unsetenv("automationConfigUrl");
}

}  // namespace
}  // namespace Vardel::Gorvane
