#pragma once

#include <memory>
#include <utility>

#include "client/ui/window/WindowInfo.h"

namespace Hux {

// Returns closing data that contains `data`: CloseWindow(MakeClosingData(true)).
inline WindowInitInfoPtr MakeClosingData(engine::Value data) {
  auto closingData = std::make_shared<WindowInitInfo>();
  closingData->data = std::move(data);
  return closingData;
}

}  // namespace Hux
