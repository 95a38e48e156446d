#pragma once

#include "client/startup/ProgressActions.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

namespace WylApp {

// Fades the whole screen to or from black, above everything else.
class ProgressGUIFade : public engine::Component {
 public:
  using Type = ProgressFadeAction::Type;

  // Returns null if the fade can't be shown; the callback is called anyway.
  static engine::SceneObject* Begin(Type type, const Hux::Action<>& callback);

  static void describe(auto& type) { Fields<&ProgressGUIFade::fill>(type); }

 protected:
  void OnUpdate() override;

 private:
  void Show();

  engine::Ref<toolkit::Widget> fill;
  Type type_ = Type::In;
  Hux::Action<> callback_;
  float timeLeft_ = ProgressFadeAction::FADETIME;  // in seconds; a frame counts as 1 / target frame rate
};

}  // namespace WylApp
