#pragma once

#include <memory>
#include <string>

#include "client/rules/RACRefreshingManager.h"

// Loads texts that were added or changed after the release. They override those that ship with the game.
class PyxLocalizationManager : public RACRefreshingManager {
 public:
  PyxLocalizationManager();
  static PyxLocalizationManager* Instance();       // null without a hub
  static void InjectCSV(const std::string& path);  // adds the texts of a file

 protected:
  void FinalizeLoadData(const std::shared_ptr<const void>&) override {}  // texts take effect as soon as they are read
};
