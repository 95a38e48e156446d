#pragma once

#include "client/economy/tradingpost/TradingPostPopup.h"

// What the scholars ask for.
class TechTreeOrdersPopup : public TradingPostPopup {
 public:
  static Hux::WindowInfoPtr Open(const Building& building) {
    return TradingPostPopup::Open(building, "TechTreeOrdersPopup");
  }
  void TeardownWindow() override;
};
