#pragma once

#include <memory>

#include "client/combat/hud/CombatStability.h"
#include "client/combat/hud/CombatWindow.h"
#include "client/ui/hud/SectorHUDButtons.h"
#include "toolkit/controls/Button.h"
#include "toolkit/text/Label.h"

// Shows the HUD that battles share with the rest of the game, or a quit button in battles that developers start. Also
// watches the connection to the battle's server.
class CombatUIWindow : public CombatWindow {
 public:
  static void Create(std::shared_ptr<Knob> simKnob);

  enum class Destination { Elsewhere, Home };
  // Calls `leave`, which takes the player elsewhere. During a campaign battle, asks the player first, because an
  // abandoned battle does not count. Players can return to all other battles.
  static void ConfirmLeaving(const Hux::Action<>& leave, Destination destination = Destination::Elsewhere);
  static bool IsLeaveQuestionOpen();
  static void CloseLeaveQuestion();  // call when the battle is over

  engine::Ref<toolkit::Button> QuitButtonListener;
  engine::Ref<toolkit::Label> DebugMapNameString;
  engine::Ref<engine::SceneObject> DebugDeployToggleButton;

  void SetupWindow() override;
  void GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) override;
  void OnQuitClicked();

  static void describe(auto& type) {
    Fields<&CombatUIWindow::QuitButtonListener, &CombatUIWindow::DebugMapNameString,
           &CombatUIWindow::DebugDeployToggleButton>(type);
  }

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  HomeButtonType GetHomeButtonType() const;
  void CreateSharedHUD();
  bool IsPingHigh() const;
  bool IsSyncMissing();

  CombatStability m_combatStability;
  float m_comSimErrorTimeout = 0;  // seconds for which a late sync tick still counts as a problem
};
