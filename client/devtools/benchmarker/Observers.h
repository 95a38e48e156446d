#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/assets/WebRequest.h"
#include "engine/core/Timed.h"

// For code that wants more in the Benchmarker's report than the engine tells by itself, which is how long it was busy.
// While nobody measures, each call is one test. Main thread, but for BackgroundWorkObserver.
namespace Vardel::Benchmarker {

using Load = std::shared_ptr<engine::Operation>;

// From RecordBegin to RecordEnd, such as what a component does when it is created.
struct StartAwakeObserver {
  static void RecordBegin(const std::string& name);
  static void RecordEnd(const std::string& name);
};

struct BackgroundWorkObserver {
  static void HandleBackgroundWorkBegin(const std::string& work, bool isBackgroundThread);
  static void HandleBackgroundWorkEnd(const std::string& work, bool isBackgroundThread);
};

// From the first tick to the end, with all frames between them.
class RoutineObserver {
 public:
  void RecordRoutineTick(const std::string& name);
  void RecordRoutineEnd() { lasting_.reset(); }

 private:
  std::optional<engine::Timed<std::function<std::string()>>> lasting_;
};

// From the call until it is there, with all frames between them.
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
  static void ObserveWebRequest(const std::shared_ptr<engine::WebRequest>& request);
};

}  // namespace Vardel::Benchmarker
