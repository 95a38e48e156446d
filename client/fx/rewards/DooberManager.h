#pragma once

#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "engine/core/Math.h"

// Lets rewards fly from where the player got them to where they are counted. So far they are there at once.
struct DooberManager {
  static inline engine::Vector3 LastTappedWorldUiPos{0};     // where they begin, seen by the interface camera
  static bool HasSprite(std::string_view) { return false; }  // of an item, in the atlas that all screens share
  static void SpawnDoobersUI(const engine::Vector3& /*start*/, const std::vector<RedeemerObject>& /*rewards*/) {}
};
