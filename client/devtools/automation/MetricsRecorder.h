#pragma once

#include <string>

#include "engine/scene/Component.h"

// Marks the phases of a test run for a profiler. No profiler is connected, so these functions do nothing.
namespace Vardel::Gorvane {

struct MetricsRecorder : engine::Component {
  static void RecordStartupComplete(bool /*activateFrameRateMetric*/) {}
  static void ReportImmediately() {}
};

struct ContextTracker {
  static void SetCurrentContext(const std::string& /*name*/) {}
  static void TrackBeginUserBlocked(const std::string& /*cause*/) {}
  static void TrackEndUserBlocked(const std::string& /*cause*/) {}
  static bool IsUserBlocked() { return false; }
};

}  // namespace Vardel::Gorvane
