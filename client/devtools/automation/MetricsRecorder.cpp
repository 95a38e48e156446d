#include "client/devtools/automation/MetricsRecorder.h"

#include <map>

#include "client/devtools/automation/AutomationConfigProvider.h"
#include "engine/core/ScopedTimer.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::SecondsNow;

namespace Vardel::Gorvane {

static std::map<std::string, double> blockedSince;  // start times by cause

void MetricsRecorder::RecordStartupComplete(bool activateFrameRateMetric) {
  if (!activateFrameRateMetric) return;
  engine::SceneObject* object = engine::SceneObject::Create("MetricsRecorder");
  object->KeepAcrossScenes();
  object->Add<MetricsRecorder>();
}

void MetricsRecorder::OnUpdate() {
  ++frames_;
  const double now = SecondsNow();
  const double secondsPassed = now - since_;
  if (secondsPassed < 1) return;
  if (since_ > 0 && !ContextTracker::IsUserBlocked()) {
    set_.sampleTimes.push_back(engine::time::Real());
    set_.sampleValues.push_back(static_cast<float>(frames_ / secondsPassed));
  }
  since_ = now;
  frames_ = 0;
}

void MetricsRecorder::ReportImmediately() {
  auto* recorder = engine::World::Instance().FindComponent<MetricsRecorder>();
  if (!recorder) return;
  GorvaneRunMetricSet& metrics = recorder->set_;
  metrics.metricName = "fps";
  metrics.runId = AutomationConfigProvider::RunId();
  metrics.clientId = AutomationConfigProvider::DeviceUdid();
  if (AutomationConfigProvider::AutomationRunNumber() > 0) metrics.Merge(GorvaneRunMetricSet::Load());
  engine::Guarded("saving the metrics", [&] { metrics.Save(); });
  engine::log::Info("{}", metrics.ToString());
  engine::Destroy(&recorder->Owner());
}

void ContextTracker::SetCurrentContext(const std::string& name) { engine::log::Info("Now: {}", name); }

void ContextTracker::TrackBeginUserBlocked(const std::string& cause) { blockedSince.emplace(cause, SecondsNow()); }

void ContextTracker::TrackEndUserBlocked(const std::string& cause) {
  const auto endedBlock = blockedSince.extract(cause);
  if (endedBlock) engine::log::Info("{} has taken {:.1f} seconds", cause, SecondsNow() - endedBlock.mapped());
}

bool ContextTracker::IsUserBlocked() { return !blockedSince.empty(); }

}  // namespace Vardel::Gorvane
