#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/Window.h"
#include "engine/core/TypeName.h"
#include "toolkit/layout/Grid.h"

// Base class of dialogs, which open on QueltWindowLayer::Modal(). A background around the dialog catches taps and, by
// default, closes it.
class NoxModal : public Hux::Window {
 public:
  using SceneObject = engine::SceneObject;

  // Opens a dialog of class T, whose template has the same name. SetupWindow can read the data by InitData<...>().
  template <class T>
  static Hux::WindowInfoPtr Show(engine::Value data = {}, std::string_view opener = ".Open") {
    return Window::Show(QueltWindowLayer::Modal(), engine::TypeName<T>(), std::move(data), opener);
  }

  // Closes all dialogs. Popups open below them, so a dialog that stays open would cover the next popup.
  static void CloseAll();

  void OnAddedToStack() override;
  void SetupWindow() override;
  virtual void InitBackground();
  virtual void OnClickBackground(SceneObject* clickedObject);

  // Returns the window's background: the SharedComponentInstance in "BgContainer" of its template or, if there is none,
  // a new default background.
  static SceneObject& AddBackground(Window& window, const Hux::Action<SceneObject*>& onClick);

 protected:
  struct Answer {
    std::string text, subtext, icon;
    CTAButton::StyleColor color = CTAButton::StyleColor::Primary;
  };
  // Adds a button for an answer, in the layout that suits its texts and icon. Returns null if the answer has no text.
  static CTAButton* AddButton(const toolkit::Grid& grid, const Answer& answer, const Hux::Action<>& onClick);

  engine::Ref<toolkit::Widget> background;
};
