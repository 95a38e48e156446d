/*
 * Moves a widget out to one side, waits, and brings it in from the other, in a coroutine with one
 * loop per phase. Run gives it a copy of the page that the constructor recorded, so the widget
 * returns to the position and alpha of that moment. The loops check the widget again after each
 * frame, because it can be destroyed in between; onPause is then skipped if it is still due.
 */
#include "client/ui/view/TransitionSlideOutIn.h"

#include "client/core/runtime/Coroutines.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"

namespace ReactiveViewLayer {

TransitionSlideOutIn::TransitionSlideOutIn(const engine::Ref<toolkit::Widget>& widget,
                                           const TransitionSlideOutInConfig& config) {
  if (widget) {
    page_ = {widget, widget->Alpha(), widget->Owner().LocalPosition(), config};
  } else {
    engine::log::Error("No widget provided to TransitionSlideOutIn");
  }
}

void TransitionSlideOutIn::Run(float direction, const engine::Action<>& onPause) {
  if (run_.IsRunning()) return;
  run_ = Hux::Coroutines::Run(Slide(page_, direction * page_.config.distance, onPause));
}

void TransitionSlideOutIn::Page::Place(float x, float newAlpha) const {
  widget->SetAlpha(newAlpha);
  widget->Owner().SetLocalPosition(position + engine::Vector3(x, 0, 0));
}

// Returns the progress after this frame, from 0 to 1.
static float Advance(float progress, float duration) {
  // A duration of 0 completes the phase in one step, without a division by zero.
  return duration > 0 ? engine::Clamp01(progress + engine::time::FrameTime() / duration) : 1;
}

engine::Routine TransitionSlideOutIn::Slide(Page page, float distance, engine::Action<> onPause) {
  const TransitionSlideOutInConfig& config = page.config;
  for (float out = 0; out < 1 && page.widget;) {
    out = Advance(out, config.durationOut);
    // Cubing makes the page start slowly: after half the time it has covered 0.125 of the
    // distance.
    page.Place(distance * out * out * out, engine::Lerp(page.alpha, config.alphaOut, out));
    co_await engine::NextFrame();
  }
  for (float pause = 0; pause < 1 && page.widget;) {
    pause = Advance(pause, config.durationPause);
    // The clamp ends at exactly 1, which also ends the loop, so onPause is called once.
    if (pause == 1) engine::NotifyAll("TransitionSlideOutIn.onPause", onPause);
    co_await engine::NextFrame();
  }
  // `left` falls from 1 to 0, so the page slows down as it arrives and ends exactly at its
  // original position.
  for (float left = 1; page.widget;) {
    left = 1 - Advance(1 - left, config.durationIn);
    page.Place(-distance * left * left * left, engine::Lerp(page.alpha, config.alphaOut, left));
    if (left == 0) co_return;
    co_await engine::NextFrame();
  }
}

}  // namespace ReactiveViewLayer
