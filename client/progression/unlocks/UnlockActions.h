#pragma once

#include <string>

struct DoUnlockSuccess {  // the player has just unlocked something
  std::string unlockId;
};
