#pragma once

#include "client/ui/kit/NoxPopup.h"

// The full-screen chat: modes, channels, messages and the input bar.
class ChatPopup : public NoxPopup {
 public:
  static void Open();                   // at the channel that was open last
  static void OpenAtAllianceSearch();   // at the search for alliances to join
  static void OpenAtAllianceDefault();  // at the alliance's general channel
  static void OpenAtAllianceDonate();
  static void OpenAtAllianceHelp();
  static void OpenAtAllianceRallies();

  void WindowReEntry() override;
  void SetupWindow() override;
  void TeardownWindow() override;

 private:
  void Render();
};
