/*
 * Tests what a status listener hears for given sequences of login notices, and how hub setup and
 * player naming behave with a test backend. The first test needs no backend: it calls the cog's
 * notice methods directly and compares what StatusEar recorded. The others use the
 * LocalBackendTest fixture and go through a login.
 */
#include "client/session/NetZentroFusionCog.h"

#include <gmock/gmock.h>

#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/User.h"
#include "client/session/LocalBackendTest.h"

namespace WylApp {
namespace {

struct StatusEar : IZentroStatusEarlobe {
  void ZENTROSTAT_ConnectSuccess() override { heard.push_back("success"); }
  void ZENTROSTAT_ConnectFailure(const std::string& error) override { heard.push_back("failure " + error); }
  void ZENTROSTAT_ConnectTerminate() override { heard.push_back("end"); }
  std::vector<std::string> heard;
};

TEST(NetZentroFusionCog, NotifiesOnlyOfStatusChanges) {
  const auto login = [](NetZentroFusionCog& cog) { cog.Notice_LoginSuccessful(); };
  const auto failure = [](NetZentroFusionCog& cog) { cog.Notice_LoginFailure("why"); };
  const auto disconnect = [](NetZentroFusionCog& cog) { cog.Notice_LoginDisconnect(); };
  const struct {
    std::vector<void (*)(NetZentroFusionCog&)> notices;
    std::vector<std::string> heard;
    bool isConnected;
  } cases[] = {
      {{login, login}, {"success"}, true},
      {{failure}, {"failure why"}, false},
      {{login, failure}, {"success", "end"}, false},
      {{disconnect}, {}, false},
      {{login, disconnect, disconnect, login}, {"success", "end", "success"}, true},
  };
  // Each row gets a fresh cog, which starts as not connected. For a login followed by a failure,
  // the error text is not heard: a failure while connected counts as the end of the session.
  for (const auto& [notices, heard, isConnected] : cases) {
    NetZentroFusionCog cog;
    StatusEar ear;
    cog.AttachEarlobe(ear);
    for (const auto notice : notices) notice(cog);
    EXPECT_EQ(ear.heard, heard);
    EXPECT_EQ(cog.IsConnected(), isConnected);
  }
}

using NetZentroFusionCogTest = LocalBackendTest;

TEST_F(NetZentroFusionCogTest, HubCanBeCreatedAfterAFailure) {
  cog().SetServerEndpoint("");
  EXPECT_ANY_THROW(cog().ConfigureQueltZentroHubSubsystem());
  // A failed setup must not count as done, or the login below would have no hub.
  cog().SetServerEndpoint(backend.Url());
  LogIn();
}

TEST_F(NetZentroFusionCogTest, NamelessPlayerGetsTheDesiredOrAGeneratedName) {
  const auto name = [] { return hub().LoginManager->LocalUser()->Name; };
  const auto logInNameless = [&] {
    // Needs the user of an earlier login. The naming may finish after the login, hence the wait.
    backend.SetState(hub().LoginManager->LocalUser()->Id.Value(), "user.name", "");
    LogIn();
    return Until([&] { return !name().empty(); });
  };
  LogIn();
  cog().SetDesiredUserName("Osric");
  ASSERT_TRUE(logInNameless());
  EXPECT_EQ(name(), "Osric");
  ASSERT_TRUE(logInNameless());
  // The desired name serves for one naming, so the second one has to generate a name.
  EXPECT_NE(name(), "Osric");
  EXPECT_EQ(name().find('{'), std::string::npos) << name();
}

}  // namespace
}  // namespace WylApp
