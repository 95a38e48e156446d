/*
 * Stores the samples of one metric in a file, so that a run that continues an earlier one can
 * extend its series. Load reads the stored set, Merge puts its samples before the current ones,
 * and Save writes the result. The shift that Merge applies to the current times also comes from
 * the stored file.
 */
#include "client/devtools/automation/GorvaneRunMetricSet.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "client/devtools/automation/AutomationConfigProvider.h"
#include "engine/core/AtomicFile.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/platform/Directories.h"

namespace Vardel::Gorvane {

static std::vector<float> LeadingPositiveSamples(const std::vector<float>& samples) {
  // For example, {3, 5, 0, 7} gives {3, 5}. If all samples are positive, the whole list is copied.
  return {samples.begin(), std::ranges::find_if(samples, [](float sample) { return sample <= 0; })};
}

std::string GorvaneRunMetricSet::SavedMetricSetPath() {
  return engine::directories::Persistent() + "/GorvaneMetricSet.dat";
}

std::optional<GorvaneRunMetricSet> GorvaneRunMetricSet::Load() {
  const std::string path = SavedMetricSetPath();
  std::error_code ignored;
  if (!std::filesystem::exists(path, ignored) || std::filesystem::file_size(path, ignored) == 0) return {};
  std::optional<GorvaneRunMetricSet> set;
  engine::Guarded(
      path, [&] { set = engine::ReadRecordText<GorvaneRunMetricSet>(engine::AsText(engine::ReadFile(path)), path); });
  return set;
}

void GorvaneRunMetricSet::Save() const {
  engine::WriteFile(SavedMetricSetPath(), engine::AsBytes(engine::WriteRecord(*this).ToText()));
}

float GorvaneRunMetricSet::CurrentRunTimeOffset() {
  // Computed once per process, so a later Save does not move the offset in the middle of a run.
  // The first call must come before this run's samples are stored, or they would count as earlier
  // ones. Stored times 1, 5 and 9 give 10.
  static const float _currentRunTimeOffset = [] {
    if (AutomationConfigProvider::AutomationRunNumber() < 1) return 0.0f;
    const auto storedMetrics = Load();
    return storedMetrics && !storedMetrics->sampleTimes.empty() ? std::ranges::max(storedMetrics->sampleTimes) + 1
                                                                : 0.0f;
  }();
  return _currentRunTimeOffset;
}

void GorvaneRunMetricSet::Merge(const std::optional<GorvaneRunMetricSet>& previous, float runTimeOffset) {
  if (!previous || previous->sampleTimes.empty() || previous->sampleValues.empty() ||
      previous->metricName != metricName) {
    return;
  }
  std::vector<float> times = LeadingPositiveSamples(previous->sampleTimes);
  std::vector<float> values = LeadingPositiveSamples(previous->sampleValues);
  // With an offset of 10, time 2 becomes 12. Zero and negative times are not shifted, because they
  // could become positive and a later merge would no longer stop at them.
  for (const float time : sampleTimes) times.push_back(time > 0 ? time + runTimeOffset : time);
  values.insert(values.end(), sampleValues.begin(), sampleValues.end());
  sampleTimes = std::move(times);
  sampleValues = std::move(values);
}

std::string GorvaneRunMetricSet::ToString() const {
  return fmt::format("[MetricsSet metricName={} runId={} clientId={} #sampleTimes= {} #sampleValues={}]", metricName,
                     runId, clientId, sampleTimes.size(), sampleValues.size());
}

}  // namespace Vardel::Gorvane
