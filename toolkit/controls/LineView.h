#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace toolkit {

// The visible part of a line of text in an input field, and the positions of its letters. A `byteIndex` is a position
// in the whole line, in bytes.
class LineView {
 public:
  using Measure = std::function<float(std::string_view)>;  // returns the width of a text

  // Finds the part of a line to show in a field with a width of `room`. Scrolls only as far as necessary to show the
  // caret. A secret line is shown as dots.
  void Look(const std::string& line, bool isSecret, std::size_t caret, float room, const Measure& measure);

  const std::string& Seen() const { return seen_; }
  float Width() const { return at_.back(); }
  float At(std::size_t byteIndex) const;  // distance from the left end of the visible part, limited to that part
  std::size_t PlaceAt(float x) const;     // the nearest place between two letters

 private:
  std::string seen_;
  std::size_t first_ = 0;                    // index of the first visible letter
  std::vector<std::size_t> byteIndices_{0};  // before, between and after all visible letters
  std::vector<float> at_{0};                 // distance of each place from the first visible letter
  bool isFromRight_ = false;                 // whether the text reads from right to left
};

}  // namespace toolkit
