#pragma once

#include <string>

#include "client/devtools/automation/GorvaneRunMetricSet.h"
#include "client/devtools/automation/TestResults.h"
#include "engine/scene/Component.h"

namespace Vardel::Gorvane {

// Samples the frame rate every second, except while the player has to wait (see ContextTracker).
class MetricsRecorder : public engine::Component {
 public:
  static void RecordStartupComplete(bool activateFrameRateMetric);  // begins to record if the argument is true
  static void ReportImmediately();  // saves the samples and ends the recording, as at the end of a run

 protected:
  void OnEnable() override { CustomArtifactRegistry::OnPublishCustomArtifacts += ReportImmediately; }
  void OnDisable() override { CustomArtifactRegistry::OnPublishCustomArtifacts -= ReportImmediately; }

 private:
  void OnUpdate() override;

  GorvaneRunMetricSet set_;
  double since_ = 0;
  int frames_ = 0;
};

// Logs which test runs, and for how long the player had to wait for something.
struct ContextTracker {
  static void SetCurrentContext(const std::string& name);
  static void TrackBeginUserBlocked(const std::string& cause);
  static void TrackEndUserBlocked(const std::string& cause);
  static bool IsUserBlocked();
};

}  // namespace Vardel::Gorvane
