#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/core/Object.h"

namespace ReactiveViewLayer {

// Calls back after a while, such as when a harvest is ready: with the first tick of the game's clock that comes after
// the delay, so up to a second late, and not while the game is paused. It ends with whoever owns it.
class CallbackTimer : public engine::Object {
 public:
  ~CallbackTimer() override { CancelAll(); }

  void SetTimer(std::string_view id, Hux::Action<> callback, float delay);  // in place of the one of that id
  void Cancel(std::string_view id);
  void CancelAll();

 private:
  struct TimedEvent {
    std::string id;
    float time;  // when it is due, in game time
    Hux::Action<> callback;
  };

  void HuxTick();
  void Register(bool on);

  std::vector<TimedEvent> events_;
  bool isRegisteredForTick_ = false;
};

}  // namespace ReactiveViewLayer
