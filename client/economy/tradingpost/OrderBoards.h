#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

struct TradingPostCaravanData;

// What stands on the model of a boat for each of its orders. It tells which ones the player can deliver now, and which
// he has.
struct OrderBoards {
  static std::string BoatModel();  // of the player's side
  static void Show(engine::SceneObject& boat, const TradingPostCaravanData& caravan);
  static void ShowFull(engine::SceneObject& boat);  // those that are seen: it leaves
};
