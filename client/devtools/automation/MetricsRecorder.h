#pragma once

#include <string>

#include "engine/scene/Component.h"

// Calls that mark a test run for a measuring tool. There is none here, so they do nothing.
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
