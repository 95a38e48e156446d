/*
 * Fades one widget over the screen, and opens or closes its window to match. The static functions
 * pass the request to the instance that SetupWindow registered. Fade sets the target and the
 * speed, OnUpdate moves the alpha frame by frame, and UpdateAlpha ends the fade and runs the
 * pending callback.
 */
#include "client/ui/window/blockers/FullScreenBlocker.h"

#include <utility>

#include "client/core/runtime/Util.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"

namespace Hux {

REGISTER_CLASS(FullScreenBlocker, Window);

static engine::Ref<FullScreenBlocker> blockerInstance;

void FullScreenBlocker::Show(float fadeTime, const Action<>& callback) { FadeTo(1, fadeTime, callback); }
void FullScreenBlocker::Hide(float fadeTime, const Action<>& callback) { FadeTo(0, fadeTime, callback); }

void FullScreenBlocker::FadeTo(float alpha, float fadeTime, const Action<>& callback) {
  if (blockerInstance) return blockerInstance->Fade(alpha, fadeTime, callback);
  engine::log::Error("{}() called before FullScreenBlocker was ready", alpha > 0 ? "Show" : "Hide");
  // Nothing gets covered, but the caller can go on.
  if (callback) callback();
}

void FullScreenBlocker::SetColor(const engine::Color& rgb) {
  if (!blockerInstance) return;
  toolkit::Widget& widget = *blockerInstance->blockerWidget_;
  widget.SetColor({rgb.r, rgb.g, rgb.b, widget.Alpha()});
}

void FullScreenBlocker::SetupWindow() {
  blockerInstance = this;
  blockerWidget_ = Util::FindComponent<toolkit::Widget>(&Owner());
  Window::SetupWindow();
}

void FullScreenBlocker::WindowReady() {
  // Ends in State::Closed with alpha 0, because a fade of zero length finishes inside the call.
  ShowWindow([this] { Fade(0, 0, {}); });
}

void FullScreenBlocker::TeardownWindow() {
  Window::TeardownWindow();
  // Another instance may have registered itself since, and must stay registered.
  if (blockerInstance == this) blockerInstance = nullptr;
}

void FullScreenBlocker::Fade(float alpha, float fadeTime, const Action<>& callback) {
  if (callback) completionCallback_ = callback;
  targetAlpha_ = alpha;
  // The speed is for the full range: 0.5 s gives 2 per second, so a fade that starts halfway takes
  // 0.25 s.
  deltaAlpha_ = fadeTime > 0 ? 1 / fadeTime : 1;
  if (fadeTime <= 0) UpdateAlpha(1);
  // The callback of an immediate fade may have hidden the blocker again.
  if (alpha > 0 && (fadeTime > 0 || blockerWidget_->Alpha() > 0)) EnterState(State::Open);
}

void FullScreenBlocker::OnUpdate() {
  if (deltaAlpha_ > 0) UpdateAlpha(deltaAlpha_ * engine::time::FrameTime());
}

void FullScreenBlocker::UpdateAlpha(float maxStep) {
  blockerWidget_->SetAlpha(engine::MoveTowards(blockerWidget_->Alpha(), targetAlpha_, maxStep));
  // Relies on MoveTowards landing exactly on the target.
  if (blockerWidget_->Alpha() != targetAlpha_) return;
  deltaAlpha_ = 0;
  if (targetAlpha_ == 0) EnterState(State::Closed);
  // Taken out before the call, because the callback may start another fade with a callback of its
  // own, which clearing afterwards would wipe.
  if (const Action<> callback = std::exchange(completionCallback_, {})) callback();
}

void FullScreenBlocker::EnterState(State state) {
  SetState(state);
  WindowManager::Instance()->NotifyStackChange(Info()->layer);
}

}  // namespace Hux
