#include "client/modes/DebugModes.h"

#include "client/startup/MultiUidsScreen.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/scene/World.h"

namespace WylGameplay {

engine::Routine DebugSceneMode::OnTransitioningIn(TransitionStatePtr state) {
  const std::string scene = state->Data.As<DebugSceneModeData>().desiredSceneName;
  PerformanceManager::Instance().SceneWillActivate(scene);
  engine::World::Instance().LoadScene(scene);
  co_return;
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
