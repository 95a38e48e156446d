#pragma once

#include <memory>
#include <string>

#include "client/modes/GameMode.h"
#include "client/modes/ModeHud.h"

namespace WylGameplay {

class CombatLordContext;

// What the mode between two battles of a rally begins with.
struct CombatRallySummaryInit {
  std::shared_ptr<CombatLordContext> CombatContext;  // the battle that is over; its ground is still seen
};

// The mode in which the player waits between two battles of a rally. It takes him into the next one as soon as there is
// one for him, and keeps the ground for it.
class CombatRallySummaryMode : public GameMode {
 public:
  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;  // throws without a CombatRallySummaryInit

 private:
  std::string FindNextLocalCombat() const;  // empty: there is none yet
  bool IsNew(const std::string& battleKnobId) const;
  void JoinCombat(const std::string& battleKnobId);

  CombatRallySummaryInit m_init;
  bool m_hasJoinedCombat = false;
  std::string missingBattle_;  // that was announced, and is not there
  ModeHud hud_;
};

}  // namespace WylGameplay
