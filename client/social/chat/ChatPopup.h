#pragma once

#include "client/ui/kit/NoxPopup.h"

// The chat on the whole screen: modes, channels, what was said there, and a place to write.
class ChatPopup : public NoxPopup {
 public:
  static void Open();                   // where the player was last
  static void OpenAtAllianceSearch();   // alliances to join
  static void OpenAtAllianceDefault();  // what members say
  static void OpenAtAllianceDonate();
  static void OpenAtAllianceHelp();
  static void OpenAtAllianceRallies();

  void WindowReEntry() override;
  void SetupWindow() override;
  void TeardownWindow() override;
  void OnBackClicked() override;  // an open message closes first

 private:
  void Render();
};
