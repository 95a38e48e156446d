#pragma once

#include <memory>

#include "client/combat/session/SimEventDispatcher.h"
#include "client/kernel/GameFlowEvents.h"
#include "client/ui/window/Window.h"

// Lies over a battlefield, for what belongs to its units.
class HealthBarWindow : public Hux::Window, public WylCommon::IGameFlowEarlobe, public ISimEventEarlobe {
 public:
  struct HealthBarInitInfo {
    std::shared_ptr<WylCombatSim::SimContextKnob> simKnob;
  };

  static void Create(std::shared_ptr<WylCombatSim::SimContextKnob> simKnob);
  static HealthBarWindow* Instance();  // that of the latest battle; null without any

  void SetupWindow() override;
  void GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) override;
  void SimEvent_Hear(WylCombatSim::SimContextKnob& simKnob, const WylCombatSim::SimEvent& simEvent) override;

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  std::shared_ptr<WylCombatSim::SimContextKnob> m_simKnob;
};
