#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "client/combat/session/CombatModeInit.h"
#include "client/fx/AudioCombatMusic.h"
#include "client/modes/GameMode.h"

namespace WylGameplay {

class CombatLordContext;

// The mode of a battle; it needs a CombatModeInit. When the battle is over, or cannot start, it leads back to where the
// player came from.
class CombatMode : public GameMode {
 public:
  using eEnteredFrom = WylGameplay::eEnteredFrom;
  eEnteredFrom EnteredFrom() const { return m_enteredFrom; }
  // Whether the player waits for the rally's next battle after this one.
  static bool ShouldTransitionToRallySummary(const CombatLordContext& context);

  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine Prepare(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine Cleanup(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  void Register(TransitionStatePtr state) override;

 private:
  static std::shared_ptr<CombatModeInit> FindInitData(const TransitionState& state);  // null if missing or incomplete
  Routine CreateContext(TransitionStatePtr state);
  int GetTransitionError(const TransitionState& state) const;  // 0: the battle can be shown
  void ExitCombatMode();
  void ExitToWorld();
  std::shared_ptr<CombatLordContext> LeaveBattle();  // returns the battle, whose scene is still loaded; null: none
  void startAudio();
  void stopAudio(std::string_view toMode);

  std::unique_ptr<AudioCombatMusic> m_combatMusic;
  eEnteredFrom m_enteredFrom = eEnteredFrom::None;
  std::int32_t m_positionHash = 0;
  int m_sequenceId = -1;  // ID of the pause that keeps other screens, such as offers, away from the battle; -1: none
  int m_transitionError = 0;
  std::shared_ptr<CombatLordContext> combatContext;
  std::shared_ptr<CombatLordContext> transitionOutCombatContext;  // the battle that is being left
};

}  // namespace WylGameplay
