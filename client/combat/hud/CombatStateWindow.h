#pragma once

#include <cstdint>

#include "client/combat/hud/CombatWindow.h"

// The HUD of a battle: who fights, the clock, and what has just begun. When the battle is over, it fades, shows the
// results and tells the battle's lifecycle when the player has seen them.
class CombatStateWindow : public CombatWindow {
 public:
  static void Create(std::shared_ptr<Knob> simKnob) { Open("CombatStateWindow", std::move(simKnob)); }
  static CombatStateWindow* Instance();  // that of the latest battle; null without any

  static void UpdatePlayer(std::int32_t playerIndex);  // something about him has changed
  // `initInfo` has the results, a std::shared_ptr<CombatResultsWidgetInfo>. Another battle's are not for this window.
  void CombatEnded(const Knob& simKnob, const Hux::WindowInitInfoPtr& initInfo);

  void SetupWindow() override;

 protected:
  void OnDestroy() override;

 private:
  void ShowResults(const Hux::WindowInitInfoPtr& initInfo);
  engine::Routine FadeAway();

  bool m_gameEnded = false;
  bool m_delayedCloseStarted = false;
  bool m_exitCombatOnDestroy = false;  // it closes by itself, as nobody shows results
  bool m_combatExited = false;
};
