#pragma once

#include <cstdint>
#include <string>

#include "client/ui/view/Listening.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace Hux::Zentro {
struct LevelRewardsStatus;
}

// Celebrates what the player has achieved, with screens that wait until nothing else is open.
class CelebrationManager : public engine::Component, public Hux::Listening {
 public:
  static void Init();                     // call for each session, to celebrate levels and renown from then on
  static CelebrationManager* Instance();  // null before Init
  static void DisplayNewArmyScreen();     // celebrates that one more army can march

 private:
  void BeginSession();
  void OnLevelUpped(const Hux::Zentro::LevelRewardsStatus&);
  engine::Routine AwaitIdle();
  void DisplayLevelUpScreen();
  void OnChaseScoreChanged(const std::string& stat);
  void DisplayChaseScoreScreen();
  void DisplayChaseFeedback(const engine::Value&, const engine::Action<>& done);

  engine::RoutineHandle m_levelUpWait;
  int m_levelUpItem = -1, m_chaseQueueItem = -1;  // ids in UISurfaceQueueManager; -1: none
  std::int32_t m_chaseScore = 0;                  // the latest score
  std::int32_t m_oldChaseScore = 0;               // gains are counted from this score
  std::int64_t m_lastChaseUID = 0;                // uid of the player who last gained renown
};
