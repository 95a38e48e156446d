#pragma once

#include "engine/core/Callback.h"

// The callbacks that every subsystem passes: Action<int> takes an int, Function<bool, int> also returns a bool.
namespace Hux {

template <class... Args>
using Action = engine::Action<Args...>;
template <class R, class... Args>
using Function = engine::Function<R, Args...>;

}  // namespace Hux
