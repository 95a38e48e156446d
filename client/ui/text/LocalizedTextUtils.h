#pragma once

#include <string_view>

#include "toolkit/text/TextHooks.h"

namespace Hux::UI {

// Breaks texts into lines as the current language does. toolkit::TextPrinter::Shared() says how much room there is and
// how wide letters are. Main thread.
struct LocalizedTextUtils {
  // Chinese and Japanese break between most signs, Thai between its words, others behind blanks and hyphens. What does
  // not fit is cut behind the last line that does; a word longer than a line is split. True when all fits.
  static bool WrapText(std::string_view text, const toolkit::WrapOptions& options, toolkit::WrappedText& result);
  // The same for the text of a label in a language from right to left, each line in the order in which it is seen.
  static void WrapTextRightToLeft(toolkit::Label& label, toolkit::WrappedText& result);
};

}  // namespace Hux::UI
