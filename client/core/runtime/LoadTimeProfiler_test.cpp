/*
 * Runs whole loads through the static interface and checks the report that reaches a fake hub and
 * the messages that are logged. The current load is global and outlives a test, so each test here
 * leaves none behind.
 */
#include "client/core/runtime/LoadTimeProfiler.h"

#include <gmock/gmock.h>

#include <thread>

#include "client/core/runtime/HubLink.h"
#include "engine/core/Json.h"
#include "engine/core/LogForTest.h"

namespace {

struct LoadTimeProfilerTest : testing::Test {
  struct Hub : Hux::HubLink {
    std::vector<std::string> reports;
    bool IsConnected() const override { return true; }
    void ReportLoadtimeDetails(const std::string& payload) override { reports.push_back(payload); }
  };
  Hub hub;
  engine::LogForTest log;

  // The destructor of HubLink uninstalls the hub, so the fixture needs no teardown.
  LoadTimeProfilerTest() { Hux::HubLink::Install(&hub); }
};

TEST_F(LoadTimeProfilerTest, ReportsALoadWithItsSegments) {
  // No load is active yet, so this must neither appear in the report nor be logged.
  LoadTimeProfiler::SegBegin("too early");
  LoadTimeProfiler::LoadBegin("ColdBoot");
  LoadTimeProfiler::SegBegin("rules");
  std::thread([] {
    // Puts the start of "net.x" in a later millisecond than that of "rules". With equal times the
    // sort would keep the order of ending, in which "net.x" comes first.
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    LoadTimeProfiler::SegBegin("net", "x");
    std::this_thread::sleep_for(std::chrono::milliseconds(3));
    LoadTimeProfiler::SegEnd("net", "x");
  }).join();
  LoadTimeProfiler::SegEnd("rules");
  // Never ended, so it is reported among the active segments and not in the list of finished ones.
  LoadTimeProfiler::SegBegin("open");
  EXPECT_TRUE(LoadTimeProfiler::IsTrackingLoad("ColdBoot"));
  LoadTimeProfiler::LoadEnd("ColdBoot");
  EXPECT_FALSE(LoadTimeProfiler::IsTrackingLoad("ColdBoot"));

  ASSERT_EQ(hub.reports.size(), 1u);
  const engine::Json report = engine::ReadJson(hub.reports[0]).value;
  std::string names;
  for (const auto& member : report.Members()) names += std::string(member.name) + " ";
  EXPECT_EQ(names, "loadId startTS endTS durationMS segments activeSegmentStartTimes ");
  const auto segments = report["segments"].Items();
  ASSERT_EQ(segments.size(), 2u);
  EXPECT_EQ(segments[0]["segId"].Text(), "rules");  // it began first
  EXPECT_EQ(segments[1]["segId"].Text(), "net.x");
  // Cutting both times to whole milliseconds cannot make the difference smaller than 3: 2.9 and
  // 5.9 become 2 and 5.
  EXPECT_GE(segments[1]["endTS"].Integer() - segments[1]["startTS"].Integer(), 3);
  EXPECT_EQ(report["durationMS"].Integer(), report["endTS"].Integer() - report["startTS"].Integer());
  EXPECT_TRUE(report["activeSegmentStartTimes"].Has("open"));
  EXPECT_THAT(log.Take(), testing::IsEmpty());
}

TEST_F(LoadTimeProfilerTest, LogsMisuse) {
  LoadTimeProfiler::LoadEnd("A");
  LoadTimeProfiler::LoadBegin("A");
  LoadTimeProfiler::LoadEnd("B");
  LoadTimeProfiler::SegBegin("s");
  LoadTimeProfiler::SegBegin("s");
  LoadTimeProfiler::SegEnd("t");
  // Load A is still active because ending B was ignored, so this logs an error and replaces it.
  LoadTimeProfiler::LoadBegin("C");
  // A is no longer the current load, so this changes nothing and logs nothing.
  LoadTimeProfiler::LoadAbort("A");
  EXPECT_TRUE(LoadTimeProfiler::IsTrackingLoad("C"));
  LoadTimeProfiler::LoadAbort("C");
  EXPECT_FALSE(LoadTimeProfiler::IsTrackingLoad("C"));
  EXPECT_THAT(hub.reports, testing::IsEmpty());
  EXPECT_THAT(log.Take(),
              testing::ElementsAre(
                  "LoadEnd loadId=A called when no active load was being tracked. Ignoring",
                  "LoadEnd loadId=B called when activeLoadId=AIgnoring",
                  "SegBegin was called for segmentId=s when the same segmentId was already being tracked. Ignoring",
                  "SegEnd was called for segmentId=t which is not currently being tracked. Ignoring",
                  "No LoadEnd was called for loadId=A prior to LoadBegin being called for loadId=C"));
}

}  // namespace
