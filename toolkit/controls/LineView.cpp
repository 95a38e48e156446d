#include "toolkit/controls/LineView.h"

#include <algorithm>
#include <cmath>

#include "engine/input/TextEdit.h"

namespace toolkit {

void LineView::Look(const std::string& line, bool isSecret, std::size_t caret, float room, const Measure& measure) {
  const std::vector<std::size_t> offsets = engine::LetterOffsets(line);
  const std::size_t end = offsets.size() - 1;
  constexpr std::string_view kDot = "•";
  std::string dots;
  for (std::size_t i = 0; isSecret && i < end; ++i) dots += kDot;
  const auto letters = [&](std::size_t from, std::size_t to) {
    if (isSecret) return std::string_view(dots).substr(from * kDot.size(), (to - from) * kDot.size());
    return std::string_view(line).substr(offsets[from], offsets[to] - offsets[from]);
  };
  const auto fits = [&](std::size_t from, std::size_t to) { return measure(letters(from, to)) <= room; };

  const auto found = static_cast<std::size_t>(std::ranges::lower_bound(offsets, caret) - offsets.begin());
  const std::size_t caretLetter = std::min(found, end);  // the caret may be in new text that `line` does not have yet
  first_ = std::min(first_, caretLetter);
  while (first_ < caretLetter && !fits(first_, caretLetter)) ++first_;
  while (first_ > 0 && fits(first_ - 1, end)) --first_;  // fills free space

  isFromRight_ = !isSecret && engine::BeginsAtRight(line);
  byteIndices_ = {offsets[first_]};
  at_ = {0};
  std::size_t last = first_;
  for (; last < end; ++last) {
    const float width = measure(letters(first_, last + 1));
    if (width > room) break;
    byteIndices_.push_back(offsets[last + 1]);
    at_.push_back(width);
  }
  seen_ = letters(first_, last);
}

float LineView::At(std::size_t byteIndex) const {
  const auto found = std::ranges::lower_bound(byteIndices_, byteIndex);
  const float at = found == byteIndices_.end() ? Width() : at_[static_cast<std::size_t>(found - byteIndices_.begin())];
  return isFromRight_ ? Width() - at : at;
}

std::size_t LineView::PlaceAt(float x) const {
  if (isFromRight_) x = Width() - x;
  const auto nearest = std::ranges::min_element(at_, {}, [x](float at) { return std::abs(at - x); });
  return byteIndices_[static_cast<std::size_t>(nearest - at_.begin())];
}

}  // namespace toolkit
