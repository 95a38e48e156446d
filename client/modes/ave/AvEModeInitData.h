#pragma once

#include <string>

// Input for AvEMode.
struct AvEModeInitData {
  std::string aveInstanceId;
  std::string destinationHexPos;  // the hash code of the hex to look at; empty: where the player stands
};
