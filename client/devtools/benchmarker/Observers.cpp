/*
 * Measures jobs by keeping a timer alive for as long as they run. Jobs with separate begin and end
 * calls store their timer in a shared map under kind and name, and the end call takes it out
 * again. Loads and requests instead start a routine that holds a timer until the awaited work is
 * done. New timers are started only while engine::onJobDone is set, so the hook must be installed
 * before the jobs begin.
 */
#include "client/devtools/benchmarker/Observers.h"

#include <map>
#include <mutex>

#include "client/core/runtime/Coroutines.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/scene/World.h"

using engine::Job;
using engine::ScopedTimer;

namespace Vardel::Benchmarker {
namespace {

// Timers of jobs that begin in one call and end in another.
struct RunningJobs {
  std::mutex mutex;
  // A multimap, because several jobs of the same kind and name can run at once, each with its own
  // timer.
  std::multimap<std::pair<Job, std::string>, ScopedTimer<std::function<std::string()>>> jobs;
};
RunningJobs& TheRunningJobs() {
  static engine::NeverDestroyed<RunningJobs> runningJobs;
  return *runningJobs;
}

void Begin(Job job, const std::string& name) {
  if (!engine::onJobDone) return;
  const std::lock_guard lock(TheRunningJobs().mutex);
  // Builds the timer inside the map, so it is neither copied nor moved. The lambda owns a copy of
  // the name, because the caller's string may be gone when the timer ends.
  TheRunningJobs().jobs.emplace(std::piecewise_construct, std::forward_as_tuple(job, name),
                                std::forward_as_tuple(job, [name] { return name; }));
}

void End(Job job, const std::string& name) {
  if (!engine::onJobDone) return;
  const std::lock_guard lock(TheRunningJobs().mutex);
  // Takes out one matching entry; its timer ends when this variable is destroyed, which happens
  // before the lock is released. An end without a begin finds nothing and has no effect.
  const auto endedJob = TheRunningJobs().jobs.extract({job, name});
}

// The result is part of the key in the map, so the begin and end of a job must pass the same
// `isBackgroundThread`. Otherwise the end does not find its timer.
std::string NameOf(const std::string& work, bool isBackgroundThread) {
  return isBackgroundThread ? work : work + ", on the main thread";
}

// Takes its arguments by value, because the routine outlives the call that started it. The timer
// can therefore refer to `name`, which is destroyed after it. The suffix tells these times, which
// include waiting, from those of paired calls.
engine::Routine Await(Job job, std::string name, engine::Wait wait) {
  const ScopedTimer timer(job, [&] { return name + ", awaited"; });
  co_await std::move(wait);
}

void Observe(Job job, const std::string& name, const Load& load) {
  if (engine::onJobDone && load) Hux::Coroutines::Run(Await(job, name, engine::Done(load)));
}

}  // namespace

void StartAwakeObserver::RecordBegin(const std::string& name) { Begin(Job::Start, name); }
void StartAwakeObserver::RecordEnd(const std::string& name) { End(Job::Start, name); }

void BackgroundWorkObserver::HandleBackgroundWorkBegin(const std::string& work, bool isBackgroundThread) {
  Begin(Job::Work, NameOf(work, isBackgroundThread));
}
void BackgroundWorkObserver::HandleBackgroundWorkEnd(const std::string& work, bool isBackgroundThread) {
  End(Job::Work, NameOf(work, isBackgroundThread));
}

void RoutineObserver::RecordRoutineTick(const std::string& name) {
  // Only the first tick starts the timer. Later ticks leave it running and keep the first name,
  // even if they pass another.
  if (engine::onJobDone && !routineTimer_) routineTimer_.emplace(Job::Routine, [name] { return name; });
}

void SceneLoadObserver::RecordStartSceneLoad(const std::string& sceneName) {
  if (!engine::onJobDone) return;
  // Copies the scene name, because the condition is still checked after this function has
  // returned.
  const auto isLoaded = [sceneName] { return engine::World::Instance().IsLoaded(sceneName); };
  Hux::Coroutines::Run(Await(Job::Scene, sceneName, engine::Until(isLoaded)));
}
void SceneLoadObserver::ObserveAsyncSceneLoad(const Load& load, const std::string& sceneName) {
  Observe(Job::Scene, sceneName, load);
}
void LoadBundleObserver::ObserveAsyncBundleLoad(const Load& load, const std::string& bundleName) {
  Observe(Job::Bundle, bundleName, load);
}
void LoadAssetObserver::ObserveLoadAsset(const Load& request, const std::string& assetName) {
  Observe(Job::Asset, assetName, request);
}
void LoadAllAssetsObserver::ObserveLoadAllAssets(const Load& request, const std::string& bundleName) {
  Observe(Job::Assets, bundleName, request);
}
void WebRequestObserver::ObserveWebRequest(const Load& /*operation*/,
                                           const std::shared_ptr<engine::WebRequest>& request) {
  // Waits for the request itself, not for the operation, and reads the address now to use it as
  // the job's name.
  if (request) Observe(Job::Request, request->Url(), request);
}

}  // namespace Vardel::Benchmarker
