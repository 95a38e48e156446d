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

// Input for CombatRallySummaryMode.
struct CombatRallySummaryInit {
  std::shared_ptr<CombatLordContext> CombatContext;  // the finished battle, whose scene is still loaded
};

// The mode in which the player waits between two battles of a rally. It joins the player's next battle as soon as there
// is one, and keeps the battlefield loaded for it.
class CombatRallySummaryMode : public GameMode {
 public:
  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;  // throws without a CombatRallySummaryInit

  // Returns the id of the player's next battle in the rally, ignoring `shownCombats`; empty: there is none yet.
  static std::string FindNextLocalCombatOnHex(const RallySummaryState& rally,
                                              const std::vector<std::shared_ptr<const CombatInstanceData>>& battles,
                                              const std::set<std::string>& shownCombats);

 private:
  void JoinCombat(const std::string& battleKnobId);

  CombatRallySummaryInit m_init;
  bool m_hasJoinedCombat = false;
  std::set<std::string> m_known;  // battles to ignore: the finished one, and any that could not be joined
  ModeHud m_hud;
};

}  // namespace WylGameplay
