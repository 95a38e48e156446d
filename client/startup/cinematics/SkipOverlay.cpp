/*
 * Shows a skip button over a running cinematic and turns a tap on it into a SkipCinematic action.
 * Render places the prefab, ComponentDidMount finds the touch area and the button's container in
 * it, and a touch or drag then shows the button for 3.5 seconds. The action goes through the
 * dispatcher, so the overlay needs no reference to the cinematic itself.
 */
#include "client/startup/cinematics/SkipOverlay.h"

#include "client/core/runtime/Coroutines.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/Dispatcher.h"
#include "toolkit/input/Listener.h"

namespace WylApp {

using ReactiveViewLayer::ElementPtr;

ElementPtr SkipOverlay::Render() {
  auto root = GetComponentRoot();
  root->Add(Group("VisibilityRoot"))->Add(Prefab("SkipCinematic", "UI/SharedComponents/SkipCinematic"));
  return root;
}

void SkipOverlay::ComponentDidMount() {
  if (!gameObject) return;
  if (engine::SceneObject* tapArea = gameObject->Find("BackgroundTrap")) {
    auto& touches = toolkit::Listener::Get(*tapArea);
    touches.onClick = touches.onDragStart = {this, &SkipOverlay::ShowButton};
  } else {
    engine::log::Error("SkipCinematic lacks its BackgroundTrap");
  }
  if (engine::SceneObject* container = gameObject->Find("SkipButton")) {
    button = StyleGuide::AddCtaButton(*container, -120);
    button->SetMode(CTAButton::Mode::OneLine);
    button->SetState("ID_SKIP", {}, {}, CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
    button->SetOnClickCallback({this, &SkipOverlay::OnSkip});
    // Hidden before fading is turned on, so that the button does not fade out when the overlay
    // appears.
    button->SetVisible(false);
    button->SetFadeInAndOut(true);
  } else {
    engine::log::Error("SkipCinematic lacks its SkipButton");
  }
}

void SkipOverlay::ShowButton(engine::SceneObject*) {
  constexpr int kShownForMS = 3500;
  if (!button) return;
  button->SetVisible(true);
  // The overlay can be gone by the time the timeout fires, so the callback holds a Ref and checks
  // it instead of using this.
  Hux::Coroutines::SetTimeout(
      [self = engine::Ref<SkipOverlay>(this)] {
        if (self && self->button) self->button->SetVisible(false);
      },
      kShownForMS);
}

// The button disappears shortly after the cinematic ends. Until then, a tap must not erase the cinematic's name.
void SkipOverlay::OnSkip() {
  if (CinematicStore::IsPlaying()) ReactiveViewLayer::Dispatcher::Dispatch(SkipCinematic());
}

}  // namespace WylApp
