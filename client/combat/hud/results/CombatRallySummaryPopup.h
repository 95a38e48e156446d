#pragma once

#include <string>

#include "client/combat/session/CombatModeInit.h"
#include "client/ui/kit/NoxPopup.h"

// Shows the state of the rally whose battle the player has joined, over the battlefield. While it is open, the battle's
// own HUD is hidden.
class CombatRallySummaryPopup : public NoxPopup {
 public:
  static void Open();
  static bool IsShowing() { return isShowing_; }  // stays true while it closes only to reopen

  void SetupWindow() override;
  void TeardownWindow() override;
  void WindowReEntry() override;

 private:
  void InitControllerView();
  void SetListening(bool isListening);
  void HandleCombatShutdown(const CombatShutdown&);
  void OnStackChanged(const Hux::WindowLayer* layer);
  void OnCloseAllPopups();
  static void Reopen();

  static inline bool isShowing_ = false;
  static inline std::string modeWhenClosed_;  // the game mode in which all popups were closed
  bool willReopen = false;
};
