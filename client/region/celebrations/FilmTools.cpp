/*
 * Puts films and celebrations into the developer menu so that they can be replayed at will. The
 * entries are static objects; their functions fetch RegionManager or CinematicManager at the time
 * of the call, which keeps them independent of the order in which statics are constructed.
 */
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/region/celebrations/StrongholdUnlockCelebrationController.h"
#include "client/region/RegionManager.h"
#include "client/startup/cinematics/CinematicManager.h"
#include "engine/gui/DevMenu.h"

// Developer menu entries for films that a player sees at most once.

static const engine::DevMenu newArmy("Films/A new army", [] { SkyreaverUnlockCelebrationController::Celebrate(1); });
// Without a town or its controller, choosing this entry has no effect.
static const engine::DevMenu commons("Films/The commons opens", [] {
  const RegionManager* region = RegionManager::Instance();
  auto* feast = region ? region->StrongholdUnlockCelebrationController() : nullptr;
  if (feast) feast->StartCelebration({}, {});
});
static const engine::DevMenu townPan("Films/The town", [] {
  WylApp::CinematicManager::Instance().Play(WylApp::CinematicManager::Instance().REGION_PAN_CINE_01);
});
// Plays one film per call and keeps its place between calls. The third call has count 2 and plays
// 03; the seventh has count 6, and 6 % 6 = 0 starts over with 01.
static const engine::DevMenu challengers("Films/Next of the herald", [] {
  static int playedCount = 0;
  const WylApp::CinematicManager& films = WylApp::CinematicManager::Instance();
  const std::string* all[] = {&films.CHALLENGER_UNLOCK_CINE_01, &films.CHALLENGER_UNLOCK_CINE_02,
                              &films.CHALLENGER_UNLOCK_CINE_03, &films.CHALLENGER_UNLOCK_CINE_04,
                              &films.CHALLENGER_UNLOCK_CINE_05, &films.CHALLENGER_UNLOCK_CINE_06};
  WylApp::CinematicManager::Instance().Play(*all[playedCount++ % std::size(all)]);
});
