#pragma once

#include "client/combat/hud/CombatStability.h"
#include "client/combat/hud/CombatWindow.h"
#include "client/ui/hud/SectorHUDButtons.h"
#include "toolkit/controls/Button.h"
#include "toolkit/text/Label.h"

// Has the HUD that a battle shares with the rest of the game, or, where developers begin battles, a way out. It also
// watches the connection to the battle's server.
class CombatUIWindow : public CombatWindow {
 public:
  static void Create(std::shared_ptr<Knob> simKnob) { Open("CombatUIWindow", std::move(simKnob)); }

  // Calls `leave`, which takes the player elsewhere. In the middle of a battle of his own he is asked first, and one that
  // he fights alone he gives up: then he sees its results before. These lead him home by themselves.
  enum class To { Elsewhere, Home };
  static void AskToLeave(const Hux::Action<>& leave, To place = To::Elsewhere);
  static void StopAsking();  // there is no battle any more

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
  void OnVictory() override { m_gameEnded = true; }

 private:
  HomeButtonType GetHomeButtonType() const;
  void CreateSharedHUD();
  static bool IsBackendAway();
  bool IsPingHigh() const;
  bool IsSyncMissing();

  CombatStability m_combatStability;
  float m_comSimErrorTimeout = 0;  // seconds for which the server's silence still counts
  bool m_gameEnded = false;
};
