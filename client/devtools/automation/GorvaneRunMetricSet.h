#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Vardel::Gorvane {

// What was measured while tests ran. A run that goes on where another one ended takes over what that one has kept. A
// value of 0 or less ends the part that counts.
struct GorvaneRunMetricSet {
  std::string runId, metricName, clientId;
  std::vector<float> sampleTimes, sampleValues;  // times in seconds since the first run began

  static std::optional<GorvaneRunMetricSet> Load();  // nothing where there is none
  void Save() const;
  void Merge(const std::optional<GorvaneRunMetricSet>& previous, float runTimeOffset = CurrentRunTimeOffset());
  // When this run began on that clock.
  static float CurrentRunTimeOffset();
  static std::string SavedMetricSetPath();
  std::string ToString() const;

  static void describe(auto& type) {
    using Set = GorvaneRunMetricSet;
    Fields<&Set::runId, &Set::metricName, &Set::clientId, &Set::sampleTimes, &Set::sampleValues>(type);
  }
};

}  // namespace Vardel::Gorvane
