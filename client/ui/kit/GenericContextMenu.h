/*
 * Describes a menu by labels, callbacks and styles, and shows it with button components that are
 * kept for reuse. Initialize fills the menu and gives it its size, which Height and SetPointer
 * then rely on.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "toolkit/controls/Button.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// Declared ahead because the menu refers to its buttons, while the button class needs ButtonStyle
// from inside the menu.
class GenericContextMenuButton;

// A short list of buttons next to something that was tapped, as part of a window. Buttons are pooled and reused.
class GenericContextMenu : public engine::Component {
 public:
  enum class ButtonStyle { Primary, Secondary, Disabled };
  enum class Direction { Left, Up, Right, Down, None };
  // The callback may be empty; a tap on such a button is logged and has no other effect.
  struct ButtonData {
    std::string Label;
    Hux::Action<> Callback;
    ButtonStyle Style = ButtonStyle::Primary;
  };

  void Initialize(const std::vector<ButtonData>& options, int width, int buff);  // `buff`: margin around the buttons
  GenericContextMenuButton& AddButton();
  void RemoveAllButtons();
  // The logic is inverted: the blocker, as large as the background, is hidden to let taps through
  // and shown to stop them.
  void EnableInput() { InputBlocker->Owner().SetActive(false); }
  void DisableInput() { InputBlocker->Owner().SetActive(true); }
  void SetPointer(Direction direction);  // shows an arrow on this side, pointing outwards
  toolkit::Widget* Widget() const { return Owner().Get<toolkit::Widget>(); }
  // Includes the margins above and below the buttons.
  int Height() const { return Background->Height(); }

  static void describe(auto& type) {
    Fields<&GenericContextMenu::ButtonPrefab, &GenericContextMenu::DisabledButtons, &GenericContextMenu::ButtonGrid,
           &GenericContextMenu::Background, &GenericContextMenu::InputBlocker, &GenericContextMenu::Pointer>(type);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  // ButtonPrefab must carry a GenericContextMenuButton, because AddButton fetches that component
  // from each new copy. DisabledButtons is the parent of parked buttons.
  Ref<engine::SceneObject> ButtonPrefab, DisabledButtons;
  Ref<toolkit::Grid> ButtonGrid;
  Ref<toolkit::Sprite> Background, Pointer;
  Ref<toolkit::Widget> InputBlocker;
  // A button is in one of these two lists at a time, and its parent object changes along with the
  // list.
  std::vector<Ref<GenericContextMenuButton>> m_buttonsPool;  // hidden, for reuse
  std::vector<Ref<GenericContextMenuButton>> m_buttons;      // visible
};

class GenericContextMenuButton : public engine::Component {
 public:
  void Initialize(std::string_view label, GenericContextMenu::ButtonStyle style, const Hux::Action<>& callback);
  void Deactivate();
  void OnClick();
  int width() const { return Skin->Width(); }
  void SetWidth(int width) { Skin->SetWidth(width); }
  int height() const { return Skin->Height(); }
  void SetHeight(int height) { Skin->SetHeight(height); }

  static void describe(auto& type) {
    Fields<&GenericContextMenuButton::Label, &GenericContextMenuButton::Skin, &GenericContextMenuButton::Button>(type);
    type.method("OnClick", &GenericContextMenuButton::OnClick);
  }

 private:
  engine::Ref<toolkit::Label> Label;
  engine::Ref<toolkit::Sprite> Skin;
  engine::Ref<toolkit::Button> Button;
  // Empty while the button is parked, so an old action can't run from the pool.
  Hux::Action<> Callback;
};
