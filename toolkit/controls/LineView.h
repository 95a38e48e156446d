#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace toolkit {

// The part of a line that fits into its field, and where its letters stand. Places are bytes of the whole line.
class LineView {
 public:
  using Measure = std::function<float(std::string_view)>;  // how wide a text is

  // Moves along the line no further than it must to have the caret in view. Of a secret only the number of letters shows.
  void Look(const std::string& line, bool isSecret, std::size_t caret, float room, const Measure& measure);

  const std::string& Seen() const { return seen_; }
  float Width() const { return at_.back(); }
  float At(std::size_t place) const;     // from the left end of what is seen; what lies outside is at one of its ends
  std::size_t PlaceAt(float x) const;    // between the letters next to it

 private:
  std::string seen_;
  std::size_t first_ = 0;               // the first letter that is seen
  std::vector<std::size_t> places_{0};  // of what is seen: between all letters
  std::vector<float> at_{0};            // how far from the first letter each of them is
  bool isFromRight_ = false;            // where the line begins
};

}  // namespace toolkit
