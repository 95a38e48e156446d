#include "client/progression/levelups/CelebrationManager.h"

#include "client/army/units/NewArmyPopup.h"
#include "client/ui/UISurfaceQueueManager.h"

void CelebrationManager::DisplayNewArmyScreen() {
  constexpr float kPatience = 900;  // in seconds
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (!surfaces) return;
  surfaces->Add([](const engine::Value&, const engine::Action<>& done) { NewArmyPopup::Open(done); }, 0, kPatience);
}
