#pragma once

namespace Hux::UI {

// The rules for breaking Chinese text into lines: some characters must not begin a line, others must not end one, and
// words of Latin letters and digits stay whole.
struct ChineseTextUtils {
  static bool IsBlockEnd(char32_t cur, char32_t next);  // whether a line may break between these characters
};
// The rules for breaking Japanese text into lines, like ChineseTextUtils.
struct JapaneseTextUtils {
  static bool IsBlockEnd(char32_t cur, char32_t next);  // whether a line may break between these characters
};

}  // namespace Hux::UI
