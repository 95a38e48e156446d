#pragma once

#include <string>

// The player wants to see somebody who gives quests.

struct QuestGiverTapped {  // in his town, or the bubble over him
  std::string questId;     // that he has for the player; or empty
  std::string giverId;
};
struct QuestGiverUITapped {  // his name on a screen
  std::string questId, giverId;
};
