/*
 * Connects the viewer's shared state to the views drawn on top of it. SetupWindow takes the state
 * out of the init data and watches it. Each change only sets a flag, and the next OnUpdate renders
 * once, however many changes came before.
 */
#include "client/devtools/zoo/ZooMapUI.h"

#include "client/core/runtime/Debug.h"
#include "client/devtools/zoo/ZooAnimationMenu.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/camera/MainGameCamera.h"

REGISTER_CLASS(ZooMapUI, Hux::Window);

void ZooMapUI::SetupWindow() {
  Window::SetupWindow();
  // Cleared first, so that after either early return below OnUpdate finds no state and renders
  // nothing.
  localState_ = nullptr;
  viewContextParams = {};
  const auto initInfo = Window::InitInfo<Hux::WindowInitInfo>();
  if (!initInfo) return Hux::Debug::LogError("ZooMapUI > SetupWindow > initData is missing.");
  const auto* info = initInfo->data.GetIf<InitInfo>();
  if (!info) return Hux::Debug::LogError("ZooMapUI > SetupWindow > initInfo data structure missing.");
  localState_ = info->localState;
  auto* main = MainGameCamera::Instance();
  viewContextParams["uiCamera"] = engine::Ref<engine::Camera>(CameraUtils::UICamera());
  viewContextParams["worldCamera"] = engine::Ref<engine::Camera>(main ? main->Camera() : nullptr);
  localState_->watchers += {this, &ZooMapUI::MarkViewAsDirty};
  doesViewNeedUpdate = true;
}

void ZooMapUI::OnUpdate() {
  if (!doesViewNeedUpdate || !localState_) return;
  // Cleared before rendering, so that a change made by the rendering itself shows up in the check
  // below.
  doesViewNeedUpdate = false;
  UpdateView();
  if (doesViewNeedUpdate) {
    engine::log::Error(
        "View update triggered by rendering the view... Something strange is going on. Perhaps you are modifying data "
        "during a Render() method?");
  }
}

void ZooMapUI::UpdateView() {
  using ReactiveViewLayer::ViewContext;
  ViewContext::RenderHierarchy(ViewContext::Element<ZooEntityHUD>("ZooEntityHUD", {.localState = localState_}),
                               &Owner(), viewContextParams);
}

void ZooMapUI::OnDestroy() {
  // The state is shared and may outlive the window, so the watcher must go.
  if (localState_) localState_->watchers -= {this, &ZooMapUI::MarkViewAsDirty};
  Window::OnDestroy();
}
