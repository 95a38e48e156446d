#pragma once

#include <string>

// What becomes of the home base's scene, for the stores of all families.

struct RegionInitialized {  // it is being set up
  std::string baseId;
};
struct RegionShutdown {};  // it goes
