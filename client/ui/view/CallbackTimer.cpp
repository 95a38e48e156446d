/*
 * Keeps a list of deadlines by id and runs the callbacks that have passed theirs. The object
 * listens to the tick of NoxTimeManager while something is pending, so each change to the list
 * ends in Register.
 */
#include "client/ui/view/CallbackTimer.h"

#include <algorithm>

#include "client/session/NoxTimeManager.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

namespace ReactiveViewLayer {

void CallbackTimer::SetTimer(std::string_view id, Hux::Action<> callback, float delay) {
  auto event = std::ranges::find(events_, id, &TimedEvent::id);
  if (event == events_.end()) event = events_.insert(event, {std::string(id), 0, {}});
  // A negative delay counts as 0. HuxTick wants the deadline to lie strictly before the current
  // time, so even such a timer waits until the clock has moved on.
  event->time = engine::time::Game() + std::max(delay, 0.0f);
  event->callback = std::move(callback);
  Register(true);
}

void CallbackTimer::Cancel(std::string_view id) {
  std::erase_if(events_, [id](const TimedEvent& event) { return event.id == id; });
  Register(!events_.empty());
}

void CallbackTimer::CancelAll() {
  events_.clear();
  Register(false);
}

void CallbackTimer::HuxTick() {
  const engine::Ref<CallbackTimer> self = this;  // callbacks may destroy this timer, or change `events_`
  const float now = engine::time::Game();
  while (self) {
    // Searches from the start each time, because a callback may have changed the list.
    const auto due = std::ranges::find_if(events_, [now](const TimedEvent& event) { return event.time < now; });
    if (due == events_.end()) return Register(!events_.empty());
    // Taken out of the list before the call, so that the callback can set a new timer with its own
    // id.
    const Hux::Action<> callback = std::move(due->callback);
    events_.erase(due);
    engine::NotifyAll("the callback of CallbackTimer", callback);
  }
}

void CallbackTimer::Register(bool on) {
  // Keeps HuxTick from being added to the tick twice.
  if (on == isRegisteredForTick_) return;
  isRegisteredForTick_ = on;
  Hux::Action<>& ticks = NoxTimeManager::Instance().OnHuxTick;
  const Hux::Action<> tick(this, &CallbackTimer::HuxTick);
  if (on) {
    ticks += tick;
  } else {
    ticks -= tick;
  }
}

}  // namespace ReactiveViewLayer
