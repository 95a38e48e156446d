#pragma once

#include <string>

// Actions for a tap on a quest giver.

struct QuestGiverTapped {  // the model in the home base, or its bubble
  std::string questId;     // the giver's quest; may be empty
  std::string giverId;
};
struct QuestGiverUITapped {  // the giver's name on a screen
  std::string questId, giverId;
};
