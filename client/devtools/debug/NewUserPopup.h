#pragma once

#include <string>

#include "client/core/runtime/Action.h"

// Asks who works on the game how a new player begins: so far only for his name.
struct NewUserPopup {
  // Name, faction, template and continent, each empty where the backend decides; and whether the tutorial comes.
  using CreateDelegate =
      Hux::Action<const std::string&, const std::string&, const std::string&, const std::string&, bool>;
  static void Show(const std::string& title, const std::string& startingText, const CreateDelegate& onConfirm);
};
