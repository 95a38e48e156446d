#pragma once

#include "client/progression/levelups/CelebrationScreen.h"

// Tells the player that they can send one more army, or that a new commander has arrived.
class NewArmyPopup : public CelebrationScreen {
 public:
  static Hux::WindowInfoPtr Open(const Hux::Action<>& closeCallback = {}) {
    return Show("NewArmyPopup", {}, closeCallback);
  }
};
