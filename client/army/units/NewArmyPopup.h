#pragma once

#include "client/progression/levelups/CelebrationScreen.h"
#include "toolkit/text/Label.h"

// Tells the player that they can send one more army, or that a new commander has arrived.
class NewArmyPopup : public CelebrationScreen {
 public:
  static Hux::WindowInfoPtr Open(const Hux::Action<>& closeCallback = {}, bool isForCommander = false) {
    return Show("NewArmyPopup", isForCommander, closeCallback);
  }

  void SetupWindow() override;

  static void describe(auto& type) { Fields<&NewArmyPopup::TitleLabel, &NewArmyPopup::InfoLabel>(type); }

 private:
  engine::Ref<toolkit::Label> TitleLabel, InfoLabel;
};
