#pragma once

#include <string>
#include <utility>

// Actions that tell the tutorial what the player opens. The one that moves the camera to a commander is in
// WorldCameraActions.h.

struct OpenedCommanderInfoPopup {
  explicit OpenedCommanderInfoPopup(std::string commanderId) : commanderId(std::move(commanderId)) {}
  std::string commanderId;
};
struct CommanderListPopupIntended {};  // the commanders button was tapped; the tutorial may show something else first
