#pragma once

#include <memory>
#include <string>

#include "client/combat/session/SimEventDispatcher.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/ui/window/Window.h"

namespace WylGameplay {
class CombatLordContext;
}

// Base class of the windows that cover a battlefield during a battle. The previous battle's windows may still be fading
// out while the next battle's are already open.
class CombatWindow : public Hux::Window, public WylCommon::IGameFlowEarlobe, public ISimEventEarlobe {
 public:
  using Knob = WylCombatSim::SimContextKnob;

  void SetupWindow() override;
  void CloseWindow() override;  // closes only this battle's window
  void GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) override;
  void SimEvent_Hear(Knob& simKnob, const WylCombatSim::SimEvent& simEvent) override;

 protected:
  static void Open(const std::string& name, std::shared_ptr<Knob> simKnob);

  void OnCreate() override;
  void OnDestroy() override;

  virtual void OnBattleOver() {}  // called once, when this battle is certainly over
  void CheckForEnd();             // calls OnBattleOver if the battle's lifecycle says that it is over
  bool IsOver() const { return m_isOver; }
  void SetPanelAlpha(float alpha);
  std::shared_ptr<WylGameplay::CombatLordContext> Context() const;  // the battle's lifecycle; null after its end

  std::shared_ptr<Knob> m_simKnob;  // battle that this window shows

 private:
  void NotifyBattleOver();

  bool m_isOver = false;  // OnBattleOver was called
};
