/*
 * Announces the region to the view layer before the old mode leaves, then loads the island scene.
 * The loading bar goes only when the mode is registered, after the scene is there.
 */
#include "client/modes/RegionMode.h"

#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/scene/World.h"

namespace WylGameplay {

engine::Routine RegionMode::Prepare(TransitionStatePtr) {
  using ReactiveViewLayer::ViewStateTracker;
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Push(ViewStateTracker::GameMode::Region);
  co_return;
}

engine::Routine RegionMode::OnTransitioningIn(TransitionStatePtr) {
  // If no loading is returned, the wait is skipped.
  const auto loading = engine::World::Instance().LoadScene("Island");
  while (loading && !loading->IsDone()) co_await engine::NextFrame();
}

void RegionMode::Register(TransitionStatePtr) {
  ReactiveViewLayer::Dispatcher::Dispatch(WylApp::ProgressHideLoadingBarScreen{.fadeDuration = 1});
  LoadTimeProfiler::LoadEnd("ColdBoot");
}

}  // namespace WylGameplay
