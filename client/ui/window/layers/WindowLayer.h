#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux {

// One of the planes on which windows open. There is one record of each, which lives as long as the game and never
// changes, so a pointer to it means the layer.
struct WindowLayer {
  WindowLayer() = default;
  explicit WindowLayer(const engine::Json& data);

  std::string Name = "UNNAMED";
  bool Persistent = false;             // all of its windows show; otherwise the top one hides those below it
  bool BlocksInputBelow = false;       // while a window of it is blocking, touches stop below the layer
  bool BlocksVisibilityBelow = false;  // while a window of it is open, the layers below are hidden
  bool IgnoresCloseAll = false;        // it stays as it is when the windows of all layers are closed
  bool ReceivesInput = true;           // a controller's focus can come here
  bool Blockable = true;               // touches stop here too while a window opens or closes
  bool HandlesBackButton = true;       // the back button closes its windows
  float ZOffset = 0;

  explicit operator int() const;  // its place among the layers, see WindowLayerManager::GetValue
};

}  // namespace Hux
