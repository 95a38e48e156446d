/*
 * Checks the exact texts that loggers write, the reports they pass on, and how their thresholds
 * follow the registry. A LogForTest captures the output, and Take returns what has been written
 * since the last call. The registry is global, so the fixture empties it after each test; the next
 * use then starts again with the forced error threshold.
 */
#include "client/kernel/WylLogger.h"

#include <gtest/gtest.h>

#include "client/core/runtime/BugsnagNox.h"
#include "client/kernel/WylLumberjack.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Thread.h"

namespace WylCommon {
namespace {

struct LoggerTest : testing::Test {
  engine::LogForTest written;

  // An empty thread name makes the prefix "(unknown)", whatever the test runner called its thread.
  LoggerTest() { engine::NameThread(""); }
  ~LoggerTest() override { WylLumberjack::ByeLumberjack(); }
};

TEST_F(LoggerTest, WritesOnlyErrorsWithThreadAndClass) {
  WylLogger& log = WylLogger::GetLogger("WylCommon.Backman");
  log.Warn("{0}", 1);
  log.Error("{braces}");
  // Joining at once puts this message before the next ones. 255 in the format X2 gives FF.
  engine::StartThread("Labor_00", [&] { log.Error("{0} of {1:X2}", "one", 255); }).join();
  // There is no argument number 3, so formatting fails and the message is written with its
  // placeholder unfilled.
  log.Error("{3}", 1);
  log.Error("{} of {}", 3, 4);
  EXPECT_EQ(written.Take(), (std::vector<std::string>{"(unknown)[.................Backman]|E|: {braces}",
                                                      "(Labor_00)[.................Backman]|E|: one of FF",
                                                      "(unknown)[.................Backman]|E|: {3}",
                                                      "(unknown)[.................Backman]|E|: 3 of 4"}));
}

TEST_F(LoggerTest, ReportsExceptionsToTheCrashReporterToo) {
  struct Service : BugsnagClient {
    // The service is handed over to BugsnagNox, so it collects its reports in a vector that the
    // test keeps.
    std::vector<BugsnagReport>& reports;
    explicit Service(std::vector<BugsnagReport>& reports) : reports(reports) {}
    void Start(const BugsnagConfiguration&) override {}
    void LeaveBreadcrumb(const std::string&, const std::map<std::string, std::string>&) override {}
    void Notify(const BugsnagReport& report) override { reports.push_back(report); }
    void SetUser(const std::string&, const std::string&, const std::string&) override {}
    void SetReleaseStage(const std::string&) override {}
    void SetInForeground(bool) override {}
  };
  std::vector<BugsnagReport> reports;
  BugsnagNox::SetService(std::make_unique<Service>(reports), "key");
  const auto report = [] {
    try {
      throw std::out_of_range("no such cog");
    } catch (...) {
      WylLogger::GetLogger("Cogs").ReportException(std::current_exception(), /*suppressed=*/true, "Preparing Cog");
    }
  };
  report();
  // Setting a service is not enough: until Start is called, exceptions are logged but not
  // reported.
  EXPECT_TRUE(reports.empty());
  BugsnagNox::Start();
  report();
  // Takes the service away before the vector it refers to goes out of scope.
  BugsnagNox::SetService(nullptr, "");
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_EQ(reports[0].errorClass, "std.out_of_range");
  EXPECT_TRUE(reports[0].stack.starts_with("  at ")) << reports[0].stack;
  // Entry 1 belongs to the second call, since the first one was logged too, at entry 0.
  EXPECT_EQ(written.Take().at(1),
            "(unknown)[....................Cogs]|E|: (Suppressed: True) Preparing Cog\n"
            "std.out_of_range: no such cog\n" +
                reports[0].stack);
}

TEST_F(LoggerTest, LoggersUseGlobalThresholdUntilSettingsAllowTheirOwn) {
  WylLogger& log = WylLogger::GetLogger("A.B");
  log.SetSeverityThreshold(WYLLOG_Verbose);
  // While the global threshold is forced, the requested 0 is replaced by the global 4.
  EXPECT_EQ(log.GetSeverityThreshold(), WYLLOG_Error);
  EXPECT_EQ(&WylLogger::GetLogger(""), &WylLogger::GetLogger("global"));
  // The global logger is kept apart from the named ones, and the forced threshold does not replace
  // its own.
  EXPECT_EQ(WylLogger::GetLogger("global").GetSeverityThreshold(), WYLLOG_Verbose);

  WylLumberjack& registry = WylLumberjack::GetLumberjack();
  // The label is trimmed and lowercased, so " Info " counts as 2. Without logLevelForce the
  // loggers may differ: A.B gets 3, while C's unknown label is logged and leaves its threshold
  // alone.
  registry.ApplySettings(
      R"({"lumberjackSettings": {"logLevel": " Info ", "loggerThresholds": [{"A.B": "warn"}, {"C": "loud"}]}})");
  EXPECT_EQ(log.GetSeverityThreshold(), WYLLOG_Warn);
  EXPECT_EQ(written.Take(), std::vector<std::string>{"Unrecognized severity threshold: loud"});
  EXPECT_FALSE(WylLumberjack::WetBlanketAllowsLogging(WYLLOG_Debug));
  EXPECT_THROW(registry.ApplySettings("[]"), std::runtime_error);
  EXPECT_THROW(registry.ApplySettings(R"({"lumberjackSettings": {}})"), std::runtime_error);

  WylLumberjack::ByeLumberjack();
  EXPECT_TRUE(WylLumberjack::WetBlanketAllowsLogging(WYLLOG_Debug));
  // The old logger is never freed, so the new one for the same name must have another address.
  EXPECT_NE(&WylLogger::GetLogger("A.B"), &log);
}

}  // namespace
}  // namespace WylCommon
