/*
 * Shows a level-up and its rewards in a celebration screen, and announces when the popup has
 * closed. Open() passes the level-up as window data, from which SetupWindow() fills the labels and
 * the grid.
 */
#include "client/progression/levelups/LevelUpPopup.h"

#include "client/fx/AudioManager.h"
#include "client/progression/levelups/LevelRewardsUtils.h"
#include "client/rules/data/GameData.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/view/Dispatcher.h"

REGISTER_CLASS(LevelUpPopup, CelebrationScreen);

Hux::WindowInfoPtr LevelUpPopup::Open(const Hux::Zentro::LevelUpNode& levelUp, const Hux::Action<>& closeCallback) {
  // Runs the caller's callback before the event, so listeners find its work done. The callback is
  // captured by value because it runs long after Open() has returned.
  return Show("LevelUpPopup", levelUp, [closeCallback] {
    if (closeCallback) closeCallback();
    ReactiveViewLayer::Dispatcher::Dispatch(OnLevelUpPopupClosed());
  });
}

void LevelUpPopup::SetupWindow() {
  CelebrationScreen::SetupWindow();
  const auto* levelUp = FindInitData<Hux::Zentro::LevelUpNode>();
  // The base is already set up, so a tap closes the popup even without data.
  if (!levelUp) return;
  // NewLevel also counts sublevels, so it is translated to the level that players know.
  LevelLabel->SetText(std::to_string(LevelRewardsUtils::GetRealLevelFromLevelIndex(levelUp->NewLevel)));
  LevelUpLabel->SetText(levelUp->IsSublevel ? "ID_REACH_SUBLEVEL_LABEL" : "ID_LEVELUP_LABEL");
  const auto rewards = ClientRedeemerUtils::ToRedeemerObjects(levelUp->Rewards);
  for (const RedeemerObject& reward : ClientRedeemerUtils::ToDisplayableList(rewards)) {
    CostButton* button = CostItemFactory::AddCostItem(
        *RewardGrid, CostButton::InitData(reward, CostButton::LabelStyle::Reward), /*useGoTo=*/true);
    button->ShowGlare();
    button->DisableFinderButton();
  }
  WylGameplay::AudioManager::Play("ui_player_levelup");
}
