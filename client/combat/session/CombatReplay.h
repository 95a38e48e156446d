#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Object.h"

// Shows the replay of a finished battle, unless `requester` is destroyed before it has been loaded. If there is no
// replay, tells the player so and calls `onFailed`.
void WatchReplay(const std::string& battleId, engine::Ref<engine::Object> requester, Hux::Action<> onFailed = {});
