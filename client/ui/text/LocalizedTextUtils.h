#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "toolkit/text/TextHooks.h"

namespace Hux::UI {

class RtLTextInfo;

// Breaks texts into lines by the rules of the current language. The available room and the widths of characters come
// from toolkit::TextMeasurer::Shared(). Main thread.
class LocalizedTextUtils {
 public:
  // Chinese and Japanese text breaks between most characters, Thai between words, anything else after spaces and
  // hyphens. Text that doesn't fit is cut after the last line that does; a word longer than a line is split. Returns
  // whether everything fits without splitting a word. Of the options, only `clampHeight` has an effect.
  static bool WrapText(std::string_view text, const toolkit::WrapOptions& options, toolkit::WrappedText& result);
  static bool WrapTextLeftToRight(std::string_view text, const toolkit::WrapOptions& options,
                                  toolkit::WrappedText& result);

  // Right-to-left text breaks only after spaces; a word longer than a line begins on a new line, and is split. The
  // height is always limited; `widthUsage` and `heightUsage` stay 0. The resulting lines are in visual order. The
  // letters of `text` must already be joined: see JoinLetters in toolkit/text/VisualText.h. Returns false if the text
  // was cut.
  static bool WrapTextRightToLeft(std::string_view text, toolkit::WrappedText& result);
  // Does the same for a text whose markup was removed. `srcTextInfo` has the style of each character.
  static bool WrapTextRightToLeftWithBBS(std::string_view text, const RtLTextInfo& srcTextInfo, RtLTextInfo& finalText);
  static void WrapTextRightToLeft(toolkit::Label& label, toolkit::WrappedText& result);  // wraps the text of a label

  // Returns the width of a part of a text, without its markup. The position and the length are in bytes.
  static float GetStringWidth(std::string_view textBuffer, std::size_t fromIndex, std::size_t len);
  static void PrependToBuffer(std::string& intoBuffer, std::string_view fromBuffer) {
    intoBuffer.insert(0, fromBuffer);
  }
  static void AppendToBuffer(std::string& intoBuffer, std::string_view fromBuffer) { intoBuffer += fromBuffer; }

 private:
  static bool BreakLines(std::string_view text, bool isRightToLeft, bool clampHeight, toolkit::WrappedText& result);
};

}  // namespace Hux::UI
