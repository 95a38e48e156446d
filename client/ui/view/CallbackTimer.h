#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/core/Object.h"

namespace ReactiveViewLayer {

// Calls back after a delay, for example when a harvest is ready. Callbacks run with the next tick of the game clock, so
// up to a second late, and not while the game is paused. Destroying the timer cancels them.
class CallbackTimer : public engine::Object {
 public:
  ~CallbackTimer() override { CancelAll(); }

  void SetTimer(std::string_view id, Hux::Action<> callback, float delay);  // replaces the timer with the same id
  void Cancel(std::string_view id);
  void CancelAll();

 private:
  struct TimedEvent {
    std::string id;
    float time;  // deadline, in game time
    Hux::Action<> callback;
  };

  void HuxTick();
  void Register(bool on);

  std::vector<TimedEvent> events_;
  bool isRegisteredForTick_ = false;
};

}  // namespace ReactiveViewLayer
