/*
 * Adds up how long jobs took and prints the longest ones. Begin installs OnJobEnded as the
 * engine's hook, which adds each finished job to statistics shared by all threads; Report copies
 * these under the same mutex, then filters, sorts and formats them. The settings asset is
 * optional: without it, no job is ignored and the default threshold applies. Report does not reset
 * the sums, so a second call covers the whole time since Begin.
 */
#include "client/devtools/benchmarker/Benchmarker.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <mutex>

#include "engine/assets/Resources.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/ScopedTimer.h"
#include "engine/core/Text.h"
#include "engine/platform/CommandLine.h"
#include "engine/scene/World.h"

namespace Vardel::Benchmarker {

REGISTER_CLASS(BenchmarkerSettings, engine::Asset);
REGISTER_CLASS(BenchmarkPreloader, engine::Component);

namespace {

struct Sum {
  double seconds = 0, longest = 0;
  int count = 0;
};

struct Statistics {
  std::mutex mutex;
  std::map<std::pair<engine::Job, std::string>, Sum> sums;
};
Statistics& TheStatistics() {
  static engine::NeverDestroyed<Statistics> statistics;
  return *statistics;
}

// Jobs of the same kind and name share one entry, which starts at zero. Runs of 2 and 3 seconds
// give 5 seconds in total, 3 as the longest and a count of 2. The lock is needed because jobs can
// end on several threads.
void OnJobEnded(engine::Job job, const std::string& name, double seconds) {
  Statistics& statistics = TheStatistics();
  std::lock_guard lock(statistics.mutex);
  Sum& sum = statistics.sums[{job, name}];
  sum.seconds += seconds;
  sum.longest = std::max(sum.longest, seconds);
  ++sum.count;
}

}  // namespace

bool Benchmarker::IsActive(const char* variable) {
  // One matching character is enough: "1", "yes" and "TRUE" switch measuring on. "0", "no",
  // "false", an empty text and null leave it off, and so does "on".
  return variable && engine::ToLower(variable).find_first_of("1yt") != std::string::npos;
}
bool Benchmarker::IsActive() {
  return engine::platform::WasStartedWith("--benchmark") || IsActive(std::getenv("BENCHMARK"));
}

void Benchmarker::Begin() {
  // The observers start no timers while this hook is unset, so jobs that began earlier are not
  // measured by them.
  engine::onJobDone = OnJobEnded;
  BenchmarkerLogging::LogMessage("Benchmarker", engine::log::Level::Log,
                                 fmt::format("version {} begins to measure", Version));
}

std::string Benchmarker::Report() {
  Statistics& statistics = TheStatistics();
  std::lock_guard lock(statistics.mutex);
  std::vector<std::pair<std::pair<engine::Job, std::string>, Sum>> jobs(statistics.sums.begin(), statistics.sums.end());
  const BenchmarkerSettings* settings = BenchmarkerSettings::Instance();
  // Compares names only, whatever the kind of job. Ignored jobs must go before the threshold is
  // applied, or a long one would still set the limit for the others.
  std::erase_if(
      jobs, [&](const auto& job) { return settings && engine::Contains(settings->_jobsToIgnore, job.first.second); });
  std::ranges::stable_sort(jobs, std::greater(), [](const auto& job) { return job.second.seconds; });
  const std::string name = BenchmarkerSettings::OverrideProductName();
  std::string text = fmt::format("{}What took longest\n   seconds  longest  times\n", name.empty() ? "" : name + ": ");
  const double threshold{BenchmarkerSettings::ImportanceThreshold()};
  for (const auto& [job, sum] : jobs) {
    // The list is sorted, so all later jobs are below the limit as well. With a threshold of 0.01
    // and a longest job of 20 seconds, the report stops at the first job under about 0.2 seconds.
    // An empty list never gets here, so front() is valid.
    if (sum.seconds < jobs.front().second.seconds * threshold) break;
    text += fmt::format("{:10.3f} {:8.3f} {:6}  {} {}\n", sum.seconds, sum.longest, sum.count,
                        engine::EnumName(job.first), job.second);
  }
  return text;
}

void BenchmarkerLogging::LogMessage(std::string_view category, engine::log::Level /*type*/, std::string_view message) {
  engine::log::Info("{}: {}", category, message);
}

void BenchmarkPreloader::OnStart() {
  engine::World& world = engine::World::Instance();
  // Index 0 is the first scene, so the scene to load is at index 1. A build with a single scene
  // loads nothing.
  if (world.buildScenes.size() > 1) world.LoadScene(world.buildScenes[1]);
}

BenchmarkerSettings* BenchmarkerSettings::Instance() {
  static engine::Ref<BenchmarkerSettings> instance;
  // A failed search is not remembered: while there is no asset, each call searches again.
  if (!instance) instance = engine::resources::Find<BenchmarkerSettings>("Config/BenchmarkerSettings");
  return instance.Get();
}
float BenchmarkerSettings::ImportanceThreshold() {
  return Instance() ? Instance()->_importanceThreshold : DefaultImportanceThreshold;
}
std::string BenchmarkerSettings::OverrideProductName() { return Instance() ? Instance()->_overrideProductName : ""; }

}  // namespace Vardel::Benchmarker
