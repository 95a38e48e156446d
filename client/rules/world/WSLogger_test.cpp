/*
 * Checks the exact text of log lines and the thresholds that decide which are written. The tests
 * share the one WSLoggerManager of the process, so the fixture's destructor resets the settings
 * they change. Each test logs something and then takes the captured output to compare it.
 */
#include "client/rules/world/WSLogger.h"

#include <gmock/gmock.h>

#include "client/rules/data/OskelUtils.h"
#include "engine/core/DateTime.h"
#include "engine/core/OutputForTest.h"

namespace WorldShared {
namespace {

using testing::EndsWith;

struct WSLoggerTest : testing::Test {
  ~WSLoggerTest() override {
    engine::SetUtcNow({});
    manager.SetContinentId("");
    manager.ConfigSays("trace", /*forceAllLoggersToGlobalSev=*/false);
    // The hook set by a test captures a local variable, so it must not outlive that test.
    WSLoggerManager::ErrorCounterHook = nullptr;
  }

  WSLoggerManager& manager = WSLoggerManager::Instance();
  engine::OutputForTest output;
};

TEST_F(WSLoggerTest, WritesInTheServersFormat) {
  // 5007 ms after midnight must print as 00:00:05.007, with zeros filled in.
  engine::SetUtcNow(std::chrono::sys_days(std::chrono::year(2021) / 3 / 4) + std::chrono::milliseconds(5007));
  Log::Write("{not a format}");
  EXPECT_EQ(output.Take(), "2021-03-04T00:00:05.007Z:[..............Global]|I| {not a format}\n");
  manager.SetContinentId("c7");
  // The tag has 25 characters with its dot, more than the width of 20, and must appear whole.
  WSLogger::GetNamedLogger("A.NameThatIsLongerThanMost").Warn("{0} of {1}", 1, "all");
  EXPECT_EQ(output.Take(), "2021-03-04T00:00:05.007Z:[.NameThatIsLongerThanMost]|W| 1 of all [cid=c7]\n");
}

TEST_F(WSLoggerTest, ReportsVersionMismatch) {
  EXPECT_TRUE(OskelUtils::CheckOskel("Snapshot", 7, 7));
  EXPECT_EQ(output.Take(), "");
  EXPECT_FALSE(OskelUtils::CheckOskel("Snapshot", 0u, 0x7BABD039u));
  EXPECT_THAT(output.Take(), EndsWith("Error: Snapshot OSKEL mismatch. Expected: 0x7BABD039 Actual: 0x0\n"));
}

TEST_F(WSLoggerTest, DropsMessagesBelowThresholds) {
  WSLogger& quiet = WSLogger::GetNamedLogger("WorldServer.InitService");
  WSLogger& other = WSLogger::GetNamedLogger("Thresholds");
  EXPECT_FALSE(quiet.IsDebugEnabled());
  EXPECT_TRUE(other.IsDebugEnabled());

  int errors = 0;
  WSLoggerManager::ErrorCounterHook = [&] { ++errors; };
  // The word is matched in lower case but quoted as given. The announcement is at info level and
  // still gets through, although the new threshold is warn.
  manager.ConfigSays("WARN", /*forceAllLoggersToGlobalSev=*/false);
  EXPECT_THAT(output.Take(), EndsWith("|I| Config is setting global log filter to 'WARN'\n"));
  other.Info("unheard");
  EXPECT_EQ(output.Take(), "");
  other.Error("heard");
  EXPECT_THAT(output.Take(), EndsWith("|E| heard\n"));
  EXPECT_EQ(errors, 1);

  manager.ConfigSays("debug", /*forceAllLoggersToGlobalSev=*/true);
  // `quiet` already exists, so its threshold must be replaced. A logger first requested after the
  // call must start with the forced level, although its name is in `kQuietLoggers`.
  EXPECT_TRUE(quiet.IsDebugEnabled());
  EXPECT_TRUE(WSLogger::GetNamedLogger("Vivu.FrayService").IsDebugEnabled());
}

}  // namespace
}  // namespace WorldShared
