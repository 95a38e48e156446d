#pragma once

#include "client/core/runtime/Action.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

// A part of a screen that may not be ready when its objects are: a picture that is loading, a row that is laid out once
// its texts are known. Screens wait for such parts with UIUtils::WaitForUIDependencies before they appear.
class UIDependency {
 public:
  virtual ~UIDependency() = default;

  virtual bool IsReady() const = 0;  // may become false again, for example while another texture loads
  Action<> onReadyCallback;          // called when it is ready, and possibly again when its contents change
  Action<> onDeactivateCallback;     // called when it is disabled or destroyed, so that nobody waits for it

 protected:
  // Call NotifyReady when IsReady becomes true, and NotifyDeactivated when the component is disabled or destroyed.
  void NotifyReady() const { engine::NotifyAll("UIDependency.onReadyCallback", onReadyCallback); }
  void NotifyDeactivated() const { engine::NotifyAll("UIDependency.onDeactivateCallback", onDeactivateCallback); }
};

}  // namespace Hux
