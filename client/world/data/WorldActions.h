#pragma once

#include <memory>

#include "engine/core/Object.h"

namespace engine {
class SceneObject;
}
class ClientContinentContext;

// Events of the world and its map, for the stores of all families.

struct ContinentContextChanged {  // the player is on another continent, or the same one was loaded again
  std::shared_ptr<ClientContinentContext> context;
};
struct WorldInitialized {                       // the map is set up
  engine::Ref<engine::SceneObject> gameObject;  // the root of its scene
};
struct WorldReady {};     // the map is visible
struct WorldShutdown {};  // the map is closing
struct ShieldDown {};     // the shield of the home base has just ended
