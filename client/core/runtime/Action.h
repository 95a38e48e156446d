#pragma once

#include "engine/core/Callback.h"

// The client's names for the engine's callbacks: Action<int> takes an int, Function<bool, int> also returns a bool.
namespace Hux {

template <class... Args>
using Action = engine::Action<Args...>;
template <class R, class... Args>
using Function = engine::Function<R, Args...>;

}  // namespace Hux
