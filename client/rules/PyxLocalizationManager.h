#pragma once

#include "client/rules/RACRefreshingManager.h"

// Texts that come after the game was shipped. They join those of the player's language, and win.
class PyxLocalizationManager : public RACRefreshingManager {
 public:
  PyxLocalizationManager();
  static PyxLocalizationManager* Instance();  // null without a hub

 protected:
  void FinalizeLoadData(const std::shared_ptr<const void>&) override {}  // texts are in use once they are read
};
