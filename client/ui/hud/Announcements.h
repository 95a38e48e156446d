#pragma once

#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/kit/FromScreen.h"

// Announcements at the top of the screen: battles worth watching, upcoming maintenance of the backend, and the
// remaining time of an event.
class Announcements : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnSoftMaintenance(bool) { MarkDirty(); }

  ReactiveViewLayer::FromStore<MenuStore> menu_{this};
  ReactiveViewLayer::FromStore<TickerStore> tickers_{this};
  FromScreen screen{this};
};
