#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Vardel::Gorvane {

// Measurements taken while tests ran. A run that continues an earlier one also takes over its stored measurements, up
// to the first value of 0 or less.
struct GorvaneRunMetricSet {
  std::string runId, metricName, clientId;
  std::vector<float> sampleTimes, sampleValues;  // times in seconds since the first run began

  static std::optional<GorvaneRunMetricSet> Load();  // empty if nothing is stored
  void Save() const;
  void Merge(const std::optional<GorvaneRunMetricSet>& previous, float runTimeOffset = CurrentRunTimeOffset());
  // When this run began, in seconds since the first run began.
  static float CurrentRunTimeOffset();
  static std::string SavedMetricSetPath();
  std::string ToString() const;

  static void describe(auto& type) {
    using Set = GorvaneRunMetricSet;
    Fields<&Set::runId, &Set::metricName, &Set::clientId, &Set::sampleTimes, &Set::sampleValues>(type);
  }
};

}  // namespace Vardel::Gorvane
