/*
 * Lets a stack of popups share one HUD. Each popup stores its own HUD and header state and
 * dispatches it when it is set up or entered again. The first popup to be set up saves what the
 * HUD showed before, a static counter tracks how many are open, and the last to be torn down
 * restores the saved state. While a building is shown, events of the BaseManager update the
 * header.
 */
#include "client/ui/kit/NoxPopup.h"

#include "client/progression/tours/CalloutUI.h"
#include "client/region/BaseManager.h"
#include "client/region/data/BuildingData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/NotifyAll.h"

REGISTER_CLASS(NoxPopup, Hux::Window);

using ReactiveViewLayer::Dispatcher;

// ---- Opening and closing

void NoxPopup::OnAddedToStack() {
  Window::OnAddedToStack();
  CalloutUI::HidePointers();
}

void NoxPopup::WindowReEntry() {
  Window::WindowReEntry();
  CalloutUI::HidePointers();
  // A popup above has put its own state into the shared HUD, so this one sends its stored state
  // again.
  UpdateHud();
}

void NoxPopup::SetupWindow() {
  // Only the first popup may save the HUD's flags, and it must do so before UpdateHud. A later one
  // would save the flags of the popup below it as the default.
  if (sPopupsOpen == 0) {
    const auto hud = MenuStore::Instance().GetState();
    sDefaultHudVisFlags = hud->HUDVisibilityFlags;
    sDefaultHudCurrencyFlags = hud->HUDCurrencyFlags;
  }
  ++sPopupsOpen;
  _isCounted = true;
  UpdateHud();
  Window::SetupWindow();
}

// A popup that closes before it was set up has not changed the HUD, and must not restore it.
void NoxPopup::TeardownWindow() {
  // Done even for a popup that was never counted, because SetHudState may have subscribed it
  // before its setup.
  RemoveBuildingUpdateListeners();
  if (_isCounted) {
    _isCounted = false;
    --sPopupsOpen;
    // With two popups open, closing one leaves the counter at 1, and the HUD stays with the
    // remaining popup.
    if (sPopupsOpen == 0) RestoreHUDVisibility();
  }
  Window::TeardownWindow();
}

void NoxPopup::OnDestroy() {
  // After an ordinary teardown the flag is already false, so the popup is not subtracted twice.
  if (std::exchange(_isCounted, false)) --sPopupsOpen;  // the object was destroyed without closing the window
}

void NoxPopup::CloseAllPopups() {
  engine::NotifyAll("NoxPopup.onCloseAllPopups", onCloseAllPopups);
  auto* windows = Hux::WindowManager::Instance();
  windows->CloseAll(QueltWindowLayer::Modal());
  windows->CloseAll(QueltWindowLayer::Popup(),
                    [] { engine::NotifyAll("NoxPopup.onCloseAllPopupsComplete", onCloseAllPopupsComplete); });
}

// ---- The HUD

void NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags flags, std::optional<HUDCurrencyFlags> currencies) {
  sDefaultHudVisFlags = flags;
  if (currencies) sDefaultHudCurrencyFlags = *currencies;
  // While a popup is open, the flags are only saved, for RestoreHUDVisibility to dispatch later.
  // Otherwise they must also reach the store, because the next popup's setup reads its defaults
  // from there.
  if (sPopupsOpen > 0) return;
  Dispatcher::Dispatch(SetHUDVisibilityFlags{flags});
  if (currencies) Dispatcher::Dispatch(SetHUDCurrencyFlags{*currencies});
}

void NoxPopup::SetHudState(HUDVisibilityFlags hudVisFlags, HUDCurrencyFlags hudCurrencyFlags, const std::string& title,
                           const std::string& subtitle, WindowHeaderMode mode, int level, float alpha,
                           const engine::Value& upgradeObject, const LeftButtonProps& leftButtonProps,
                           RightButtonMode rightButtonMode) {
  // Only stores the state. Nothing is shown until UpdateHud, which SetupWindow calls, so derived
  // classes call this first.
  _hudVisFlags = hudVisFlags;
  _hudCurrencyFlags = hudCurrencyFlags;
  _title = title;
  _subtitle = subtitle;
  _mode = mode;
  _level = level;
  _headerAlpha = alpha;
  _upgradeObject = upgradeObject;
  _leftButtonProps = leftButtonProps;
  _rightButtonMode = rightButtonMode;
  // A building's own name and level replace the title and level that were passed in. A null
  // building pointer counts as no building.
  if (const auto* building = _upgradeObject.GetIf<BuildingPtr>(); building && *building) {
    _level = (*building)->level;
    _title = LocalBuildingUtils::GetFlavorName(**building);
    AddBuildingUpdateListeners();
  }
}

