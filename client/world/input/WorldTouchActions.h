#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "engine/core/Callback.h"
#include "engine/core/Math.h"

enum class WorldObjectType { None, Entity, Object, Hex, AvENode };

// What is under a finger on the map.
struct WorldRaycastHit {
  WorldObjectType type = WorldObjectType::None;
  std::string id;  // of the entity or object; empty for a mere hex
  HexPos hexPos;
  engine::Vector3 worldPos{0};
};

// Touches on the map, for the stores of all families.

struct WorldTouchTapped {
  WorldRaycastHit hitInfo;
};
struct WorldTouchPressed {
  WorldRaycastHit hitInfo;
};
struct WorldTouchReleased {
  WorldRaycastHit hitInfo;
};
struct WorldTouchLongPress {
  WorldRaycastHit hitInfo;
};

struct DragStart {
  std::string eid;
  engine::Function<engine::Vector2> getDragPos;  // returns the finger's current position, in pixels
  engine::Vector2 startPos{0};
};
struct DragEnd {
  std::string eid;
  engine::Vector2 endPos{0};
};
struct DragCancel {
  std::string eid;
};
struct PressedEntityDraggable {  // the finger rests on an army of the player, which can be dragged from now on
  std::string eid;
};
