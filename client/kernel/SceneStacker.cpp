#include "client/kernel/SceneStacker.h"

#include "engine/scene/World.h"

namespace WylApp {

void SceneStacker::QueueSceneForLoading(std::string_view scene) { engine::World::Instance().LoadScene(scene); }

void SceneStacker::ShoutEvent(enSceneTransitionNotices flowEvent, int sceneId) {
  Shout([&](ISceneFlow& ear) {
    try {
      ear.SceneFlow_Event(flowEvent, sceneId);
    } catch (...) {
      log.ReportException(std::current_exception(), /*suppressed=*/true, "Shouting");
    }
  });
}

}  // namespace WylApp
