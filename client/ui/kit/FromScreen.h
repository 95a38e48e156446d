#pragma once

#include "client/ui/kit/ScreenRatioManager.h"
#include "engine/core/Callback.h"

namespace ReactiveViewLayer {
class ViewComponent;
}

// Gives a view the size and borders of the screen layout. Whenever the display changes its size, the view and
// everything below it are rendered again. Other code can listen to OnResize.
//
//   FromScreen screen{this};    screen->Top()
class FromScreen {
 public:
  explicit FromScreen(ReactiveViewLayer::ViewComponent* owner);
  ~FromScreen();
  FromScreen(const FromScreen&) = delete;
  FromScreen& operator=(const FromScreen&) = delete;
  const ScreenRatioManager* operator->() const { return &ScreenRatioManager::Instance(); }

  static engine::Action<>& OnResize();  // called when the size of the display has changed

 private:
  const engine::Action<> markDirty_;
};
