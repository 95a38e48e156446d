/*
 * Reads the settings of a layer from JSON and converts a layer to its index in the current list.
 */
#include "client/ui/window/layers/WindowLayer.h"

#include "client/core/data/Dot.h"
#include "client/ui/window/layers/WindowLayerManager.h"

namespace Hux {

WindowLayer::WindowLayer(const engine::Json& data) {
  // The current value is passed as the fallback, so a missing key keeps the default from the
  // header.
  Name = Dot::String("Name", data, Name);
  Persistent = Dot::Bool("Persistent", data, Persistent);
  BlocksInputBelow = Dot::Bool("BlocksInputBelow", data, BlocksInputBelow);
  BlocksVisibilityBelow = Dot::Bool("BlocksVisibilityBelow", data, BlocksVisibilityBelow);
  IgnoresCloseAll = Dot::Bool("IgnoresCloseAll", data, IgnoresCloseAll);
  ReceivesInput = Dot::Bool("ReceivesInput", data, ReceivesInput);
  Blockable = Dot::Bool("Blockable", data, Blockable);
  HandlesBackButton = Dot::Bool("HandlesBackButton", data, HandlesBackButton);
  ZOffset = Dot::Single("ZOffset", data, ZOffset);
}

WindowLayer::operator int() const {
  const auto* manager = UI::WindowLayerManager::Instance();
  // Before any list is loaded, a layer has the same value as one that is not in the list.
  return manager ? manager->GetValue(this) : -1;
}

}  // namespace Hux
