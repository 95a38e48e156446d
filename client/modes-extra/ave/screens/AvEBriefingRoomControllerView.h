#pragma once

#include "client/ui/view/ViewComponent.h"

// Where runs are begun, and entered.
class AvEBriefingRoomControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;
};
