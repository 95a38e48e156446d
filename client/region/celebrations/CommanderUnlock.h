#pragma once

#include <string>

#include "engine/core/Math.h"

// What the film of a new commander begins with.
struct CommanderUnlockData {
  std::string commanderId;
  engine::Vector3 endCameraPos{0};  // where the camera goes afterwards; 0: to where it was
};

struct OnNewCommanderPopup {};              // the player sees who has come
struct CommanderUnlockSequenceComplete {};  // and has seen enough of him
struct OnNewArmyPopupClosed {};             // he knows that one more army can march
