#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace toolkit {

// A text in visual order, from left to right, for code that inserts markup in that order. Arabic letters have their
// joined forms, paired signs such as brackets are mirrored, and marks follow their character.
struct VisualText {
  std::u16string text;
  std::vector<int> logicalIndices;  // for each character, its index in the logical text
};
// Puts a text of a right-to-left language into visual order. All its lines run from right to left, even if one begins
// with a foreign word. Only a text without any right-to-left letter, such as "+10", runs from left to right.
VisualText ToVisual(std::u16string_view logical);

// Replaces Arabic letters with their joined forms, for measuring. All characters keep their order and index: an alef
// that merges with the lam before it becomes kJoinedBefore.
std::u16string JoinLetters(std::u16string_view line);
constexpr char16_t kJoinedBefore = 0;

}  // namespace toolkit
