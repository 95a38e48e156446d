/*
 * Keeps one LoadTracker for the current load and forwards segments to it. LoadBegin puts a new
 * tracker in place, and LoadEnd takes it out and hands its JSON report to the hub. Two kinds of
 * lock are used: the global one guards only the pointer to the tracker, and each tracker has its
 * own for its segments. Callers work on a shared_ptr, so a tracker outlives its replacement while
 * another thread still uses it.
 */
#include "client/core/runtime/LoadTimeProfiler.h"

#include <algorithm>
#include <chrono>
#include <memory>
#include <mutex>
#include <vector>

#include "client/core/runtime/HubLink.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace {

using engine::Json;
using Clock = std::chrono::steady_clock;

// One load. Times are milliseconds since the program started.
class LoadTracker {
 public:
  explicit LoadTracker(std::string loadId) : loadId(std::move(loadId)) {}

  bool Begin(const std::string& segmentId) {  // returns false if the segment is already open
    std::lock_guard lock(mutex_);
    // A repeated begin keeps the first start time.
    if (open_.Has(segmentId)) return false;
    open_.Set(segmentId, NowMS());
    return true;
  }

  bool End(const std::string& segmentId) {  // returns false if the segment is not open
    std::lock_guard lock(mutex_);
    if (!open_.Has(segmentId)) return false;
    segments_.push_back({segmentId, open_[segmentId].Integer(), NowMS()});
    open_.Remove(segmentId);
    return true;
  }

  std::string Report() {
    std::lock_guard lock(mutex_);
    // Read under the lock, so no segment in the report ends later than the load.
    const std::int64_t end = NowMS();
    // Segments are stored in the order in which they ended. Those that began in the same
    // millisecond keep that order.
    std::ranges::stable_sort(segments_, {}, &Segment::start);
    Json segments = Json::List();
    for (const Segment& segment : segments_) {
      segments.Append(Json::Table({{"segId", segment.id}, {"startTS", segment.start}, {"endTS", segment.end}}));
    }
    return Json::Table({{"loadId", loadId},
                        {"startTS", start_},
                        {"endTS", end},
                        {"durationMS", end - start_},
                        {"segments", segments},
                        {"activeSegmentStartTimes", open_}})
        .ToText();
  }

  const std::string loadId;

 private:
  struct Segment {
    std::string id;
    std::int64_t start, end;
  };

  std::int64_t NowMS() const {  // uses the stopwatch, because engine::time::Real() loses precision in long runs
    // With a start of 5000 and 1250 ms on the stopwatch, this is 6250.
    return start_ + std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - stopwatch_).count();
  }

  const std::int64_t start_ = static_cast<std::int64_t>(engine::time::Real() * 1000);
  const Clock::time_point stopwatch_ = Clock::now();
  std::mutex mutex_;
  std::vector<Segment> segments_;
  Json open_ = Json::Table();  // the start time of each open segment
};

std::mutex mutex;
std::shared_ptr<LoadTracker> sCurrentLoadSequence;

std::shared_ptr<LoadTracker> Current() {
  std::lock_guard lock(mutex);
  return sCurrentLoadSequence;
}

std::shared_ptr<LoadTracker> Replace(std::shared_ptr<LoadTracker> next) {
  std::lock_guard lock(mutex);
  // The old tracker goes to the caller, so it is not destroyed under the lock.
  return std::exchange(sCurrentLoadSequence, std::move(next));
}

}  // namespace

void LoadTimeProfiler::LoadBegin(const std::string& loadId) {
  // The new load is in place even if the old one never ended; the old one is dropped without a
  // report.
  const auto previousTracker = Replace(std::make_shared<LoadTracker>(loadId));
  if (!previousTracker) return;
  engine::log::Error("No LoadEnd was called for loadId={} prior to LoadBegin being called for loadId={}",
                     previousTracker->loadId, loadId);
}

void LoadTimeProfiler::LoadEnd(const std::string& loadId) {
  const auto tracker = Current();
  if (!tracker) {
    engine::log::Error("LoadEnd loadId={} called when no active load was being tracked. Ignoring", loadId);
  } else if (tracker->loadId != loadId) {
    engine::log::Error("LoadEnd loadId={} called when activeLoadId={}Ignoring", loadId, tracker->loadId);
  } else {
    // Taken out before the report is made, so that segments that begin from now on do not reach
    // it. The local pointer keeps it alive.
    Replace(nullptr);
    // Without a hub the report is lost.
    if (auto* hub = Hux::HubLink::Instance()) hub->ReportLoadtimeDetails(tracker->Report());
  }
}

void LoadTimeProfiler::LoadAbort(const std::string& loadId) {
  // The check and the replacement lock separately, which is enough only because a single thread
  // begins and ends loads.
  if (IsTrackingLoad(loadId)) Replace(nullptr);
}

bool LoadTimeProfiler::IsTrackingLoad(const std::string& loadId) {
  const auto tracker = Current();
  return tracker && tracker->loadId == loadId;
}

void LoadTimeProfiler::SegBegin(const std::string& segmentId) {
  const auto tracker = Current();
  // Without a load this returns silently; only a segment that is already open is logged.
  if (!tracker || tracker->Begin(segmentId)) return;
  engine::log::Error("SegBegin was called for segmentId={} when the same segmentId was already being tracked. Ignoring",
                     segmentId);
}

void LoadTimeProfiler::SegEnd(const std::string& segmentId) {
  const auto tracker = Current();
  if (!tracker || tracker->End(segmentId)) return;
  engine::log::Error("SegEnd was called for segmentId={} which is not currently being tracked. Ignoring", segmentId);
}

void LoadTimeProfiler::SegBegin(const std::string& segmentId, const std::string& subId) {
  // Avoids joining the names when nothing is measured. The other overload asks for the tracker
  // again, since the load may have ended in between.
  if (Current()) SegBegin(segmentId + "." + subId);
}

void LoadTimeProfiler::SegEnd(const std::string& segmentId, const std::string& subId) {
  if (Current()) SegEnd(segmentId + "." + subId);
}
