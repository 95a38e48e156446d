#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/Window.h"
#include "engine/core/TypeName.h"

struct BuildingData;

// Base class of full-screen popups, which open on QueltWindowLayer::Popup(). The topmost popup determines what the HUD
// shows, and the title in the header. When the last popup closes, the HUD is restored.
//
//   void SetupWindow() override {
//     SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Default, "ID_STORAGE");
//     NoxPopup::SetupWindow();
//   }
class NoxPopup : public Hux::Window {
 public:
  using RightButtonMode = WindowHeader::Properties::RightButtonMode;
  using LeftButtonProps = std::optional<CTAButtonView::Properties>;

  // Opens a popup of class T, whose template has the same name. SetupWindow can read the data by InitData<...>().
  template <class T>
  static Hux::WindowInfoPtr Show(engine::Value data = {}, std::string_view opener = ".Open") {
    return Window::Show(QueltWindowLayer::Popup(), engine::TypeName<T>(), std::move(data), opener);
  }

  static void CloseAllPopups();                          // also closes all modals
  static inline Hux::Action<> onCloseAllPopups;          // called before CloseAllPopups closes anything
  static inline Hux::Action<> onCloseAllPopupsComplete;  // called once the last popup has closed

  // Sets what the HUD shows while no popup is open. Modes and scenes must use this in place of SetHUDVisibilityFlags,
  // which the closing of the last popup would undo. Without `currencies`, the shown currencies stay as they are.
  static void SetHudWithoutPopups(HUDVisibilityFlags flags, std::optional<HUDCurrencyFlags> currencies = {});

  void OnAddedToStack() override;
  void WindowReEntry() override;
  void SetupWindow() override;
  void TeardownWindow() override;

 protected:
  // Sets what UpdateHud will show. If `upgradeObject` is a building, its name and level are shown and kept up to date.
  void SetHudState(HUDVisibilityFlags hudVisFlags, HUDCurrencyFlags hudCurrencyFlags, const std::string& title,
                   const std::string& subtitle = {}, WindowHeaderMode mode = WindowHeaderMode::Title, int level = -1,
                   float alpha = 1, const engine::Value& upgradeObject = {},
                   const LeftButtonProps& leftButtonProps = {},
                   RightButtonMode rightButtonMode = RightButtonMode::Close);
  void SetHudState(HUDVisibilityFlags hudVisFlags, HUDCurrencyFlags hudCurrencyFlags,
                   const std::shared_ptr<BuildingData>& upgradeObject = {});
  void UpdateHud();

  void UpdateTitle(const std::string& title);
  void UpdateTitleAndSubtitle(const std::string& title, const std::string& subtitle);
  void UpdateTitleSubtitleAndLevel(const std::string& title, const std::string& subtitle, int level);
  void UpdateLevel(int level);
  void UpdateHeaderAlpha(float alpha);
  void UpdateLeftButton(const LeftButtonProps& buttonProps);
  void UpdateHeader();

  virtual void RestoreHUDVisibility();  // called after the last popup has closed

  void OnDestroy() override;

 private:
  void AddBuildingUpdateListeners();
  void RemoveBuildingUpdateListeners();
  void RefreshBuildingData(const std::shared_ptr<BuildingData>& building);

  HUDVisibilityFlags _hudVisFlags = HUDVisibilityFlags::None;
  HUDCurrencyFlags _hudCurrencyFlags = HUDCurrencyFlags::None;
  std::string _title, _subtitle;
  int _level = -1;  // -1: none is shown
  float _headerAlpha = 1;
  engine::Value _upgradeObject;
  LeftButtonProps _leftButtonProps;
  RightButtonMode _rightButtonMode = RightButtonMode::Close;
  WindowHeaderMode _mode = WindowHeaderMode::Title;
  bool _isCounted = false;

  // What the HUD shows once the last popup has closed.
  static inline HUDVisibilityFlags sDefaultHudVisFlags = HUDVisibilityFlags::Default;
  static inline HUDCurrencyFlags sDefaultHudCurrencyFlags = HUDCurrencyFlags::Default;
  static inline int sPopupsOpen = 0;
};
