#pragma once

#include "client/core/runtime/Action.h"
#include "client/core/runtime/HubLink.h"

namespace Hux {

// Guards a callback that makes sense only online: it runs only while the backend hub is connected.
class ZentroAction {
 public:
  template <class... Args>
  static Action<Args...> Wrap(Action<Args...> cb) {
    return [cb = std::move(cb)](Args... args) {
      const HubLink* hub = HubLink::Instance();
      if (hub && hub->IsConnected()) cb(std::forward<Args>(args)...);
    };
  }
};

}  // namespace Hux
