#pragma once

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

// The arrows that point at what the player should tap next. There are none yet.
struct CalloutUI {
  // At a widget: from `offset`, turned so far, for so many seconds. Its key is empty when none is shown.
  static std::string PointToUI(const engine::SceneObject& /*target*/, const engine::Vector3& /*offset*/,
                               float /*rotation*/, float /*duration*/, std::string_view /*iconPath*/ = {}) {
    return {};
  }
  static void HidePointer(std::string_view /*key*/) {}
  static void HidePointers() {}  // so that none stays over a screen that opens
};
