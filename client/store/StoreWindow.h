#pragma once

#include "client/store/StoreManager.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"

class StoreWidget;

// Action: turns the rendering of the store on immediately, or off after `delay` seconds. Windows that cover the whole
// store turn it off.
struct SetShopRendering {
  bool rendering;
  float delay = 0;
};

// The window of the store. Its content is the StoreWidget.
class StoreWindow : public NoxPopup {
 public:
  // Opens the store at this tab, or scrolls there if the store is already open.
  static void Open(bool debugMode, StoreTab defaultTab);
  static void PanToCurrency();  // closes all dialogs, and opens the store where it sells pearls
  void ScrollToSection(StoreTab tab);

  void SetupWindow() override;
  void TeardownWindow() override;

 private:
  void OnSetShopRendering(const SetShopRendering& action);

  engine::Ref<StoreWidget> storeWidget;
  ReactiveViewLayer::ViewStateTracker::State m_viewState;
  engine::RoutineHandle stopRenderCor;
};
