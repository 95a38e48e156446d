#pragma once

#include "client/ui/kit/ScreenRatioManager.h"
#include "engine/core/Callback.h"

namespace ReactiveViewLayer {
class ViewComponent;
}

// The space in which screens are laid out, for a view that takes places from it: that view, and what is below it, renders
// anew whenever the display has changed. Others place themselves again at OnResize.
//
//   FromScreen screen{this};    screen->Top()
class FromScreen {
 public:
  explicit FromScreen(ReactiveViewLayer::ViewComponent* owner);
  ~FromScreen();
  FromScreen(const FromScreen&) = delete;
  FromScreen& operator=(const FromScreen&) = delete;
  const ScreenRatioManager* operator->() const { return &ScreenRatioManager::Instance(); }

  static engine::Action<>& OnResize();  // the display has another size than in the last frame

 private:
  const engine::Action<> markDirty_;
};
