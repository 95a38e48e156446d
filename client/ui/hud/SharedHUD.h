#pragma once

#include "client/ui/hud/HUDFlags.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/ViewComponent.h"

enum class HomeButtonType { World, Region, Campaign, AvE };  // where the button between base and map leads

struct SharedHUDProperties : ReactiveViewLayer::GameObjectProperties {
  bool isWorldMode = false;
  HomeButtonType homeButtonType = HomeButtonType::World;
};

// The HUD that all modes of the game have in common. It also sees to what is behind screens that cover the scene.
class SharedHUD : public ReactiveViewLayer::View<SharedHUDProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { MenuStore::Instance().onChanged += {this, &SharedHUD::UpdateBackdrop}; }
  void ComponentWillUnmount() override { MenuStore::Instance().onChanged -= {this, &SharedHUD::UpdateBackdrop}; }

 private:
  void OnHomeButton();
  void UpdateBackdrop();

  ReactiveViewLayer::FromStore<MenuStore> menu_{this};
  HUDVisibilityFlags backdrop_ = HUDVisibilityFlags::None;
};
