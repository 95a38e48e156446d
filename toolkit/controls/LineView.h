#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace toolkit {

// The visible part of a line of text in an input field, and the positions of its characters. A `byteIndex` is a
// position in the whole line, in bytes.
class LineView {
 public:
  using Measure = std::function<float(std::string_view)>;  // returns the width of a text

  // Finds the part of a line to show in a field with this width. Scrolls only as far as necessary to show the caret. A
  // secret line is shown as dots.
  void Update(const std::string& line, bool isSecret, std::size_t caret, float fieldWidth, const Measure& measure);

  const std::string& VisibleText() const { return visibleText_; }
  float Width() const { return distances_.back(); }
  // Returns the distance of a character from the left end of the visible text. Characters outside the visible text
  // count as being at its nearest end.
  float DistanceOf(std::size_t byteIndex) const;
  std::size_t ByteIndexAt(float x) const;  // position between two characters that is nearest to `x`

 private:
  std::string visibleText_;
  std::size_t firstCharacter_ = 0;           // index of the first visible character
  std::vector<std::size_t> byteIndices_{0};  // positions before, between and after the visible characters
  std::vector<float> distances_{0};          // distance of each position from the first visible character
  bool isRightToLeft_ = false;               // whether the text reads from right to left
};

}  // namespace toolkit