void NoxPopup::SetHudState(HUDVisibilityFlags hudVisFlags, HUDCurrencyFlags hudCurrencyFlags,
                           const BuildingPtr& upgradeObject) {
  // A null pointer becomes an empty value, so that later checks for a building find none.
  const engine::Value value = upgradeObject ? engine::Value(upgradeObject) : engine::Value();
  SetHudState(hudVisFlags, hudCurrencyFlags, "", "", WindowHeaderMode::Title, /*level=*/-1, /*alpha=*/1, value);
}

void NoxPopup::UpdateHud() {
  UpdateHeader();
  Dispatcher::Dispatch(SetHUDVisibilityFlags{_hudVisFlags});
  Dispatcher::Dispatch(SetHUDCurrencyFlags{_hudCurrencyFlags});
}

void NoxPopup::UpdateHeader() {
  // The header is always sent as a whole, so the setters below change their fields and send the
  // others again as stored.
  Dispatcher::Dispatch(SetHUDHeaderState{_mode, _title, _subtitle, _level, _headerAlpha, _upgradeObject,
                                         _leftButtonProps, _rightButtonMode});
}

void NoxPopup::UpdateTitle(const std::string& title) {
  _title = title;
  UpdateHeader();
}

void NoxPopup::UpdateTitleAndSubtitle(const std::string& title, const std::string& subtitle) {
  UpdateTitleSubtitleAndLevel(title, subtitle, _level);
}

void NoxPopup::UpdateTitleSubtitleAndLevel(const std::string& title, const std::string& subtitle, int level) {
  _title = title;
  _subtitle = subtitle;
  _level = level;
  UpdateHeader();
}

void NoxPopup::UpdateLevel(int level) {
  _level = level;
  UpdateHeader();
}

void NoxPopup::UpdateHeaderAlpha(float alpha) {
  _headerAlpha = alpha;
  UpdateHeader();
}

void NoxPopup::UpdateLeftButton(const LeftButtonProps& buttonProps) {
  _leftButtonProps = buttonProps;
  UpdateHeader();
}

void NoxPopup::RestoreHUDVisibility() {
  Dispatcher::Dispatch(SetHUDVisibilityFlags{sDefaultHudVisFlags});
  Dispatcher::Dispatch(SetHUDCurrencyFlags{sDefaultHudCurrencyFlags});
  Dispatcher::Dispatch(SetHUDHeaderState{});
  // Reset only after the dispatches above, which still need the saved flags.
  sDefaultHudVisFlags = HUDVisibilityFlags::Default;
  sDefaultHudCurrencyFlags = HUDCurrencyFlags::Default;
}

// ---- Building in the header

void NoxPopup::AddBuildingUpdateListeners() {
  // Unsubscribes first, so that a repeated SetHudState does not make each event refresh the header
  // twice.
  RemoveBuildingUpdateListeners();
  auto* bases = Hux::Zentro::Hub::Find<BaseManager>();
  if (!bases) return;
  bases->onBuildingFinalized += {this, &NoxPopup::RefreshBuildingData};
  bases->onBuildingUpgradeStarted += {this, &NoxPopup::RefreshBuildingData};
}

void NoxPopup::RemoveBuildingUpdateListeners() {
  auto* bases = Hux::Zentro::Hub::Find<BaseManager>();
  if (!bases) return;
  bases->onBuildingFinalized -= {this, &NoxPopup::RefreshBuildingData};
  bases->onBuildingUpgradeStarted -= {this, &NoxPopup::RefreshBuildingData};
}

void NoxPopup::RefreshBuildingData(const BuildingPtr& building) {
  const auto* shownBuilding = _upgradeObject.GetIf<BuildingPtr>();
  // The events also report other buildings. Comparing the ids, not the pointers, also accepts a
  // new object for the shown building, which then replaces the stored one.
  if (!shownBuilding || (*shownBuilding)->entityId != building->entityId) return;
  _upgradeObject = building;
  _level = building->level;
  UpdateHeader();
}
