#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux {

// One of the planes on which windows open. Layers are never changed or freed, so a pointer identifies a layer.
struct WindowLayer {
  WindowLayer() = default;
  explicit WindowLayer(const engine::Json& data);

  std::string Name = "UNNAMED";
  bool Persistent = false;             // true: all of its windows are visible; false: only the top window is
  bool BlocksInputBelow = false;       // while it has a blocking window, the layers below get no touches
  bool BlocksVisibilityBelow = false;  // while it has an open window, the layers below are hidden
  bool IgnoresCloseAll = false;        // CloseAll for all layers leaves its windows open
  bool ReceivesInput = true;           // can get a controller's focus
  bool Blockable = true;               // also blocked from touches while a window opens or closes
  bool HandlesBackButton = true;       // the back button closes its windows
  float ZOffset = 0;

  explicit operator int() const;  // its index among the layers, see WindowLayerManager::GetValue
};

}  // namespace Hux
