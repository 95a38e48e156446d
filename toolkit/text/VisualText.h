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
VisualText ToVisual(std::u16string_view logical);  // each line by itself

}  // namespace toolkit
