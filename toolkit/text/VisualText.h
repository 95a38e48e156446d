#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace toolkit {

// A text as it is seen from left to right, for who has to break or mark it in that order. Arabic letters come in the forms
// in which they join, paired signs mirrored, and marks behind the letter that bears them.
struct VisualText {
  std::u16string letters;
  std::vector<int> from;  // for each letter, the place in the logical text that it comes from
};
// For languages that are written from right to left. So does each line run, also one that begins with a foreign word; only a
// text without any such letter, as "+10", runs from left to right.
VisualText ToVisual(std::u16string_view logical);

// Only the first step: Arabic letters in the forms in which they join, for who measures them. Places stay what they were;
// where an alef has joined the lam before it, kJoinedBefore takes its place.
std::u16string JoinLetters(std::u16string_view line);
constexpr char16_t kJoinedBefore = 0;

}  // namespace toolkit
