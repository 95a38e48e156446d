/*
 * Adds entries to the developer menu that start celebrations and cinematics on demand. Each entry
 * is a static object with a function, and the managers are looked up inside that function, so none
 * of them has to exist while the statics are constructed.
 */
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/region/celebrations/StrongholdUnlockCelebrationController.h"
#include "client/region/RegionManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "engine/gui/DevMenu.h"

// Developer menu entries for cinematics that a player sees at most once.

static const engine::DevMenu newArmy("Cinematics/A new army",
                                     [] { SkyreaverUnlockCelebrationController::Celebrate(1); });
// Does nothing outside the town, where there is no RegionManager or no controller.
static const engine::DevMenu commons("Cinematics/The commons opens", [] {
  const RegionManager* region = RegionManager::Instance();
  auto* celebration = region ? region->StrongholdUnlockCelebrationController() : nullptr;
  if (celebration) celebration->StartCelebration({}, {});
});
static const engine::DevMenu townPan("Cinematics/The town", [] {
  WylApp::CinematicManager::Instance().Play(WylApp::CinematicManager::Instance().REGION_PAN_CINE_01);
});
// The counter outlives the call, so repeated use steps through the six cinematics: counts 0 to 5
// play 01 to 06, and count 6 gives 6 % 6 = 0, which is 01 again.
static const engine::DevMenu challengers("Cinematics/Next about the herald", [] {
  static int playedCount = 0;
  const WylApp::CinematicManager& cinematics = WylApp::CinematicManager::Instance();
  const std::string* all[] = {&cinematics.CHALLENGER_UNLOCK_CINE_01, &cinematics.CHALLENGER_UNLOCK_CINE_02,
                              &cinematics.CHALLENGER_UNLOCK_CINE_03, &cinematics.CHALLENGER_UNLOCK_CINE_04,
                              &cinematics.CHALLENGER_UNLOCK_CINE_05, &cinematics.CHALLENGER_UNLOCK_CINE_06};
  WylApp::CinematicManager::Instance().Play(*all[playedCount++ % std::size(all)]);
});
