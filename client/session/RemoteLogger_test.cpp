/*
 * Runs the error logger and the metrics queue against a local test backend and judges them by the
 * requests it received. A typical test logs in, causes some errors and then runs until enough
 * entries have arrived. The order matters where an error has to be older than the login, and where
 * a metric is queued before metrics are switched on.
 */
#include "client/session/RemoteLogger.h"

#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/MetricalsCog.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Text.h"
#include "engine/platform/Platform.h"

namespace {

using engine::Json;
using testing::HasSubstr;
using testing::StartsWith;

struct RemoteLoggerTest : LocalBackendTest {
  // Splits the logged messages by prefix. Socket events reach the same route, so without this
  // split they would upset the counts and the exact lists that the tests compare.
  std::vector<std::string> Sent(bool ofSockets = false) const {
    std::vector<std::string> messages;
    for (const Json& batch : CallsOf("/log/batch")) {
      for (const Json& entry : batch["logs"].Items()) {
        const std::string_view text = entry["message"].Text();
        const bool isOfSocket = text.starts_with("WebSocket: ") || text.starts_with("ProdderManager: ");
        if (isOfSocket == ofSockets) messages.emplace_back(text);
      }
    }
    return messages;
  }
  // Stops as soon as `count` messages are there, so it can't show that no further one follows.
  bool WaitUntilSent(std::size_t count) {
    return Until([&] { return Sent().size() >= count; });
  }

  const engine::LogForTest log;
};

TEST_F(RemoteLoggerTest, UnsentErrorsOfThePreviousRunGoOutAfterTheLogin) {
  // Comes before the login, so the message has to wait in the preferences until a connection
  // exists.
  RemoteLogger::LogConnectivityError("no route");
  LogIn();
  ASSERT_TRUE(WaitUntilSent(1));
  EXPECT_EQ(Sent().front(), "LastConnectivityError: no route");
  // The entry must be gone once it was sent, or the next login would send it again.
  EXPECT_FALSE(engine::preferences::Has("RemoteLoggerConnectivityError"));
  Json args;
  for (const Json& batch : CallsOf("/log/batch")) {
    for (const Json& entry : batch["logs"].Items()) {
      if (entry["message"].Text() == Sent().front()) args = entry["args"];
    }
  }
  EXPECT_EQ(args["type"].Text(), "error");
  EXPECT_EQ(args["platform"].Text(), "android");
  EXPECT_EQ(args["device"].Text().find(' '), std::string_view::npos);
}

TEST_F(RemoteLoggerTest, RepeatsAreSentOnceAndARefusalKeepsTheSession) {
  LogIn();
  // Answers the log route with an error, to show that a refused batch neither stops later messages
  // nor ends the session.
  backend.AddFault({.route = "/log/batch", .reply = Hux::JSON::Parse(R"({"err":"^No."})")});
  engine::log::Error("broken");
  ASSERT_TRUE(WaitUntilSent(1));
  RemoteLogger::LogFormat("{0} of {1}", 1, 2);
  // The second round repeats the message. Its wait ends at once, because three messages have
  // already arrived by then.
  for (int i = 0; i < 2; ++i) {
    RemoteLogger::Log("last");
    ASSERT_TRUE(WaitUntilSent(3));
  }
  // Gives a wrongly repeated "last" time to arrive before the exact comparison.
  game.RunFrames(10);
  // Errors from the engine's log arrive with a prefix and a stack, while messages given to
  // RemoteLogger directly arrive unchanged.
  EXPECT_THAT(Sent(), testing::ElementsAre(StartsWith("CLIENT ERROR: broken     STACK"), "1 of 2", "last"));
  EXPECT_TRUE(hub().IsConnected());
}

TEST_F(RemoteLoggerTest, SocketEventsAreSentWithoutTokens) {
  LogIn();
  // Joins the socket messages into one text, so that a single search for a token covers them all.
  const auto all = [&] { return Hux::JSON::Stringify(engine::WriteRecord(Sent(true))); };
  EXPECT_TRUE(Until([&] { return engine::ContainsText(all(), "ProdderManager: Prodder websocket connected"); }));
  EXPECT_THAT(all(), testing::AllOf(HasSubstr("WebSocket: Websocket opened"), testing::Not(HasSubstr("stoken")),
                                    testing::Not(HasSubstr("token="))));
}

TEST_F(RemoteLoggerTest, ExceptionEndsTheGameAndIsSavedForTheNextRun) {
  LogIn();
  engine::Guarded("a step", [] { throw std::runtime_error("lost"); });
  // The process itself goes on in the test, so the end of the game shows only in the quitting
  // state and the exit code.
  EXPECT_TRUE(engine::platform::IsQuitting());
  EXPECT_NE(engine::platform::ExitCode(), 0);
  engine::preferences::Reload();
  EXPECT_THAT(engine::preferences::Text("RemoteLoggerError"), HasSubstr("lost"));
}

using MeasurementsTest = LocalBackendTest;

TEST_F(MeasurementsTest, MeasurementsAreSentTogetherAfterTheLogin) {
  using namespace WylApp;
  MetricalsCog& metricals = *MetricalsCog::GetInstance();
  // Queued before the flag is set, so the expected query has no entry for it.
  metricals.QueueMetrical({METCAT_Common, METTYPE_GenIncr, "Dropped", 1});
  MetricalsCog::ENABLE_METRICALS = true;
  metricals.QueueMetrical({METCAT_StartSeq, METTYPE_GenTime, "Fragments.Duration.ZentroLogin", 812});
  metricals.QueueMetrical({METCAT_Combat, METTYPE_GenDial, "Load", 0.5f});
  LogIn();
  EXPECT_TRUE(Until([&] { return !CallsOf("/metricals_routes/mets_sseq").empty(); }));
  // The flag is static and would otherwise stay on for later tests.
  MetricalsCog::ENABLE_METRICALS = false;
  // Whole numbers travel in `valInt` and fractions in `valDec`, with 0 in the other field: 812 and
  // 0, then 0 and 0.5.
  EXPECT_EQ(CallsOf("/metricals_routes/mets_sseq").front()["query"].Text(),
            R"({"verMetricals":2,"listMetricEvents":[)"
            R"({"cat":1,"type":3,"key":"Fragments.Duration.ZentroLogin","valInt":812,"valDec":0},)"
            R"({"cat":2,"type":4,"key":"Load","valInt":0,"valDec":0.5}]})");
}

}  // namespace
