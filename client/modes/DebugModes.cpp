#include "client/modes/DebugModes.h"

#include <utility>

#include "client/modes/LoaderModes.h"
#include "client/modes/region/RegionMode.h"
#include "client/startup/MultiUidsScreen.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/scene/World.h"

namespace WylGameplay {

engine::Routine DebugSceneMode::OnTransitioningIn(TransitionStatePtr state) {
  scene_ = state->Data.As<DebugSceneModeData>().desiredSceneName;
  PerformanceManager::Instance().SceneWillActivate(scene_);
  if (scene_ == RegionMode::DefaultRegionSceneId) scene_ = "ZooTown";  // the same land, with a camera and light
  engine::World& world = engine::World::Instance();
  const engine::SceneObject* source = world.findScene ? world.findScene(scene_) : nullptr;
  hasViewer_ = source && source->Find("ZooMap");
  // Loads additively. Otherwise the next mode's objects would be created in this scene, and destroyed with it.
  world.LoadScene(scene_, engine::World::Mode::Additive);
  if (hasViewer_) co_await ZooMode::Begin(scene_);  // before the scene has loaded, so that its own sky and light apply
}

// Unloads the scene before the next mode looks for its own objects, some of which have the same names.
void DebugSceneMode::Unregister(TransitionStatePtr) {
  if (std::exchange(hasViewer_, false)) {
    if (auto* windows = Hux::WindowManager::Instance()) windows->CloseAll();
    ZooMode::End();
  }
  if (engine::World::Instance().IsLoaded(scene_)) engine::World::Instance().UnloadScene(scene_);
}

engine::Routine UserSelectMode::OnTransitioningIn(TransitionStatePtr state) {
  MultiUidsScreen::Show(state->FromModeName);
  co_return;
}

engine::Routine DebugWindowMode::OnTransitioningIn(TransitionStatePtr state) {
  co_await engine::NextFrame();
  const auto data = state->Data.As<DebugWindowModeData>();
  const auto initInfo = std::make_shared<Hux::WindowInitInfo>();
  initInfo->data = data.initData;
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), data.windowName, initInfo);
}

}  // namespace WylGameplay
