#pragma once

#include <string>

// What the mode of the home base begins with.
struct RegionModeInitData {
  std::string currentBaseId;
  std::string findItem;  // the base shows where this is, if anything
  std::string findType;  // of which kind it is
};
