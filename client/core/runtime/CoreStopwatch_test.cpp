/*
 * Runs two steps through the shared stopwatch and checks the error without steps and the text of
 * the summary.
 */
#include "client/core/runtime/CoreStopwatch.h"

#include <gmock/gmock.h>

#include <thread>

namespace Hux {
namespace {

TEST(CoreStopwatch, ListsItsSteps) {
  EXPECT_THROW(CoreStopwatch::Pop(), std::logic_error);
  EXPECT_EQ(CoreStopwatch::Summary(), "");
  CoreStopwatch::Push("load");
  std::this_thread::sleep_for(std::chrono::milliseconds(2));
  CoreStopwatch::Pop();
  CoreStopwatch::Push("open");
  CoreStopwatch::Stop();
  // Zeroes the total but not the time stored for "load". "open" is never popped, so its time is
  // zero anyway.
  CoreStopwatch::Reset();
  EXPECT_THAT(CoreStopwatch::Summary(),
              testing::MatchesRegex(".Hux.StopWatches. Summary:\n\tTag: open,\tTime: 00:00:00\n"
                                    "\tTag: load,\tTime: 00:00:0[0-9.]+\n\n\tTotal Time: 00:00:0[0-9]"));
  CoreStopwatch::Clear();
}

}  // namespace
}  // namespace Hux
