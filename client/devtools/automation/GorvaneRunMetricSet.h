#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Vardel::Gorvane {

// Samples of one metric, taken during a test run. If the run continues an earlier one, Merge also adds the earlier
// samples, up to the first that is not positive.
struct GorvaneRunMetricSet {
  std::string runId, metricName, clientId;
  std::vector<float> sampleTimes, sampleValues;  // times in seconds since the first run began

  static std::optional<GorvaneRunMetricSet> Load();  // empty if nothing is stored
  void Save() const;
  void Merge(const std::optional<GorvaneRunMetricSet>& previous, float runTimeOffset = CurrentRunTimeOffset());
  // Returns the start of this run, in seconds since the first run began.
  static float CurrentRunTimeOffset();
  static std::string SavedMetricSetPath();
  std::string ToString() const;

  static void describe(auto& type) {
    using Set = GorvaneRunMetricSet;
    Fields<&Set::runId, &Set::metricName, &Set::clientId, &Set::sampleTimes, &Set::sampleValues>(type);
  }
};

}  // namespace Vardel::Gorvane
