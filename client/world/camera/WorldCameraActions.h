#pragma once

#include <optional>
#include <string>

#include "client/rules/data/HexPos.h"
#include "engine/core/Math.h"

// Distance of the camera from the map, which decides what the map shows.
enum class WorldCameraMode { Local, Strategy, Overview };

// Requests to the map's camera.

struct SetCameraMode {
  WorldCameraMode mode = WorldCameraMode::Local;
  std::optional<engine::Vector3> lookAtPos;  // point to look at; by default the current one
};
struct CenterOnHex {
  HexPos pos;
  float zoom = -1;  // -1: stays the same
};
struct MoveCameraToHex {
  HexPos hexPos;
};
struct CenterOnAvEHex {  // like CenterOnHex, on the map of an island
  HexPos pos;
  float zoom = -1;
};
struct CenterOnEntity {
  std::string eid;
};
struct CenterCameraOnCommander {
  std::string commanderId;
};
struct FollowEntity {
  std::string eid;  // empty: stops following
};
struct DisableDragCamera {  // keeps drags from moving the camera while they move something else
  bool disabled = false;
};

// Events of the map's camera.

struct StartCameraTransition {  // clouds start to cover the change to another mode
  WorldCameraMode destination = WorldCameraMode::Local;
};
struct CameraDragStart {};
