#pragma once

namespace Hux::UI {

// Whether a line may end behind `cur`, where `next` follows. Some signs may not begin a line, others not end one, and
// words of Latin letters and digits stay whole.
struct ChineseTextUtils {
  static bool IsBlockEnd(char32_t cur, char32_t next);
};
struct JapaneseTextUtils {
  static bool IsBlockEnd(char32_t cur, char32_t next);
};

}  // namespace Hux::UI
