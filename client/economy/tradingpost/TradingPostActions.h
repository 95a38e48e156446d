#pragma once

#include <cstdint>
#include <string>

// What happens to the boats that trade with the player, for the windows, the scene and the tutorial.
struct CaravanRushed {  // it is back at once
  std::int32_t caravanIndex = 0;
  std::string buildingConfigId;  // where
};
struct CaravanTrashed {};     // it was sent away for other wishes
struct BoatOrderComplete {};  // it has all that it asked for
