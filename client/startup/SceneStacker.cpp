/*
 * Passes a scene event to the ISceneFlow listeners; what one throws is reported and doesn't leave
 * its call.
 */
#include "client/startup/SceneStacker.h"

namespace WylApp {

void SceneStacker::ShoutEvent(enSceneTransitionNotices flowEvent, int sceneId) {
  Shout([&](ISceneFlow& ear) {
    try {
      ear.SceneFlow_Event(flowEvent, sceneId);
    } catch (...) {
      log.ReportException(std::current_exception(), true, "Shouting");
    }
  });
}

}  // namespace WylApp
