#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Log.h"

namespace engine {

// Calls every function that was combined into `listeners`, except those that are removed before their turn. If one
// throws, this is logged, and the others are still called. `context` names the event for the log:
// "BugReport.OnBugReport". Pass `listeners` itself: a copy would miss removals during the call.
template <class Context, class... Params, class... Args>
void NotifyAll(const Context& context, const Function<void, Params...>& listeners, Args&&... args) {
  listeners.ForEach([&](const auto& listener) { Guarded(context, [&] { listener(args...); }); });
}

}  // namespace engine
