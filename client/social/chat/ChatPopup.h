#pragma once

#include "client/ui/kit/NoxPopup.h"

// The full-screen chat: modes, channels, messages and the input bar.
class ChatPopup : public NoxPopup {
 public:
  static constexpr const char* NAME = "ChatPopup";

  static void Open();                   // opens the last viewed channel
  static void OpenAtAllianceSearch();   // opens the search for alliances to join
  static void OpenAtAllianceDefault();  // opens the alliance's general channel
  static void OpenAtAllianceDonate();
  static void OpenAtAllianceHelp();
  static void OpenAtAllianceRallies();

  void WindowReEntry() override;
  void SetupWindow() override;
  void TeardownWindow() override;

 private:
  void Render();
};
