#pragma once

#include "client/combat/session/CombatModeInit.h"
#include "client/ui/kit/NoxPopup.h"

// Shows how the rally stands whose battle the player has joined, over the field. While it is there, the battle's own
// HUD is not.
class CombatRallySummaryPopup : public NoxPopup {
 public:
  static void Open();
  static bool IsShowing() { return isShowing_; }  // also while it only makes way for a moment

  void SetupWindow() override;
  void TeardownWindow() override;
  void WindowReEntry() override;

 private:
  void InitControllerView();
  void Listen(bool isListening);
  void HandleCombatShutdown(const CombatShutdown&);
  void OnStackChanged(const Hux::WindowLayer* layer);
  void OnCloseAllPopups();
  static void Reopen();

  static inline bool isShowing_ = false;
  bool willReopen = false;
};
