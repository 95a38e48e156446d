#pragma once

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

// Loads scenes and tells of those that the engine has loaded. What a listener throws is reported, and the next still
// hears the notice.
class SceneStacker : public WylCommon::Cog<SceneStacker>, public WylCommon::TShouter<ISceneFlow> {
 public:
  void QueueSceneForLoading(std::string_view scene);  // in place of the present ones
  void ShoutEvent(enSceneTransitionNotices flowEvent, int sceneId);
  void NoticeRawSceneLoadFinished(int sceneId) { ShoutEvent(SCENETRANS_RawLoadDone, sceneId); }

 private:
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<SceneStacker>();
};

}  // namespace WylApp
