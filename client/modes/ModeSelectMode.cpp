/*
 * Shows the mode selector for developers and takes away the loading bar and the splash logo. The
 * selector and its camera sit on one object, which is created on entering and removed by name in
 * Unregister.
 */
#include "client/modes/ModeSelectMode.h"

#include "client/devtools/debug/TransientModeSelectorGooey.h"
#include "client/kernel/CogGooeyTree.h"
#include "client/startup/ProgressActions.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/render/Camera.h"

using ReactiveViewLayer::Dispatcher;

namespace WylGameplay {

// Used for both creating and removing, so the two always match.
static constexpr const char* kModeSelector = "Transient:ModeSelector";

engine::Routine ModeSelectMode::OnTransitioningIn(TransitionStatePtr) {
  if (auto* tree = WylApp::CogGooeyTree::GetInstance()) {
    auto* object = tree->CreateGooey<TransientModeSelectorGooey>(kModeSelector);
    auto& camera = object->GetOrAdd<engine::Camera>();  // renders nothing, only clears the screen
    camera.clear = engine::Camera::Clear::Color;
    camera.cullingMask = 0u;
  }
  // Sent even if there is no gooey tree, so the loading screen does not stay up.
  Dispatcher::Dispatch(WylApp::ProgressHideLoadingBarScreen{.fadeDuration = 1});
  Dispatcher::Dispatch(WylApp::ProgressHideSplashLogo{});
  co_return;
}

void ModeSelectMode::Unregister(TransitionStatePtr) {
  if (auto* tree = WylApp::CogGooeyTree::GetInstance()) tree->RemoveGooey(kModeSelector);
}

}  // namespace WylGameplay
