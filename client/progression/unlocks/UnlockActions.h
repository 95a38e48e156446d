#pragma once

#include <string>

struct DoUnlockSuccess {  // the player has just unlocked it
  std::string unlockId;
};
