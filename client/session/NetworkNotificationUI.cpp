/*
 * Turns events from the dispatcher into the visibility of two spinners in one overlay window.
 * Initialize opens the window, OnCreate registers the handlers and OnDestroy removes them, so
 * events take effect between those two. The loading screen's show and hide events set a flag,
 * which the full-screen handler checks before it shows its spinner.
 */
#include "client/session/NetworkNotificationUI.h"

#include "client/session/LoadingOverlay.h"
#include "client/startup/ProgressActions.h"
#include "client/store/FullScreenBlockingSpinner.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"

using Hux::WindowManager;
using ReactiveViewLayer::Dispatcher;

REGISTER_CLASS(NetworkNotificationUI, Hux::Window);

void NetworkNotificationUI::Initialize() { OpenLoadingOverlay("NetworkNotificationUI"); }

NetworkNotificationUI* NetworkNotificationUI::Instance() {
  const auto info = WindowManager::Instance()->GetWindow(QueltWindowLayer::LoadingOverlay(), "NetworkNotificationUI");
  // Null both when no window is open under that name and when the one found has another type.
  return info ? dynamic_cast<NetworkNotificationUI*>(info->window.Get()) : nullptr;
}

void NetworkNotificationUI::OnCreate() {
  Window::OnCreate();
  Dispatcher::RegisterHandler(this, &NetworkNotificationUI::OnSmallSpinnerBegin);
  Dispatcher::RegisterHandler(this, &NetworkNotificationUI::OnSmallSpinnerEnd);
  Dispatcher::RegisterHandler(this, &NetworkNotificationUI::OnFullScreenSpinnerBegin);
  Dispatcher::RegisterHandler(this, &NetworkNotificationUI::OnFullScreenSpinnerEnd);
  Dispatcher::RegisterHandler(this, &NetworkNotificationUI::OnShowLoadingBarScreen);
  Dispatcher::RegisterHandler(this, &NetworkNotificationUI::OnHideLoadingBarScreen);
}

void NetworkNotificationUI::SetupWindow() {
  Spinner->SetActive(false);
  FullScreenSpinner->SetActive(false);
  Window::SetupWindow();
}

void NetworkNotificationUI::OnDestroy() {
  // Must mirror the list in OnCreate: a handler left registered could be called on a destroyed
  // window.
  Dispatcher::UnregisterHandler(this, &NetworkNotificationUI::OnSmallSpinnerBegin);
  Dispatcher::UnregisterHandler(this, &NetworkNotificationUI::OnSmallSpinnerEnd);
  Dispatcher::UnregisterHandler(this, &NetworkNotificationUI::OnFullScreenSpinnerBegin);
  Dispatcher::UnregisterHandler(this, &NetworkNotificationUI::OnFullScreenSpinnerEnd);
  Dispatcher::UnregisterHandler(this, &NetworkNotificationUI::OnShowLoadingBarScreen);
  Dispatcher::UnregisterHandler(this, &NetworkNotificationUI::OnHideLoadingBarScreen);
  Window::OnDestroy();
}

void NetworkNotificationUI::OnFullScreenSpinnerBegin(const FullScreenBlockingSpinnerBegin&) {
  // The request is dropped, not kept: if the loading screen goes away during the wait, the spinner
  // stays hidden until another begin event.
  if (loadingScreenActive) return;
  FullScreenSpinner->SetActive(true);
  Spinner->SetActive(false);
}

// Begin events are not counted: after two of them, the first end event hides both spinners.
void NetworkNotificationUI::OnFullScreenSpinnerEnd(const FullScreenBlockingSpinnerEnd&) {
  FullScreenSpinner->SetActive(false);
  Spinner->SetActive(false);
}
