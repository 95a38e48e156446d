#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Callback.h"

namespace engine {

// Where the letters of a text begin, as readers see them, and its end.
std::vector<std::size_t> LetterPlaces(std::string_view text);
bool BeginsAtRight(std::string_view text);  // as Arabic does

// A text while somebody writes it: it has a caret, and a part of it can be selected. Places are bytes; they always lie
// between letters as readers see them, accents and joined signs included.
class TextEdit {
 public:
  // What becomes of a character that is entered behind `before`: the same, another one, or 0 to leave it out.
  using Validator = Function<char32_t, const std::string& /*before*/, char32_t>;
  Validator validator;
  std::size_t characterLimit = 0;  // 0: none
  bool isMultiLine = false;

  const std::string& Text() const { return text_; }
  void SetText(std::string text);  // the caret goes to its end
  std::size_t Caret() const { return caret_; }
  std::size_t SelectionStart() const { return std::min(caret_, anchor_); }
  std::size_t SelectionEnd() const { return std::max(caret_, anchor_); }
  std::string Selected() const { return text_.substr(SelectionStart(), SelectionEnd() - SelectionStart()); }

  // What lies between where the caret was and where it goes is selected, or added to the selection, when `selecting`.
  void PutCaret(std::size_t place, bool selecting = false);
  void MoveCaret(int letters, bool selecting = false);
  void MoveCaretByWord(bool forwards, bool selecting = false);
  void SelectAll();

  void Enter(std::string_view typed);  // in place of what is selected; '\b' takes back what is before the caret
  void Erase(int letters);             // what is selected, else so many letters behind the caret, or before it

 private:
  std::size_t PlaceNear(std::size_t place) const;  // between letters
  std::size_t PlaceAfter(int letters) const;       // from the caret on
  void EnterCharacter(char32_t character);
  void EraseBetween(std::size_t from, std::size_t to);

  std::string text_;
  std::size_t caret_ = 0, anchor_ = 0;
};

}  // namespace engine
