/*
 * Offers the store on the HUD and runs its popup. Open leaves the requested tab in the window's
 * init data, where SetupWindow picks it up for the StoreWidget, and also scrolls a window that
 * already exists. SetupWindow and TeardownWindow mirror each other: the handler for
 * SetShopRendering and the pushed view state last from one to the other.
 */
#include "client/store/StoreWindow.h"

#include "client/fx/CurveManager.h"
#include "client/progression/tours/TourManager.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/store/StoreWidget.h"
#include "client/ui/hud/HUDScreen.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/window/WindowManager.h"

REGISTER_CLASS(StoreWindow, NoxPopup);

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;

static void OpenFromHUD() {
  if (!CurveManager::Instance().BlurHijackBuildButton) return StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers);
  // For developers: an empty window that leaves the blurred background visible.
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "TestPopup", std::make_shared<Hux::WindowInitInfo>());
}
static const HUDScreen storeScreen({.name = "CommanderStore",
                                    .icon = "pic_store",
                                    .text = "ID_UI_STORE",
                                    .order = 30,
                                    .flag = HUDVisibilityFlags::Store,
                                    .feature = FeatureKillManager::STORE,
                                    .element = GameElement::MAIN_STORE,
                                    .badge = NotificationJewel::DisplayValue::AnyStoreItemReady,
                                    .open = &OpenFromHUD});

void StoreWindow::Open(bool /*debugMode*/, StoreTab defaultTab) {
  // PanToCurrency and the HUD button come through here too, so switching the feature off stops
  // them all at this line.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::STORE)) return FeatureKillManager::DisabledUI();
  const Hux::WindowInfoPtr info = Show<StoreWindow>(defaultTab);
  info->initData->data = defaultTab;  // in case it was already opening with another tab
  if (info->window) static_cast<StoreWindow&>(*info->window).ScrollToSection(defaultTab);
}

void StoreWindow::PanToCurrency() {
  NoxModal::CloseAll();
  Open(/*debugMode=*/false, StoreTab::Currency);
}

void StoreWindow::ScrollToSection(StoreTab tab) {
  // Before SetupWindow has run there is no widget and the call is dropped; the tab in the init
  // data then decides where the store starts.
  if (storeWidget) storeWidget->ScrollToSection(tab);
}

void StoreWindow::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal_A, HUDCurrencyFlags::None, "ID_UI_STORE");
  Dispatcher::RegisterHandler(this, &StoreWindow::OnSetShopRendering);
  storeWidget = Owner().GetInChildren<StoreWidget>();
  const auto initInfo = InitInfo();
  // Null if there is no init info or its data holds no StoreTab; the store then starts at Offers.
  const StoreTab* tab = initInfo ? initInfo->data.GetIf<StoreTab>() : nullptr;
  storeWidget->Initialize(tab ? *tab : StoreTab::Offers);
  TourManager::Instance().HidePreviousPointer();
  if (auto* tracker = ViewStateTracker::Instance()) {
    m_viewState = tracker->Push(ViewStateTracker::ViewMode::CommanderStoreUI);
  }
  NoxPopup::SetupWindow();
}

void StoreWindow::TeardownWindow() {
  NoxPopup::TeardownWindow();
  if (auto* tracker = ViewStateTracker::Instance()) tracker->Pop(m_viewState);
  Dispatcher::UnregisterHandler(this, &StoreWindow::OnSetShopRendering);
}

// Turns the rendering on without a routine, because routines do not start while another window covers this one.
void StoreWindow::OnSetShopRendering(const SetShopRendering& action) {
  // A pending switch-off must go first. Otherwise "off after 1 second" followed by "on" half a
  // second later would still end with the store not rendered.
  StopRoutine(stopRenderCor);
  if (action.rendering) return storeWidget->Owner().Get<toolkit::Widget>()->SetRendering(true);
  // The delay is copied because the routine can outlive the action, which is only a reference.
  stopRenderCor = StartRoutine([this, delay = action.delay]() -> engine::Routine {
    if (delay > 0) co_await engine::Seconds(delay);
    storeWidget->Owner().Get<toolkit::Widget>()->SetRendering(false);
  });
}
