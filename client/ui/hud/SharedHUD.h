#pragma once

#include <vector>

#include "client/sdk/goods/RedeemerItem.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/SectorHUDButtons.h"
#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/kit/FromScreen.h"

struct SharedHUDProperties : ReactiveViewLayer::GameObjectProperties {
  bool isWorldMode = false;
  HomeButtonType homeButtonType = HomeButtonType::World;
};

// The HUD that all modes of the game share. Also controls the background of screens that cover the scene, and asks
// before the player leaves the game.
class SharedHUD : public ReactiveViewLayer::View<SharedHUDProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  ReactiveViewLayer::ElementPtr Header() const;
  void UpdateBackdrop();
  void OnSoftMaintenance(bool) { MarkDirty(); }
  void OnRewarded(const std::vector<Hux::Zentro::RedeemerItem>& rewards);  // shows rewards for an accepted invitation

  ReactiveViewLayer::FromStore<MenuStore> menu_{this};
  ReactiveViewLayer::FromStore<TickerStore> tickers_{this};
  FromScreen screen{this};
  HUDVisibilityFlags backdrop_ = HUDVisibilityFlags::None;
};
