#pragma once

#include <string>

#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/view/ViewComponent.h"

// A line of the HUD that counts down to the beginning or the end of an event. The player can dismiss it.
class PersistentTickerUI : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  static std::string GetTickerLocalization(const PersistentTicker& ticker);
  static std::string GetEventName(const std::string& eventId);
  static std::string TimeLeft(const PersistentTicker& ticker);
  void OnClickAccept();
  void OnClickIgnore();

  ReactiveViewLayer::FromStore<TickerStore> tickers_{this};
};
