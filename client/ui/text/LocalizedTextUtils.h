#pragma once

#include <string_view>

#include "toolkit/text/TextHooks.h"

namespace Hux::UI {

// Breaks texts into lines by the rules of the current language. The available room and the widths of letters come from
// toolkit::TextPrinter::Shared(). Main thread.
struct LocalizedTextUtils {
  // Chinese and Japanese text breaks between most characters, Thai between words, anything else after spaces and
  // hyphens. Text that doesn't fit is cut after the last line that does; a word longer than a line is split. Returns
  // true if everything fits.
  static bool WrapText(std::string_view text, const toolkit::WrapOptions& options, toolkit::WrappedText& result);
  // Wraps the text of a label in a right-to-left language by the same rules, and puts the letters of each line into
  // visual order.
  static void WrapTextRightToLeft(toolkit::Label& label, toolkit::WrappedText& result);
};

}  // namespace Hux::UI
