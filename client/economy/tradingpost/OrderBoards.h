#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

struct TradingPostCaravanData;

// The boards on the model of a trading boat, one for each of its orders. They show which orders the player can deliver
// now, and which are delivered.
struct OrderBoards {
  static std::string BoatModel();  // address of the boat's model for the player's faction
  static void Show(engine::SceneObject& boat, const TradingPostCaravanData& caravan);
  static void ShowFull(engine::SceneObject& boat);  // marks all visible boards as delivered, for a boat that leaves
};
