#pragma once

#include "client/store/StoreManager.h"
#include "client/ui/kit/NoxPopup.h"

// Action: whether the store is drawn. What covers it wholly switches it off, after `delay` seconds.
struct SetShopRendering {
  bool rendering;
  float delay = 0;
};

// Where the player buys.
class StoreWindow : public NoxPopup {
 public:
  // Scrolls there when it is open already.
  static void Open(bool debugMode, StoreTab defaultTab);
};
