#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Callback.h"

namespace engine {

// Returns where each grapheme begins, and where the text ends. A grapheme is what readers see as one character,
// including its accents.
std::vector<std::size_t> GraphemeOffsets(std::string_view text);
bool IsRightToLeftText(std::string_view text);

// A text that is being edited, with a caret and a selection. Positions are in bytes, and always between graphemes.
class TextEdit {
 public:
  // Called for each character that is entered into the text `before`. Returns it, a replacement, or 0 to reject it.
  using Validator = Function<char32_t, const std::string& /*before*/, char32_t>;
  Validator validator;
  std::size_t characterLimit = 0;  // 0: no limit
  bool isMultiLine = false;

  const std::string& Text() const { return text_; }
  void SetText(std::string text);  // the caret goes to its end
  std::size_t Caret() const { return caret_; }
  std::size_t SelectionStart() const { return std::min(caret_, anchor_); }
  std::size_t SelectionEnd() const { return std::max(caret_, anchor_); }
  std::string Selected() const { return text_.substr(SelectionStart(), SelectionEnd() - SelectionStart()); }

  // With `selecting`, the selection is extended to the caret's new position.
  void SetCaret(std::size_t offset, bool selecting = false);
  void MoveCaret(int count, bool selecting = false);  // by this many graphemes; negative: backwards
  void MoveCaretByWord(bool forwards, bool selecting = false);
  void SelectAll();

  void Insert(std::string_view typed);  // replaces the selection; '\b' deletes the grapheme before the caret
  // Erases the selection; if there is none, this many graphemes after the caret (negative: before it).
  void Erase(int count);

 private:
  std::size_t BoundaryBefore(std::size_t offset) const;  // the last grapheme boundary up to `offset`
  std::size_t OffsetAfter(int count) const;              // position after moving the caret by this many graphemes
  void InsertCharacter(char32_t character);
  void EraseBetween(std::size_t from, std::size_t to);

  std::string text_;
  std::size_t caret_ = 0, anchor_ = 0;
};

}  // namespace engine
