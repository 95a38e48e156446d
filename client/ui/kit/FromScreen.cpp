/*
 * Checks the size of the display once per run of a frame hook. On a change it refits the UI roots
 * and then calls the listeners, among them MarkDirty of every view that holds a FromScreen.
 */
#include "client/ui/kit/FromScreen.h"

#include "client/ui/view/ViewComponent.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/scene/FrameHook.h"

static engine::Vector2 ScreenSize() { return {engine::screen::Width(), engine::screen::Height()}; }

static engine::Vector2 sizeBefore = ScreenSize();

static const engine::FrameHook notifyOfResize(engine::FrameHook::When::AfterInput, "the size of the screen", [] {
  const engine::Vector2 size = ScreenSize();
  if (!engine::SetIfChanged(sizeBefore, size)) return;
  toolkit::Root::FitAll();  // adjusts the cameras first, because listeners may use them
  engine::NotifyAll("FromScreen.OnResize", FromScreen::OnResize());
});

// The list is created on the first call, so it exists even for code that subscribes during static
// initialization.
engine::Action<>& FromScreen::OnResize() {
  static engine::Action<> onResize;
  return onResize;
}

FromScreen::FromScreen(ReactiveViewLayer::ViewComponent* owner)
    : markDirty_(owner, &ReactiveViewLayer::ViewComponent::MarkDirty) {
  OnResize() += markDirty_;
}

// Removes the same stored action that the constructor added; otherwise the list would go on
// calling an owner that may be gone.
FromScreen::~FromScreen() { OnResize() -= markDirty_; }
