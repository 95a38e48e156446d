#pragma once

namespace Hux::UI {

// Return whether a line may break between `cur` and `next`. Some characters must not begin a line, others must not end
// one, and words of Latin letters and digits stay whole.
struct ChineseTextUtils {
  static bool IsBlockEnd(char32_t cur, char32_t next);
};
struct JapaneseTextUtils {
  static bool IsBlockEnd(char32_t cur, char32_t next);
};

}  // namespace Hux::UI
