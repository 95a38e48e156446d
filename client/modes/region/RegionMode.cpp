#include "client/modes/region/RegionMode.h"

#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "engine/scene/World.h"

namespace WylGameplay {

engine::Routine RegionMode::Prepare(TransitionStatePtr) {
  using ReactiveViewLayer::ViewStateTracker;
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Push(ViewStateTracker::GameMode::Region);
  co_return;
}

engine::Routine RegionMode::OnTransitioningIn(TransitionStatePtr) {
  constexpr std::string_view kScene = "Island";
  engine::World& world = engine::World::Instance();
  if (world.IsLoaded(kScene)) co_return;
  const auto loading = world.LoadScene(kScene);
  while (loading && !loading->IsDone()) co_await engine::NextFrame();
}

void RegionMode::Register(TransitionStatePtr) {
  ReactiveViewLayer::Dispatcher::Dispatch(WylApp::ProgressHideLoadingBarScreen{.fadeDuration = 1});
  if (LoadTimeProfiler::IsTrackingLoad("ColdBoot")) LoadTimeProfiler::LoadEnd("ColdBoot");  // not after a restart
}

void RegionMode::Unregister(TransitionStatePtr) {
  if (auto* windows = Hux::WindowManager::Instance()) windows->CloseAll();
}

}  // namespace WylGameplay
