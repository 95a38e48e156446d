#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Log.h"

namespace engine {

// Tells everybody who was combined into `listeners`, nobody included, unless somebody takes them off before their turn.
// What one throws is logged, as by Guarded, and costs nobody else the news. It sees what happens to `listeners`
// itself, so hand it no copy of them.
template <class Place, class... Params, class... Args>
void TellAll(const Place& place, const Function<void, Params...>& listeners, Args&&... args) {
  listeners.ForEach([&](const auto& listener) { Guarded(place, [&] { listener(args...); }); });
}

}  // namespace engine
