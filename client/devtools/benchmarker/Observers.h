#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <thread>

#include "engine/assets/WebRequest.h"
#include "engine/core/ScopedTimer.h"

// These classes add measurements to the Benchmarker's report. The engine's own measurements only cover the time that
// the engine was busy. Loads and requests are measured here until they are complete, including all frames in between.
// If the Benchmarker is off, each call costs a single check. Main thread, except for BackgroundWorkObserver.
namespace Vardel::Benchmarker {

using Load = std::shared_ptr<engine::Operation>;

// Measures from RecordBegin to RecordEnd, for example the creation of a component.
struct StartAwakeObserver {
  static inline std::thread::id MainThread;  // not used
  static void RecordBegin(const std::string& name);
  static void RecordEnd(const std::string& name);
};

struct BackgroundWorkObserver {
  static void Init() {}  // nothing to prepare
  static void HandleBackgroundWorkBegin(const std::string& work, bool isBackgroundThread);
  static void HandleBackgroundWorkEnd(const std::string& work, bool isBackgroundThread);
};

// Measures from the first tick to the end, including all frames in between.
class RoutineObserver {
 public:
  void RecordRoutineTick(const std::string& name);
  void RecordRoutineEnd(const std::string& /*name*/) { routineTimer_.reset(); }

 private:
  std::optional<engine::ScopedTimer<std::function<std::string()>>> routineTimer_;
};

// ---- Loads and requests

struct SceneLoadObserver {
  static void RecordStartSceneLoad(const std::string& sceneName);
  static void ObserveAsyncSceneLoad(const Load& load, const std::string& sceneName);
};
struct LoadBundleObserver {
  static void ObserveAsyncBundleLoad(const Load& load, const std::string& bundleName);
};
struct LoadAssetObserver {
  static void ObserveLoadAsset(const Load& request, const std::string& assetName);
};
struct LoadAllAssetsObserver {
  static void ObserveLoadAllAssets(const Load& request, const std::string& bundleName);
};
struct WebRequestObserver {
  static void ObserveWebRequest(const Load& operation, const std::shared_ptr<engine::WebRequest>& request);
};

}  // namespace Vardel::Benchmarker
