#pragma once

#include <string>

// Opens the quest screens.
struct QuestingUI {
  // How the camera moves to a quest giver. 0: immediately; 1 to 3: quickly, while a picture, a color or a wipe covers
  // the screen; 4: a flight with a crossfade; others: a plain flight.
  static inline int TransitionMode = 4;
  static inline bool TransitionModeCycle = false;  // uses the next mode at each camera move

  // Opens a new quest's introduction, or an accepted quest's summary. `focusKey` is the key of the camera's focus on
  // the giver, which the screen releases at its end.
  static void HandleQuest(const std::string& questId, const std::string& giverId, const std::string& focusKey);
  // Moves the camera to the giver of an active quest, which also opens the quest.
  static void HandleQuestSelection(const std::string& questId, const std::string& giverId);
  static void ShowQuestingFlavourUIPopup(const std::string& questId, const std::string& focusKey);
  static void ShowQuestingSummaryUIPopup(const std::string& questId, const std::string& focusKey);
  static float GetQuestUiDelayDuration();  // how long screens wait for the camera, in seconds
};
