#pragma once

#include "client/ui/hud/FoldStore.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/kit/FromScreen.h"

// Announcements at the top of the screen: battles worth watching, upcoming maintenance of the backend, and one more
// line. That line shows the remaining time of an event, or else the player's next goal; new players see goals before
// events. It is hidden while a ticker runs, and while the map shows details of a place.
class Announcements : public ReactiveViewLayer::View<> {
 public:
  static bool HasRoom();  // false while the map shows details of a place there

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnSoftMaintenance(bool) { MarkDirty(); }

  ReactiveViewLayer::FromStore<MenuStore> menu_{this};
  ReactiveViewLayer::FromStore<FoldStore> fold_{this};
  ReactiveViewLayer::FromStore<TickerStore> tickers_{this};
  FromScreen screen{this};
};
