#pragma once

#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/session/FeatureKillManager.h"
#include "engine/scene/SceneObject.h"

// Tells what opens something that is still locked.
struct UnlockPopup {
  // `go` and `entityId` are what stands for it in the home base, if anything does.
  static void Open(std::string_view /*unlockId*/, const Hux::Action<>& /*confirmCallback*/ = {},
                   engine::SceneObject* /*go*/ = nullptr, std::string_view /*entityId*/ = {}) {
    FeatureKillManager::DisabledUI();
  }
};
