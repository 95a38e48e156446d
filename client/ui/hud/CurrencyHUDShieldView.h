#pragma once

#include "client/ui/view/ViewComponent.h"

// Shows how long the player's base is still safe from attacks.
class CurrencyHUDShieldView : public ReactiveViewLayer::View<> {
 public:
  enum class ShieldStatus { inactive, notValid, active };

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnTap();
};
