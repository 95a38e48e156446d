#pragma once

#include "client/store/StoreManager.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"

class StoreWidget;

// Action: turns the rendering of the store on at once, or off after `delay` seconds. Windows that cover the whole store
// turn it off.
struct SetShopRendering {
  bool rendering;
  float delay = 0;
};

// The window of the store. Its content is the StoreWidget.
class StoreWindow : public NoxPopup {
 public:
  // Scrolls to the tab if the store is already open.
  static void Open(bool debugMode, StoreTab defaultTab);
  static void PanToCurrency();  // scrolls to the pearls for sale; closes everything above the store
  void ScrollToSection(StoreTab tab);

  void SetupWindow() override;
  void TeardownWindow() override;

 private:
  void OnSetShopRendering(const SetShopRendering& action);

  engine::Ref<StoreWidget> storeWidget;
  ReactiveViewLayer::ViewStateTracker::State m_viewState;
  engine::RoutineHandle stopRenderCor;
};
