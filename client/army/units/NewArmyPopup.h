#pragma once

#include "client/progression/levelups/CelebrationScreen.h"

// Tells the player that one more of his armies can march.
class NewArmyPopup : public CelebrationScreen {
 public:
  static Hux::WindowInfoPtr Open(const Hux::Action<>& closeCallback = {}) {
    return Show("NewArmyPopup", {}, closeCallback);
  }
};
