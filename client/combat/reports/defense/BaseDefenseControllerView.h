#pragma once

#include "client/combat/reports/defense/BaseDefenseStore.h"
#include "client/ui/view/ViewComponent.h"

// Popup with the health of the gate and its turrets, and the gate's defenders. A tap on the gate opens it.
class BaseDefenseControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<BaseDefense::BaseDefenseStore> defense{this};
};
