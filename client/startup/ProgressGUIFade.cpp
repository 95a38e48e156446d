/*
 * Runs a timed fade by deriving the alpha of `fill` from the time left: from 1 down to 0 for
 * Type::In, from 0 up to 1 for the other types. Begin() draws the first step at once; OnUpdate()
 * does the rest and then calls the callback.
 */
#include "client/startup/ProgressGUIFade.h"

#include "client/startup/Overlay.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace WylApp {

REGISTER_CLASS(ProgressGUIFade, engine::Component);

engine::SceneObject* ProgressGUIFade::Begin(Type type, const Hux::Action<>& callback) {
  engine::SceneObject* object = ShowOverlay("ScreenFade");
  if (!object) {
    engine::NotifyAll("the callback of ProgressGUIFade.Begin", callback);
    return nullptr;
  }
  auto& fade = *object->Get<ProgressGUIFade>();
  fade.type_ = type;
  fade.callback_ = callback;
  fade.Show();
  return object;
}

void ProgressGUIFade::Show() {
  const float fraction = std::max(timeLeft_, 0.0f) / ProgressFadeAction::FADETIME;
  fill->SetAlpha(type_ == Type::In ? fraction : 1 - fraction);
}

void ProgressGUIFade::OnUpdate() {
  const int rate = engine::time::TargetFrameRate();
  timeLeft_ -= rate < 0 ? 0.3f : 1.0f / static_cast<float>(rate);
  Show();
  if (timeLeft_ > 0) return;
  // An OutAndStick fade keeps its object, so without this the callback would be called again on
  // later frames.
  SetEnabled(false);
  if (type_ != Type::OutAndStick) engine::Destroy(&Owner());
  engine::NotifyAll("the callback of ProgressGUIFade.Begin", callback_);
}

}  // namespace WylApp
