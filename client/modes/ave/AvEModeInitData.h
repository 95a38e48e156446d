#pragma once

#include <string>

// What the mode of the islands begins with.
struct AvEModeInitData {
  std::string aveInstanceId;
  std::string destinationHexPos;  // the hash code of the hex to look at; empty: where the player stands
};
