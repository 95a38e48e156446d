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
  static constexpr float kElementHeight = 50, kScrollerViewWidth = 902, kScrollViewHeight = 494;

  ReactiveViewLayer::ElementPtr Render() override;
};
