#pragma once

#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewComponent.h"

// Lists everyone who made the game, and the software that it is built on.
class CreditsPopup : public NoxPopup {
 public:
  static void Open() { Show<CreditsPopup>(); }

  void SetupWindow() override;
};

struct CreditsPopupControllerView : ReactiveViewLayer::View<> {
  static constexpr float kRowHeight = 50, kScrollerViewWidth = 1304, kScrollViewHeight = 542;

  ReactiveViewLayer::ElementPtr Render() override;
};
