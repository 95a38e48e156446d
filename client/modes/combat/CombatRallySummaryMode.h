#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "client/modes/GameMode.h"
#include "client/modes/ModeHud.h"

struct CombatInstanceData;
struct RallySummaryState;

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

  // The id of the player's next battle in that rally; empty: there is none yet.
  static std::string FindNextLocalCombatOnHex(const RallySummaryState& rally,
                                         const std::vector<std::shared_ptr<const CombatInstanceData>>& battles,
                                         const std::set<std::string>& known);

 private:
  void JoinCombat(const std::string& battleKnobId);

  CombatRallySummaryInit m_init;
  bool m_hasJoinedCombat = false;
  std::set<std::string> m_known;  // the battle that is over, and what was announced and is not there
  ModeHud m_hud;
};

}  // namespace WylGameplay
