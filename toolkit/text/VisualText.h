#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace toolkit {

// A text in visual order, from left to right, for code that has to break or mark it in that order. Arabic letters have
// their joined forms, paired signs such as brackets are mirrored, and marks follow their letter.
struct VisualText {
  std::u16string letters;
  std::vector<int> from;  // for each letter, its index in the logical text
};
// For languages that are written from right to left. All lines run in that direction, even if one begins with a foreign
// word. Only a text without any right-to-left letter, such as "+10", runs from left to right.
VisualText ToVisual(std::u16string_view logical);

// Only does the first step, for measuring: replaces Arabic letters with their joined forms. All letters keep their
// index; an alef that has joined the lam before it is replaced with kJoinedBefore.
std::u16string JoinLetters(std::u16string_view line);
constexpr char16_t kJoinedBefore = 0;

}  // namespace toolkit
