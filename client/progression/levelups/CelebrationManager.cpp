#include "client/progression/levelups/CelebrationManager.h"

#include "client/army/units/NewArmyPopup.h"
#include "client/progression/levelups/LevelUpPopup.h"
#include "client/sdk/hub/Hub.h"
#include "client/ui/UISurfaceQueueManager.h"

using Hux::Zentro::LevelRewardsManager;
using Hux::Zentro::LevelRewardsStatus;
using Hux::Zentro::LevelUpNode;

// Of several levels at once the player sees the highest one.
static void ShowLevelUp(const engine::Value&, const engine::Action<>& done) {
  auto* levels = Hux::Zentro::Hub::Find<LevelRewardsManager>();
  std::optional<LevelUpNode> highest;
  while (levels) {
    auto next = levels->GetNextLevelUp(LevelRewardsStatus::DefaultCategory);
    if (!next) break;
    highest = std::move(next);
  }
  highest && highest->NewLevel >= 2 ? void(LevelUpPopup::Open(*highest, done)) : done();
}

static void OnLevelUpped(const LevelRewardsStatus&) {
  constexpr float kQuiet = 1;  // seconds in which the player does nothing else
  auto* surfaces = UISurfaceQueueManager::Instance();
  const auto* levels = Hux::Zentro::Hub::Find<LevelRewardsManager>();
  if (!surfaces || !levels || levels->LevelUpQueue.empty()) return;
  surfaces->Add(&ShowLevelUp, kQuiet, UISurfaceQueueManager::kNoTimeout, {},
                UISurfaceQueueManager::TriggerFlags::WaitForIdleView);
}

void CelebrationManager::Init() {
  auto* levels = Hux::Zentro::Hub::Find<LevelRewardsManager>();
  if (!levels) return;
  levels->OnLevelChange -= &OnLevelUpped;  // it may be the same as before
  levels->OnLevelChange += &OnLevelUpped;
}

void CelebrationManager::DisplayNewArmyScreen() {
  constexpr float kPatience = 900;  // in seconds
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (!surfaces) return;
  surfaces->Add([](const engine::Value&, const engine::Action<>& done) { NewArmyPopup::Open(done); }, 0, kPatience);
}
