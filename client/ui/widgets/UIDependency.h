#pragma once

#include "client/core/runtime/Action.h"
#include "engine/core/TellAll.h"

namespace Hux {

// What part of a screen may not be there yet when its objects are: a picture that loads, a row that is laid out once
// its texts are known. Whoever shows the screen waits for them with UIUtils::WaitForUIDependencies.
class UIDependency {
 public:
  virtual ~UIDependency() = default;

  virtual bool IsReady() const = 0;  // once it is, it stays so
  Action<> onReadyCallback;          // comes when it is ready, and maybe again when it has something new to show
  Action<> onDeactivateCallback;     // comes when it is switched off or destroyed, so that nobody waits for it

 protected:
  // To be called when IsReady says true; and when the component is disabled, and when it is destroyed.
  void TellReady() const { engine::TellAll("onReadyCallback", onReadyCallback); }
  void TellDeactivated() const { engine::TellAll("onDeactivateCallback", onDeactivateCallback); }
};

}  // namespace Hux
