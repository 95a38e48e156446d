#pragma once

#include <string>

struct DoUnlockSuccess {  // the player has it from now on
  std::string unlockId;
};
