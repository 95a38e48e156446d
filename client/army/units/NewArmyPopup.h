#pragma once

#include "client/progression/levelups/CelebrationScreen.h"

// Tells the player that they can send out one more army.
class NewArmyPopup : public CelebrationScreen {
 public:
  static Hux::WindowInfoPtr Open(const Hux::Action<>& closeCallback = {}) {
    return Show("NewArmyPopup", {}, closeCallback);
  }
};
