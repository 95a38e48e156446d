#pragma once

#include <string>
#include <utility>

// What the player looks at, for the tutorial. WorldCameraActions.h has the one that takes the camera to a commander.

struct OpenedCommanderInfoPopup {
  explicit OpenedCommanderInfoPopup(std::string commanderId) : commanderId(std::move(commanderId)) {}
  std::string commanderId;
};
struct CommanderListPopupIntended {};  // he taps the commanders' button, and the tutorial may have other plans
