#pragma once

#include <optional>
#include <string>

#include "client/rules/data/HexPos.h"
#include "engine/core/Math.h"

// How far from the map its camera is, which decides what it shows.
enum class WorldCameraMode { Local, Strategy, Overview };

// What others ask of the camera over the map.

struct SetCameraMode {
  WorldCameraMode mode = WorldCameraMode::Local;
  std::optional<engine::Vector3> lookAtPos;  // where to; without it, where the camera looks now
};
struct CenterOnHex {
  HexPos pos;
  float zoom = -1;  // as it is
};
struct CenterOnAvEHex {  // of the map of an island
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
  std::string eid;  // empty: no longer
};
struct DisableDragCamera {  // fingers move something else meanwhile
  bool disabled = false;
};

// What becomes of it.

struct StartCameraTransition {  // the picture fades over to that of another mode
  WorldCameraMode destination = WorldCameraMode::Local;
};
struct CameraDragStart {};
