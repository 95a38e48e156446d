#pragma once

#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/input/TextEdit.h"

namespace engine {

// The keyboard that a device shows for entering text, and the text that it edits. Here the real one types into it: Return
// ends it, with Shift it makes a new line where there may be several; Escape cancels it. The usual keys move the caret,
// select, copy and paste.
class OnScreenKeyboard : public TextEdit {
 public:
  enum class Status { Visible, Done, Cancelled, LostFocus };
  enum class Layout { Default, Ascii, Numbers, Url, NumberPad, PhonePad, NameAndPhone, Email };
  struct Looks {
    Layout layout = Layout::Default;
    bool corrects = true, isMultiLine = false, isSecret = false, isAlert = false;
    std::string placeholder = {};
  };

  // There is one at a time: the one before loses the focus.
  static std::shared_ptr<OnScreenKeyboard> Open(std::string text, Looks looks);
  static Rect CoveredArea() { return {}; }

  Status GetStatus() const { return status_; }
  bool IsActive() const { return status_ == Status::Visible; }
  void Close();  // cancelled, unless it has ended

  static void TakeTypedText();  // the input's side, once a frame

 private:
  void Type(std::string_view typed);
  void TakeShortcuts();
  void MoveWithKeys();

  Status status_ = Status::Visible;
  Looks looks_;
};

}  // namespace engine
