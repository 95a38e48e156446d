#pragma once

#include "client/economy/tradingpost/TradingPostPopup.h"

// The window with the scholars' orders.
class TechTreeOrdersPopup : public TradingPostPopup {
 public:
  static Hux::WindowInfoPtr Open(const Building& building) {
    return TradingPostPopup::Open(building, "TechTreeOrdersPopup");
  }
  void TeardownWindow() override;
};
