#pragma once

#include <string>

#include "engine/core/Math.h"

// Input for the cinematic about a new commander.
struct CommanderUnlockData {
  std::string commanderId;
  engine::Vector3 endCameraPos{0};  // camera target after the cinematic; 0: the previous one
};

struct OnNewCommanderPopup {};              // the popup about the new commander opens
struct CommanderUnlockSequenceComplete {};  // the cinematic is over, however it ended
struct OnNewArmyPopupClosed {};             // the popup about a new army slot was closed
