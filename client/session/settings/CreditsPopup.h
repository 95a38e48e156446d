#pragma once

#include "client/session/settings/SettingsPage.h"
#include "client/ui/view/ViewComponent.h"

// Lists everyone who made the game, and the software that it is built on.
class CreditsPopup : public SettingsPage {
 public:
  static void Open() { Show<CreditsPopup>(); }

  void SetupWindow() override;
};

struct CreditsPopupControllerView : ReactiveViewLayer::View<> {
  static constexpr float kElementHeight = 50, kScrollerViewWidth = 902, kScrollViewHeight = 494;

  ReactiveViewLayer::ElementPtr Render() override;
};
