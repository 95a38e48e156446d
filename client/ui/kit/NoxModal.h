#pragma once

#include <string>

#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/Window.h"
#include "engine/core/TypeName.h"
#include "toolkit/layout/Grid.h"

// The base of dialogs, which open on QueltWindowLayer::Modal(). All around it lies a background that takes taps and,
// unless a dialog wants it otherwise, closes it.
class NoxModal : public Hux::Window {
 public:
  using SceneObject = engine::SceneObject;

  // Opens the dialog of that class, whose template has its name. Its SetupWindow finds the data by InitData<...>().
  template <class T>
  static Hux::WindowInfoPtr Show(engine::Value data = {}) {
    return Window::Show(QueltWindowLayer::Modal(), engine::TypeName<T>(), std::move(data));
  }

  void OnAddedToStack() override;
  void SetupWindow() override;
  virtual void InitBackground();
  virtual void OnClickBackground(SceneObject* clickedObject);

  // The one in the window's template, a SharedComponentInstance in "BgContainer", or else a usual one.
  static SceneObject& AddBackground(Window& window, const Hux::Action<SceneObject*>& onClick);

 protected:
  struct Answer {
    std::string text, subtext, icon;
    CTAButton::StyleColor color = CTAButton::StyleColor::Primary;
  };
  // A button for one answer, which has room for all that the answer says. Null without a text.
  static CTAButton* AddButton(const toolkit::Grid& grid, const Answer& answer, const Hux::Action<>& onClick);

  engine::Ref<toolkit::Widget> background;
};
