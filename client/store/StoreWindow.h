#pragma once

#include "client/store/StoreManager.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"

class StoreWidget;

// Action: whether the store is drawn. What covers all of it switches it off, after `delay` seconds.
struct SetShopRendering {
  bool rendering;
  float delay = 0;
};

// Where the player buys. Its StoreWidget has all of it.
class StoreWindow : public NoxPopup {
 public:
  // Scrolls there when it is open already.
  static void Open(bool debugMode, StoreTab defaultTab);
  static void PanToCurrency();  // to more of what he lacks; closes what lies over the store
  void ScrollToSection(StoreTab tab);

  void SetupWindow() override;
  void TeardownWindow() override;

 private:
  void OnSetShopRendering(const SetShopRendering& action);

  engine::Ref<StoreWidget> storeWidget;
  ReactiveViewLayer::ViewStateTracker::State m_viewState;
  engine::RoutineHandle stopRenderCor;
};
