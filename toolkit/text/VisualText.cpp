/*
 * Turns text from logical order into the order in which it is drawn, and records where each
 * character came from. ToVisual cuts the text at line breaks and gives each line to AddLine, which
 * joins the letters, asks ICU for the runs of one direction, and has a Writer append them to the
 * shared result. Joining keeps all indices, so runs found in the unjoined line also fit the joined
 * one.
 */
#include "toolkit/text/VisualText.h"

#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/ushape.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <memory>

namespace toolkit {
namespace {

bool IsRightToLeftCharacter(char16_t character) {
  const UCharDirection direction = u_charDirection(character);
  return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
}
bool IsMark(char16_t character) { return (U_GET_GC_MASK(character) & U_GC_M_MASK) != 0; }

class Writer {
 public:
  Writer(std::u16string_view characters, std::size_t start, VisualText& to)
      : characters_(characters), start_(start), to_(to) {}

  void AddForwards(std::size_t first, std::size_t end) {
    for (; first < end; ++first) Add(characters_[first], first);
  }
  void AddBackwards(std::size_t first, std::size_t end) {
    while (end > first) {
      // Marks and the second halves of surrogate pairs are not written alone. For a letter, its
      // dot and another letter, the indices come out as 2, 0, 1: the dot still follows its letter.
      std::size_t base = end - 1;  // the character to which the marks before `end` belong
      while (base > first && (IsMark(characters_[base]) || U16_IS_TRAIL(characters_[base]))) --base;
      Add(static_cast<char16_t>(u_charMirror(characters_[base])), base);
      AddForwards(base + 1, end);
      end = base;
    }
  }

 private:
  void Add(char16_t character, std::size_t at) {
    // A skipped character gets no index either, so both members of `to_` stay equally long, but
    // the indices can have gaps.
    if (character == kJoinedBefore || u_hasBinaryProperty(character, UCHAR_BIDI_CONTROL)) return;
    to_.text += character;
    to_.logicalIndices.push_back(static_cast<int>(start_ + at));
  }

  std::u16string_view characters_;
  std::size_t start_;
  VisualText& to_;
};

void AddLine(std::u16string_view line, std::size_t start, UBiDi* directions, UBiDiLevel lineDirection, VisualText& to) {
  const std::u16string joined = JoinLetters(line);
  Writer writer(joined, start, to);
  UErrorCode error = U_ZERO_ERROR;
  // An empty line has no runs. After an error, the later ICU calls do nothing, and the line adds
  // nothing.
  ubidi_setPara(directions, line.data(), static_cast<std::int32_t>(line.size()), lineDirection, nullptr, &error);
  const std::int32_t runs = ubidi_countRuns(directions, &error);
  for (std::int32_t run = 0; run < runs && U_SUCCESS(error); ++run) {
    std::int32_t first = 0, length = 0;
    const bool isRightToLeft = ubidi_getVisualRun(directions, run, &first, &length) == UBIDI_RTL;
    const auto from = static_cast<std::size_t>(first), end = static_cast<std::size_t>(first + length);
    if (isRightToLeft) {
      writer.AddBackwards(from, end);
    } else {
      writer.AddForwards(from, end);
    }
  }
}

}  // namespace

std::u16string JoinLetters(std::u16string_view line) {
  const auto size = static_cast<std::int32_t>(line.size());
  // Shaping can only shorten the text, by merging lam with alef, so a buffer of the same size is
  // enough.
  std::u16string shaped(line), joined(line);
  UErrorCode error = U_ZERO_ERROR;
  u_shapeArabic(line.data(), size, shaped.data(), size, U_SHAPE_LETTERS_SHAPE | U_SHAPE_TEXT_DIRECTION_LOGICAL, &error);
  if (U_FAILURE(error)) return joined;
  bool hasTakenAlef = false;
  // `shaped` has a single character for a lam and the alef after it, so `next` falls behind `i`.
  for (std::size_t i = 0, next = 0; i < line.size(); ++i) {
    // A mark may stand between lam and alef. For lam, mark, alef, `shaped` has two characters: the
    // merged one and the mark. The flag outlasts the mark, and the alef takes nothing from
    // `shaped`.
    if (hasTakenAlef && !IsMark(line[i])) {
      hasTakenAlef = false;
      joined[i] = kJoinedBefore;
      continue;
    }
    const char16_t character = shaped[next++];
    if (IsMark(line[i])) continue;  // a joined mark would stand apart from its character
    joined[i] = character;
    const bool isLamWithAlef = character >= 0xFEF5 && character <= 0xFEFC;
    // A merged character that was already in the line has no alef after it to take.
    hasTakenAlef = isLamWithAlef && line[i] != character;
  }
  return joined;
}

VisualText ToVisual(std::u16string_view logical) {
  const std::unique_ptr<UBiDi, decltype(&ubidi_close)> directions(ubidi_open(), ubidi_close);
  const bool isRightToLeft = std::ranges::any_of(logical, IsRightToLeftCharacter);
  VisualText visual;
  for (std::size_t start = 0;;) {
    // Without another line break, `find` returns npos, and the line ends with the text. A text
    // that ends in a line break has an empty last line.
    const std::size_t end = std::min(logical.find(u'\n', start), logical.size());
    AddLine(logical.substr(start, end - start), start, directions.get(), isRightToLeft ? 1 : 0, visual);
    if (end == logical.size()) return visual;
    visual.text += u'\n';
    visual.logicalIndices.push_back(static_cast<int>(end));
    start = end + 1;
  }
}

}  // namespace toolkit
