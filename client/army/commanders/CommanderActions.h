#pragma once

#include <string>
#include <utility>

// Actions that notify the tutorial of what the player opens. The action that moves the camera to a commander is in
// WorldCameraActions.h.

struct OpenedCommanderInfoPopup {
  explicit OpenedCommanderInfoPopup(std::string commanderId) : commanderId(std::move(commanderId)) {}
  std::string commanderId;
};
struct CommanderListPopupIntended {};  // the commanders button was tapped; the tutorial decides what opens
