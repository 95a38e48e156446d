#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/input/TextEdit.h"

namespace engine {

// Stands for the keyboard that mobile devices show for entering text, and holds the text that is edited. On desktops,
// players type on the physical keyboard: Return finishes, Shift+Return begins a new line if several are allowed, and
// Escape cancels. The usual keys move the caret, select, copy and paste.
class OnScreenKeyboard : public TextEdit {
 public:
  enum class Status { Visible, Done, Cancelled, LostFocus };
  enum class Layout { Default, Ascii, Numbers, Url, NumberPad, PhonePad, NameAndPhone, Email };
  struct Options {
    Layout layout = Layout::Default;
    bool autocorrects = true, isMultiLine = false, isSecret = false, isAlert = false;
    std::string placeholder = {};
  };

  // Only one can be open: the previous one loses the focus.
  static std::shared_ptr<OnScreenKeyboard> Open(std::string text, Options options);
  static Rect CoveredArea() { return {}; }

  Status GetStatus() const { return status_; }
  bool IsActive() const { return status_ == Status::Visible; }
  void Close();  // cancels the input, unless it has already ended

  static void HandleTypedText();  // called by the input, once per frame

 private:
  void Type(std::string_view typed);
  void HandleShortcuts();
  void HandleCaretKeys();

  Status status_ = Status::Visible;
  Options options_;
};

}  // namespace engine
