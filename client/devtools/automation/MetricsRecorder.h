#pragma once

#include <string>

#include "client/devtools/automation/GorvaneRunMetricSet.h"
#include "client/devtools/automation/TestResults.h"
#include "engine/scene/Component.h"

namespace Vardel::Gorvane {

// Samples every second how many frames the game has drawn in it, but not while nobody can play.
class MetricsRecorder : public engine::Component {
 public:
  static void RecordStartupComplete(bool activateFrameRateMetric);
  static void ReportImmediately();  // keeps what was sampled, and ends it, as the end of a run does

 protected:
  void OnEnable() override { CustomArtifactRegistry::OnPublishCustomArtifacts += ReportImmediately; }
  void OnDisable() override { CustomArtifactRegistry::OnPublishCustomArtifacts -= ReportImmediately; }

 private:
  void OnUpdate() override;

  GorvaneRunMetricSet set_;
  double since_ = 0;
  int frames_ = 0;
};

// What goes on in a run, for its log.
struct ContextTracker {
  static void SetCurrentContext(const std::string& name);
  static void TrackBeginUserBlocked(const std::string& cause);
  static void TrackEndUserBlocked(const std::string& cause);
  static bool IsUserBlocked();
};

}  // namespace Vardel::Gorvane
