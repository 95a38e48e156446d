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
// Each line by itself, but all in the direction of the first letter that has one: a line may begin with a foreign word.
VisualText ToVisual(std::u16string_view logical);

// Only the first step: Arabic letters in the forms in which they join, for who measures them. Places stay what they were;
// where an alef has joined the lam before it, kJoinedBefore takes its place.
std::u16string JoinLetters(std::u16string_view line);
constexpr char16_t kJoinedBefore = 0;

}  // namespace toolkit
