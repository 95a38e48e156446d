#pragma once

#include <cstdint>
#include <string>

// Actions about trading boats, for windows, the scene and the tutorial.
struct CaravanRushed {  // the player paid to have the boat back immediately
  std::int32_t caravanIndex = 0;
  std::string buildingConfigId;  // of the boat's building
};
struct CaravanTrashed {};     // the boat was sent away to get other orders
struct BoatOrderComplete {};  // all orders of a boat are delivered
