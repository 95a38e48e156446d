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
  const double passed = now - since_;
  if (passed < 1) return;
  if (since_ > 0 && !ContextTracker::IsUserBlocked()) {
    set_.sampleTimes.push_back(engine::time::Real());
    set_.sampleValues.push_back(static_cast<float>(frames_ / passed));
  }
  since_ = now;
  frames_ = 0;
}

void MetricsRecorder::ReportImmediately() {
  auto* recorder = engine::World::Instance().FindComponent<MetricsRecorder>();
  if (!recorder) return;
  GorvaneRunMetricSet& set = recorder->set_;
  set.metricName = "fps";
  set.runId = AutomationConfigProvider::RunId();
  set.clientId = AutomationConfigProvider::DeviceUdid();
  if (AutomationConfigProvider::AutomationRunNumber() > 0) set.Merge(GorvaneRunMetricSet::Load());
  engine::Guarded("saving the metrics", [&] { set.Save(); });
  engine::log::Info("{}", set.ToString());
  engine::Destroy(&recorder->Owner());
}

void ContextTracker::SetCurrentContext(const std::string& name) { engine::log::Info("Now: {}", name); }

void ContextTracker::TrackBeginUserBlocked(const std::string& cause) { blockedSince.emplace(cause, SecondsNow()); }

void ContextTracker::TrackEndUserBlocked(const std::string& cause) {
  const auto ended = blockedSince.extract(cause);
  if (ended) engine::log::Info("{} has taken {:.1f} seconds", cause, SecondsNow() - ended.mapped());
}

bool ContextTracker::IsUserBlocked() { return !blockedSince.empty(); }

}  // namespace Vardel::Gorvane
