#pragma once

#include <string_view>

#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"
#include "client/kernel/WylLogger.h"

namespace WylApp {

enum enSceneTransitionNotices {
  SCENETRANS_LoadBegun = 0,
  SCENETRANS_RawLoadDone = 1,
  SCENETRANS_LoadEnded = 2,
  SCENETRANS_UnloadBegun = 3,
  SCENETRANS_UnloadEnded = 4,
};

class ISceneFlow {
 public:
  virtual ~ISceneFlow() = default;
  virtual void SceneFlow_Event(enSceneTransitionNotices flowEvent, int sceneId) = 0;
};

// Loads scenes, and notifies listeners of scenes that the engine has loaded. If a listener throws, the error is logged
// and the others are still notified.
class SceneStacker : public WylCommon::Cog<SceneStacker>, public WylCommon::TShouter<ISceneFlow> {
 public:
  void QueueSceneForLoading(std::string_view scene);  // replaces the current scenes
  void ShoutEvent(enSceneTransitionNotices flowEvent, int sceneId);
  void NoticeRawSceneLoadFinished(int sceneId) { ShoutEvent(SCENETRANS_RawLoadDone, sceneId); }

 private:
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<SceneStacker>();
};

}  // namespace WylApp
