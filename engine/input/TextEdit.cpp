/*
 * Edits UTF-8 text whose caret and selection are byte offsets, with ICU finding the boundaries of
 * graphemes and words. The selection lies between caret_ and anchor_, in either order, and is
 * empty when they are equal. The methods that move the caret end in SetCaret, which snaps to a
 * grapheme boundary, while edits put both offsets where the change ends.
 */
#include "engine/input/TextEdit.h"

#include <unicode/brkiter.h>
#include <unicode/ubidi.h>
#include <unicode/utext.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/core/Text.h"

namespace engine {
namespace {

// Steps through the boundaries between the graphemes or words of a text.
class Walker {
 public:
  enum class By { Graphemes, Words };

  Walker(std::string_view text, By by) {
    UErrorCode error = U_ZERO_ERROR;
    // ICU reads the bytes in place, so the text must outlive the walker and stay unchanged. Opened
    // as UTF-8, it reports boundaries as byte offsets, which fit caret_ and anchor_ without
    // conversion.
    text_ = utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &error);
    const icu::Locale& rootLocale = icu::Locale::getRoot();
    breaks_.reset(by == By::Graphemes ? icu::BreakIterator::createCharacterInstance(rootLocale, error)
                                      : icu::BreakIterator::createWordInstance(rootLocale, error));
    breaks_->setText(text_, error);
  }
  ~Walker() { utext_close(text_); }
  Walker(const Walker&) = delete;
  Walker& operator=(const Walker&) = delete;

  icu::BreakIterator* operator->() { return breaks_.get(); }

 private:
  UText* text_;
  std::unique_ptr<icu::BreakIterator> breaks_;
};

// Counts code points by skipping UTF-8 continuation bytes, which have the form 10xxxxxx: the two
// bytes C3 A9 count once. An accent stored as its own code point counts separately, although it
// shares a grapheme with its letter.
std::size_t CountCharacters(std::string_view text) {
  return static_cast<std::size_t>(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

}  // namespace

std::vector<std::size_t> GraphemeOffsets(std::string_view text) {
  std::vector<std::size_t> offsets{0};
  Walker graphemes(text, Walker::By::Graphemes);
  for (int at = graphemes->next(); at != icu::BreakIterator::DONE; at = graphemes->next()) {
    offsets.push_back(static_cast<std::size_t>(at));
  }
  return offsets;
}

bool IsRightToLeftText(std::string_view text) {
  const std::u16string units = ToUtf16(text);
  // The first character with a strong direction decides. Text without one, such as digits only, is
  // neutral and so gives false.
  return ubidi_getBaseDirection(units.data(), static_cast<std::int32_t>(units.size())) == UBIDI_RTL;
}

void TextEdit::SetText(std::string text) {
  text_ = std::move(text);
  caret_ = anchor_ = text_.size();
}

// ---- The caret

std::size_t TextEdit::BoundaryBefore(std::size_t offset) const {
  // The end of the text is a boundary, so offsets at or past it need no search.
  if (offset >= text_.size()) return text_.size();
  Walker graphemes(text_, Walker::By::Graphemes);
  const int at = static_cast<int>(offset);
  return graphemes->isBoundary(at) ? offset : static_cast<std::size_t>(graphemes->preceding(at));
}

// The sign of the count selects which loop runs, and both stop at the ends of the text: -5 with
// two graphemes before the caret gives 0.
std::size_t TextEdit::OffsetAfter(int count) const {
  Walker graphemes(text_, Walker::By::Graphemes);
  int offset = static_cast<int>(caret_);
  for (; count > 0 && offset < static_cast<int>(text_.size()); --count) offset = graphemes->following(offset);
  for (; count < 0 && offset > 0; ++count) offset = graphemes->preceding(offset);
  return static_cast<std::size_t>(offset);
}

void TextEdit::SetCaret(std::size_t offset, bool selecting) {
  caret_ = BoundaryBefore(offset);
  if (!selecting) anchor_ = caret_;
}

void TextEdit::MoveCaret(int count, bool selecting) {
  // Such a move only drops the selection, whatever the count: with bytes 2 to 5 selected,
  // backwards gives 2 and forwards gives 5.
  const bool leavesSelection = !selecting && caret_ != anchor_;
  if (leavesSelection) return SetCaret(count < 0 ? SelectionStart() : SelectionEnd());
  SetCaret(OffsetAfter(count), selecting);
}

void TextEdit::MoveCaretByWord(bool forwards, bool selecting) {
  Walker words(text_, Walker::By::Words);
  const int end = static_cast<int>(text_.size());
  const auto isBlank = [this](int at) { return text_[at] == ' '; };
  int offset = static_cast<int>(caret_);
  // Words have boundaries on both sides of a blank, so those in front of a blank are passed over.
  // In "ab cd", going forwards from 0 finds 2, a blank, and goes on to 3. The check against end
  // keeps isBlank inside the text.
  do {
    if (offset == (forwards ? end : 0)) break;
    offset = forwards ? words->following(offset) : words->preceding(offset);
  } while (offset < end && isBlank(offset));
  SetCaret(static_cast<std::size_t>(offset), selecting);
}

void TextEdit::SelectAll() {
  anchor_ = 0;
  caret_ = text_.size();
}

// ---- Editing

void TextEdit::Insert(std::string_view typed) {
  for (std::size_t at = 0; at < typed.size();) {
    const char32_t character = NextCharacter(typed, at);
    if (character == '\b') {
      Erase(-1);
    } else if (character >= ' ' || (character == '\n' && isMultiLine)) {
      InsertCharacter(character);
    }
  }
}

void TextEdit::InsertCharacter(char32_t character) {
  const std::size_t start = SelectionStart();
  // Works on a copy, so that a rejected character leaves the text and the selection as they were.
  // The limit applies to the text without the selection: at a limit of 3, "abc" still lets a
  // character replace a selected "b".
  std::string text = text_;
  text.erase(start, SelectionEnd() - start);
  if (characterLimit != 0 && CountCharacters(text) >= characterLimit) return;
  if (validator) character = validator(text, character);
  if (character == 0) return;
  std::string entered;
  AppendCharacter(entered, character);
  text_ = text.insert(start, entered);
  caret_ = anchor_ = start + entered.size();
}

void TextEdit::Erase(int count) {
  if (caret_ != anchor_) return EraseBetween(SelectionStart(), SelectionEnd());
  const std::size_t target = OffsetAfter(count);
  // The target is on either side of the caret, depending on the sign of the count. At the end of
  // the text, Erase(1) finds the caret itself and removes nothing.
  EraseBetween(std::min(caret_, target), std::max(caret_, target));
}

void TextEdit::EraseBetween(std::size_t from, std::size_t to) {
  text_.erase(from, to - from);
  caret_ = anchor_ = from;
}

}  // namespace engine
