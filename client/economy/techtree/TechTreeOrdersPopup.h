#pragma once

#include "client/economy/tradingpost/TradingPostPopup.h"

// The window with the scholars' orders, which works like the window of a trading post.
class TechTreeOrdersPopup : public TradingPostPopup {
 public:
  static Hux::WindowInfoPtr Open(const Building& building) {
    return TradingPostPopup::Open(building, "TechTreeOrdersPopup");
  }
  void TeardownWindow() override;
};
