#pragma once

#include "client/progression/levelups/CelebrationScreen.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "toolkit/text/Label.h"

struct OnLevelUpPopupClosed {};  // an action

// The player has risen a level, and sees what that brings.
class LevelUpPopup : public CelebrationScreen {
 public:
  static Hux::WindowInfoPtr Open(const Hux::Zentro::LevelUpNode& levelUp, const Hux::Action<>& closeCallback);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&LevelUpPopup::LevelLabel, &LevelUpPopup::LevelUpLabel, &LevelUpPopup::RewardGrid>(type);
  }

 private:
  engine::Ref<toolkit::Label> LevelLabel, LevelUpLabel;
  engine::Ref<engine::SceneObject> RewardGrid;
};
