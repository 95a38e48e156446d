#pragma once

#include <string>

// The way into the screens of quests.
struct QuestingUI {
  // How the camera comes to somebody who gives quests: 1 to 3 in a moment, under a picture, a colour or a panel that
  // passes; 4 by itself, while the screen fades over; 0 at once; others by itself.
  static inline int TransitionMode = 4;
  static inline bool TransitionModeCycle = false;  // each time in another way

  // The camera is there: what the quest is about, if the player has not heard that yet, or how far he is.
  static void HandleQuest(const std::string& questId, const std::string& giverId, const std::string& focusKey);
  static void HandleQuestSelection(const std::string& questId, const std::string& giverId);  // sends the camera there
  static void ShowQuestingFlavourUIPopup(const std::string& questId, const std::string& focusKey);
  static void ShowQuestingSummaryUIPopup(const std::string& questId, const std::string& focusKey);
  static float GetQuestUiDelayDuration();  // how long screens wait for the camera, in seconds
};
