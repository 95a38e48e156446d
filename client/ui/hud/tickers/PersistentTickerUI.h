#pragma once

#include <string>

#include "client/ui/hud/tickers/TickerStore.h"
#include "client/ui/view/ViewComponent.h"

// A line of the HUD: how long an event still takes, or until it begins. It stays until then, or until the player has
// enough of it.
class PersistentTickerUI : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  static std::string GetTickerLocalization(const PersistentTicker& ticker);
  static std::string GetEventName(const std::string& eventId);
  std::string TimeLeft() const;
  void OncePerSecond();
  void OnClickAccept();
  void OnClickIgnore();

  ReactiveViewLayer::FromStore<TickerStore> tickers_{this};
  ReactiveViewLayer::Child<toolkit::Label> timeLabel{this, "TimeLabel"};
};
