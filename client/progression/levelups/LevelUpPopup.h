/*
 * Declares the level-up popup, a CelebrationScreen that gets its content from a LevelUpNode.
 */
#pragma once

#include "client/progression/levelups/CelebrationScreen.h"
#include "client/sdk/rewards/LevelRewardsManager.h"
#include "toolkit/text/Label.h"

// Dispatched after the popup's close callback; it carries no data.
struct OnLevelUpPopupClosed {};

// Celebrates the player's new level, and shows its rewards.
class LevelUpPopup : public CelebrationScreen {
 public:
  // `closeCallback` may be empty; OnLevelUpPopupClosed is dispatched in either case.
  static Hux::WindowInfoPtr Open(const Hux::Zentro::LevelUpNode& levelUp, const Hux::Action<>& closeCallback);

  void SetupWindow() override;

  static void describe(auto& type) {
    Fields<&LevelUpPopup::LevelLabel, &LevelUpPopup::LevelUpLabel, &LevelUpPopup::RewardGrid>(type);
  }

 private:
  engine::Ref<toolkit::Label> LevelLabel, LevelUpLabel;
  engine::Ref<engine::SceneObject> RewardGrid;
};
