#pragma once

#include <cstddef>
#include <memory>
#include <string>

#include "engine/input/OnScreenKeyboard.h"
#include "toolkit/controls/LineView.h"
#include "toolkit/core/Widget.h"
#include "toolkit/input/Touch.h"

namespace toolkit {

class Label;

// An input field for one line of text. A touch gives it the focus, until the player touches something else, or presses
// Return or Escape. Text that is too long for the field scrolls with the caret.
class TextInput : public Component, public TouchGuard {
 public:
  Ref<Label> label;        // shows the text; its initial text becomes the default text
  std::string focused;     // sprite while it has the focus; "": no change
  int characterLimit = 0;  // 0: none
  engine::TextEdit::Validator validator;
  engine::OnScreenKeyboard::Layout layout = engine::OnScreenKeyboard::Layout::Default;
  // If set, this opens the keyboard. If it returns null, the field does not get the focus.
  engine::Function<std::shared_ptr<engine::OnScreenKeyboard>> openKeyboard;
  Action<> onChange;  // called when the player has changed the text
  Action<> onSubmit;  // called when the player has pressed Return

  const std::string& Value() const { return value_; }
  void SetValue(const std::string& value);
  const std::string& DefaultText() const { return defaultText_; }  // shown while the field is empty
  void SetDefaultText(const std::string& text);                    // a text, or its id

  bool IsPassword() const { return isPassword_; }  // whether it shows dots instead of characters
  void SetPassword(bool on);

  static TextInput* Focused();  // the field that has the focus; null if none has
  bool HasFocus() const { return keyboard_ != nullptr; }
  void SetFocus(bool on);

  void Remember(engine::InitialState& initialState) override;

  void OnPress(bool isDown);
  void OnDrag();
  bool TakesTouches() const override { return IsEnabled(); }

  static void describe(auto& type) {
    Fields<&TextInput::label, &TextInput::focused, &TextInput::characterLimit>(type);
    type.prop("isPassword", &TextInput::IsPassword, &TextInput::SetPassword);
    Fields<&TextInput::layout>(type);
    type.prop("value", &TextInput::Value, &TextInput::SetValue);
    type.prop("defaultText", &TextInput::DefaultText, &TextInput::SetDefaultText).main();
    type.method("OnPress", &TextInput::OnPress);
    type.method("OnDrag", &TextInput::OnDrag);
  }

 protected:
  void OnCreate() override;
  void OnDisable() override;

 private:
  void OnUpdate() override;
  void ReadKeyboard();
  void Show();
  void ShowCaret();
  float TextStart() const;  // left end of the visible text, in the label's space
  void ShowMark(Ref<Widget>& mark, const char* name, float from, float to, Color color);

  std::string value_, defaultText_;
  bool isPassword_ = false;
  bool beginsAtEdge_ = false;  // text is aligned left, but right if it reads from right to left
  std::shared_ptr<engine::OnScreenKeyboard> keyboard_;  // null without the focus
  LineView view_;
  Ref<Widget> caret_, selection_;
  std::string usualSprite_;
  float lastPressTime_ = -1, lastCaretMoveTime_ = 0;  // in seconds of real time
  std::size_t lastCaret_ = 0;
};

}  // namespace toolkit
