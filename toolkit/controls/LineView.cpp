/*
 * Chooses which characters of a line fit into a field and records where each one starts. `Update`
 * keeps the scroll position from call to call, and the other methods translate between bytes and
 * distances with its results.
 */
#include "toolkit/controls/LineView.h"

#include <algorithm>
#include <cmath>

#include "engine/input/TextEdit.h"

namespace toolkit {

void LineView::Update(const std::string& line, bool isSecret, std::size_t caret, float fieldWidth,
                      const Measure& measure) {
  const std::vector<std::size_t> offsets = engine::GraphemeOffsets(line);
  // The offsets include the end of the line, so there is one more than there are characters.
  const std::size_t end = offsets.size() - 1;
  constexpr std::string_view kDot = "•";
  std::string dots;
  for (std::size_t i = 0; isSecret && i < end; ++i) dots += kDot;
  const auto characters = [&](std::size_t from, std::size_t to) {
    if (isSecret) return std::string_view(dots).substr(from * kDot.size(), (to - from) * kDot.size());
    return std::string_view(line).substr(offsets[from], offsets[to] - offsets[from]);
  };
  const auto fits = [&](std::size_t from, std::size_t to) { return measure(characters(from, to)) <= fieldWidth; };

  // A caret inside a character of several bytes moves to the end of that character.
  const auto found = static_cast<std::size_t>(std::ranges::lower_bound(offsets, caret) - offsets.begin());
  // The caret may be in new text that `line` does not have yet.
  const std::size_t caretCharacter = std::min(found, end);
  // Scrolls left to a caret before the view, or right until the text up to the caret fits.
  firstCharacter_ = std::min(firstCharacter_, caretCharacter);
  while (firstCharacter_ < caretCharacter && !fits(firstCharacter_, caretCharacter)) ++firstCharacter_;
  while (firstCharacter_ > 0 && fits(firstCharacter_ - 1, end)) --firstCharacter_;  // fills free space

  isRightToLeft_ = !isSecret && engine::IsRightToLeftText(line);
  // Both lists start with the position before the first visible character, so they are never empty
  // and keep equal lengths.
  byteIndices_ = {offsets[firstCharacter_]};
  distances_ = {0};
  std::size_t last = firstCharacter_;
  for (; last < end; ++last) {
    // Measures the whole text so far, as widths of single characters need not add up.
    const float width = measure(characters(firstCharacter_, last + 1));
    if (width > fieldWidth) break;
    byteIndices_.push_back(offsets[last + 1]);
    distances_.push_back(width);
  }
  visibleText_ = characters(firstCharacter_, last);
}

float LineView::DistanceOf(std::size_t byteIndex) const {
  const auto found = std::ranges::lower_bound(byteIndices_, byteIndex);
  const float distance = found == byteIndices_.end() ? Width() : distances_[found - byteIndices_.begin()];
  return isRightToLeft_ ? Width() - distance : distance;
}

std::size_t LineView::ByteIndexAt(float x) const {
  // Distances are stored in reading order, so right-to-left text is mirrored.
  if (isRightToLeft_) x = Width() - x;
  const auto nearest = std::ranges::min_element(distances_, {}, [x](float distance) { return std::abs(distance - x); });
  return byteIndices_[nearest - distances_.begin()];
}

}  // namespace toolkit
