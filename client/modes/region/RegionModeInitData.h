#pragma once

#include <string>

// Input for RegionMode.
struct RegionModeInitData {
  std::string currentBaseId;
  std::string findItem;  // an item to point out in the base; empty: none
  std::string findType;  // type of that item
};
