#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Object.h"

// Shows the player a battle that is over, if who asks for it is still there when it has come. Where there is nothing to
// watch he is told, and `onFailed` is called.
void WatchReplay(const std::string& battleId, engine::Ref<engine::Object> asker, Hux::Action<> onFailed = {});
