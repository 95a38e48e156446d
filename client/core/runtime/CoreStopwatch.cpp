/*
 * Keeps a list of tagged steps and one stopwatch, both global, and formats them as a summary. Push
 * adds a step, and Pop writes the elapsed time into the newest one without removing it. Times
 * count from the stopwatch's last start, not from the step's own Push, so a second step's time
 * includes the first one's.
 */
#include "client/core/runtime/CoreStopwatch.h"

#include <fmt/format.h>

#include <chrono>
#include <ranges>
#include <stdexcept>
#include <vector>

namespace Hux {
namespace {

using Clock = std::chrono::steady_clock;

struct Tracker {
  std::string tag;
  Clock::duration time{};
};
std::vector<Tracker> trackers;

struct {
  bool runs = false;
  Clock::time_point start;
  Clock::duration stoppedAt{};
  Clock::duration Elapsed() const { return runs ? Clock::now() - start : stoppedAt; }
} watch;

// Returns text such as "1.02:03:04.5000000". Days and the fraction are omitted if they are zero.
std::string ToText(Clock::duration time) {
  using namespace std::chrono;
  const hh_mm_ss rest(time % days(1));
  std::string text =
      fmt::format("{:02}:{:02}:{:02}", rest.hours().count(), rest.minutes().count(), rest.seconds().count());
  if (time >= days(1)) text = fmt::format("{}.{}", time / days(1), text);
  // Counts units of 100 ns, hence seven digits: half a second is 5000000.
  if (const auto fraction = rest.subseconds() / nanoseconds(100)) text += fmt::format(".{:07}", fraction);
  return text;
}

}  // namespace

void CoreStopwatch::Push(std::string tag) {
  if (!watch.runs || trackers.empty()) Start();
  trackers.push_back({std::move(tag)});
}

void CoreStopwatch::Pop() {
  if (trackers.empty()) throw std::logic_error("no step of the stopwatch is open");
  trackers.back().time = watch.Elapsed();
}

// Begins at zero, even after Stop; the earlier time is not resumed.
void CoreStopwatch::Start() { watch = {true, Clock::now()}; }
// Elapsed is evaluated before the assignment, so it still sees the running state. Stopping twice
// keeps the time.
void CoreStopwatch::Stop() { watch = {false, {}, watch.Elapsed()}; }
void CoreStopwatch::Reset() { watch = {}; }
bool CoreStopwatch::IsRunning() { return watch.runs; }
void CoreStopwatch::Clear() { trackers.clear(); }

std::string CoreStopwatch::Summary() {
  if (trackers.empty()) return {};
  std::string text = "[Hux.StopWatches] Summary:\n";
  for (const Tracker& tracker : trackers | std::views::reverse) {
    text += fmt::format("\tTag: {},\tTime: {}\n", tracker.tag, ToText(tracker.time));
  }
  return text + "\n\tTotal Time: " + ToText(watch.Elapsed());
}

}  // namespace Hux
