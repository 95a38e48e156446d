#pragma once

#include "client/ui/hud/SmallSpinner.h"
#include "client/ui/window/Window.h"

struct FullScreenBlockingSpinnerBegin;
struct FullScreenBlockingSpinnerEnd;
namespace WylApp {
struct ProgressHideLoadingBarScreen;
struct ProgressShowLoadingBarScreen;
}  // namespace WylApp

// Shows spinners while the game waits for the backend. Stays open as long as the game runs.
class NetworkNotificationUI : public Hux::Window {
 public:
  static void Initialize();                  // does nothing if it is open already
  static NetworkNotificationUI* Instance();  // null while it is not open

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&NetworkNotificationUI::Spinner, &NetworkNotificationUI::FullScreenSpinner>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void OnSmallSpinnerBegin(const SmallSpinnerBegin&) { Spinner->SetActive(true); }
  void OnSmallSpinnerEnd(const SmallSpinnerEnd&) { Spinner->SetActive(false); }
  void OnFullScreenSpinnerBegin(const FullScreenBlockingSpinnerBegin&);
  void OnFullScreenSpinnerEnd(const FullScreenBlockingSpinnerEnd&);
  void OnShowLoadingBarScreen(const WylApp::ProgressShowLoadingBarScreen&) { loadingScreenActive = true; }
  void OnHideLoadingBarScreen(const WylApp::ProgressHideLoadingBarScreen&) { loadingScreenActive = false; }

  engine::Ref<engine::SceneObject> Spinner, FullScreenSpinner;
  bool loadingScreenActive = false;  // whether the loading screen is visible, which has its own spinner
};
