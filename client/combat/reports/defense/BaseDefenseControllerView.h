#pragma once

#include "client/combat/reports/defense/BaseDefenseStore.h"
#include "client/ui/view/ViewComponent.h"

// The popup with what is left of the gate and the turrets, and who defends them. A tap on the gate opens it.
class BaseDefenseControllerView : public ReactiveViewLayer::View<> {
 public:
  static void Open();

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<BaseDefense::BaseDefenseStore> defense{this};
};
