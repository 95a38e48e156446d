#include "toolkit/controls/LineView.h"

#include <algorithm>
#include <cmath>

#include "engine/input/TextEdit.h"

namespace toolkit {

void LineView::Update(const std::string& line, bool isSecret, std::size_t caret, float fieldWidth,
                      const Measure& measure) {
  const std::vector<std::size_t> offsets = engine::LetterOffsets(line);
  const std::size_t end = offsets.size() - 1;
  constexpr std::string_view kDot = "•";
  std::string dots;
  for (std::size_t i = 0; isSecret && i < end; ++i) dots += kDot;
  const auto letters = [&](std::size_t from, std::size_t to) {
    if (isSecret) return std::string_view(dots).substr(from * kDot.size(), (to - from) * kDot.size());
    return std::string_view(line).substr(offsets[from], offsets[to] - offsets[from]);
  };
  const auto fits = [&](std::size_t from, std::size_t to) { return measure(letters(from, to)) <= fieldWidth; };

  const auto found = static_cast<std::size_t>(std::ranges::lower_bound(offsets, caret) - offsets.begin());
  const std::size_t caretLetter = std::min(found, end);  // the caret may be in new text that `line` does not have yet
  firstLetter_ = std::min(firstLetter_, caretLetter);
  while (firstLetter_ < caretLetter && !fits(firstLetter_, caretLetter)) ++firstLetter_;
  while (firstLetter_ > 0 && fits(firstLetter_ - 1, end)) --firstLetter_;  // fills free space

  isRightToLeft_ = !isSecret && engine::BeginsAtRight(line);
  byteIndices_ = {offsets[firstLetter_]};
  distances_ = {0};
  std::size_t last = firstLetter_;
  for (; last < end; ++last) {
    const float width = measure(letters(firstLetter_, last + 1));
    if (width > fieldWidth) break;
    byteIndices_.push_back(offsets[last + 1]);
    distances_.push_back(width);
  }
  visibleText_ = letters(firstLetter_, last);
}

float LineView::DistanceOf(std::size_t byteIndex) const {
  const auto found = std::ranges::lower_bound(byteIndices_, byteIndex);
  const float distance =
      found == byteIndices_.end() ? Width() : distances_[static_cast<std::size_t>(found - byteIndices_.begin())];
  return isRightToLeft_ ? Width() - distance : distance;
}

std::size_t LineView::ByteIndexAt(float x) const {
  if (isRightToLeft_) x = Width() - x;
  const auto nearest = std::ranges::min_element(distances_, {}, [x](float distance) { return std::abs(distance - x); });
  return byteIndices_[static_cast<std::size_t>(nearest - distances_.begin())];
}

}  // namespace toolkit
