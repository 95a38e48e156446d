#pragma once

#include "client/ui/hud/FoldStore.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/kit/FromScreen.h"

// What the HUD tells by itself at the top of the screen: battles that are worth watching, that the backend will soon be
// away, and one thing more: what is told in passing, else how long an event still takes, else the player's next goal. Who
// has just begun has goals before events. While the map tells of a place, all of it makes room for that.
class Announcements : public ReactiveViewLayer::View<> {
 public:
  static bool HasRoom();  // false: the map tells of a place, there

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnSoftMaintenance(bool) { MarkDirty(); }

  ReactiveViewLayer::FromStore<MenuStore> menu_{this};
  ReactiveViewLayer::FromStore<FoldStore> fold_{this};
  ReactiveViewLayer::FromStore<TickerStore> tickers_{this};
  FromScreen screen{this};
};
