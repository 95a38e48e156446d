#pragma once

#include "client/startup/ProgressActions.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/core/Widget.h"

namespace WylApp {

// Covers the whole screen, whatever is on it, with a black that comes or goes.
class ProgressGUIFade : public engine::Component {
 public:
  using Type = ProgressFadeAction::Type;

  // Null when it cannot be shown; the callback comes all the same.
  static engine::SceneObject* Begin(Type type, const Hux::Action<>& callback);

  static void describe(auto& type) { Fields<&ProgressGUIFade::fill>(type); }

 protected:
  void OnUpdate() override;

 private:
  void Show();

  engine::Ref<toolkit::Widget> fill;
  Type type_ = Type::In;
  Hux::Action<> callback_;
  float timeLeft_ = ProgressFadeAction::FADETIME;  // in seconds
};

}  // namespace WylApp
