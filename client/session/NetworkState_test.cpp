/*
 * Checks what NetworkStateManager makes of connection problems. The first test sets a
 * disconnection with various error texts and reads back the message, button and developer text.
 * The second leaves requests unanswered while ticks pass and reads the state that results.
 */
#include <gmock/gmock.h>

#include "client/core/runtime/BugsnagNox.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/NoxTimeManager.h"

namespace {

using Category = NetworkStateManager::Category;
using IssueState = NetworkStateManager::IssueState;
using IssueProps = NetworkStateManager::IssueProps;

constexpr Category kBackend[] = {Category::Zentro};

using NetworkStateTest = LocalBackendTest;

TEST_F(NetworkStateTest, ADisconnectionSaysWhatThePlayerCanDo) {
  cog().ConfigureQueltZentroHubSubsystem();
  const std::string usualMessage = Hux::Localizer::GetString("ID_FATAL_ERROR_MESSAGE");
  const std::string clock = Hux::Localizer::GetString("ID_ZENTRO_ERROR_CLOCK");
  // Two ids are exchanged for a message of their own, and the clock id is kept as it is. A text
  // after "^" goes to the developers without the "^", while the player sees the usual message.
  const struct {
    const char *given, *shown, *button, *forDevelopers;
  } cases[] = {
      {"ID_ZENTRO_ERROR_MIN_VERSION", "ID_FATAL_UPDATE_REQUIRED_MESSAGE", "ID_FATAL_BUTTON_UPDATE", ""},
      {"ID_ZENTRO_ERROR_MAINTENANCE", "ID_FATAL_MAINTENANCE_MESSAGE", "ID_FATAL_BUTTON_RESTART", ""},
      {"ID_ZENTRO_ERROR_CLOCK", "ID_ZENTRO_ERROR_CLOCK", "ID_FATAL_BUTTON_RESTART", clock.c_str()},
      {"^Out", usualMessage.c_str(), "ID_FATAL_BUTTON_RESTART", "Out"},
      {"NullReference", usualMessage.c_str(), "ID_FATAL_BUTTON_RESTART",
       "Following text only displayed in debug:\nNullReference"},
      {"", usualMessage.c_str(), "ID_FATAL_BUTTON_RESTART", ""},
  };
  for (const auto& [given, shown, button, forDevelopers] : cases) {
    network().SetState(Category::Zentro, IssueState::Disconnected, IssueProps{.Description = given});
    const IssueProps* props = network().GetFirstIssueProps(kBackend, IssueState::Disconnected);
    ASSERT_TRUE(props);
    EXPECT_EQ(props->Description, shown);
    EXPECT_EQ(props->ButtonLabel, button);
    EXPECT_EQ(props->DeveloperText, forDevelopers);
  }
}

TEST_F(NetworkStateTest, SlowRequestsAreReportedButNeverHideADisconnection) {
  LogIn();
  // Requests left over from the login must end first, because their waiting time could count too.
  // The thresholds come from the balance data, so it must be ready.
  ASSERT_TRUE(Until([] { return hub().ApiEndPoint()->IsIdle() && BalanceDataFacade::Instance().IsReady(); }));
  const ClientConfig::Info& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  const auto pass = [](float seconds) {
    // One tick stands for one second, and a started second counts as a whole: 2.5 gives three
    // ticks, at 2.5, 1.5 and 0.5.
    for (; seconds > 0; --seconds) NoxTimeManager::Instance().OnHuxTick();
    return network().GetIssueState(Category::Zentro);
  };
  const auto isIdle = [] { return hub().ApiEndPoint()->IsIdle(); };
  hub().ApiEndPoint()->Post("/util/ping", {});
  EXPECT_EQ(pass(config.WeakNetworkThresholdSec - 1), IssueState::Good);
  EXPECT_EQ(pass(1), IssueState::Weak);
  // The calls of pass add up. With thresholds of 3 and 10 they make 2, 1 and 7 ticks, so each
  // change is expected exactly on the tick that reaches its threshold.
  EXPECT_EQ(pass(config.BadNetworkThresholdSec - config.WeakNetworkThresholdSec), IssueState::Bad);
  ASSERT_TRUE(Until(isIdle));
  EXPECT_EQ(network().GetIssueState(Category::Zentro), IssueState::Good);

  // This state is set by hand, so neither the slow request below nor its end may replace it with
  // Bad or Good.
  network().SetState(Category::Zentro, IssueState::Disconnected);
  hub().ApiEndPoint()->Post("/util/ping", {});
  EXPECT_EQ(pass(config.BadNetworkThresholdSec), IssueState::Disconnected);
  ASSERT_TRUE(Until(isIdle));
  EXPECT_EQ(network().GetIssueState(Category::Zentro), IssueState::Disconnected);
}

}  // namespace
