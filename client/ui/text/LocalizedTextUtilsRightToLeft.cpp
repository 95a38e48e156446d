/*
 * Wraps right-to-left text in reading order and only then reorders it for display, so that the
 * start of the text lands in the first line. The label overload caches a joined, tag-free source
 * and takes the plain path or, if there is markup, the path that carries a style with each
 * character. That path matches the styles to the wrapped lines, reorders both together and writes
 * the markup again.
 */
#include <algorithm>
#include <memory>
#include <vector>

#include "client/ui/text/LocalizedTextUtils.h"
#include "client/ui/text/RtLTextInfo.h"
#include "engine/core/Text.h"
#include "toolkit/text/Label.h"
#include "toolkit/text/Markup.h"
#include "toolkit/text/VisualText.h"

namespace Hux::UI {
namespace {

// A label's text, prepared for wrapping: without markup, letters joined, in logical order. Cached until it changes.
struct Source {
  std::string text;
  RtLTextInfo characters;  // empty if the text has no markup
  bool encoding;
};

std::shared_ptr<Source> MakeSource(const toolkit::Label& label) {
  auto source = std::make_shared<Source>();
  source->encoding = label.SupportsEncoding();
  const std::u16string joined =
      toolkit::JoinLetters(engine::ToUtf16(source->encoding ? toolkit::StripTags(label.Text()) : label.Text()));
  std::u16string characters;
  std::vector<int> from;
  // Styles are looked up by the index in `joined`, so `from` remembers it for each character that
  // stays. If the second of three units is a marker, `from` is {0, 2}.
  for (std::size_t i = 0; i < joined.size(); ++i) {
    if (joined[i] == toolkit::kJoinedBefore) continue;
    characters += joined[i];
    from.push_back(static_cast<int>(i));
  }
  source->text = engine::ToUtf8(characters);
  if (source->encoding && BBSEncoding::HasBBSEncoding(label.Text())) {
    source->characters = RtLTextInfo(characters, from, BBSEncoding::CreateTextState(label.Text()));
  }
  return source;
}

// Finds the style of each character of the wrapped lines. Indices differ between `lines` and `source`, because a line
// break may have replaced a space, or been inserted between characters.
std::vector<BBSEncoding::TextState> StatesOfLines(const RtLTextInfo& source, std::u16string_view lines) {
  std::vector<BBSEncoding::TextState> states;
  // The next source character to match. For source "ab cd" and lines "ab\ncd", the line break
  // takes the style of the space at 2 without passing it, and 'c' then skips to 3. `source` must
  // not be empty unless `lines` is.
  std::size_t at = 0;
  for (const char16_t character : lines) {
    if (character != u'\n') {
      while (at + 1 < source.Length() && source.GetCharAt(at).Char != character) ++at;
    }
    states.push_back(source.GetCharAt(std::min(at, source.Length() - 1)));
    if (at < source.Length() && source.GetCharAt(at).Char == character) ++at;
  }
  return states;
}

}  // namespace

bool LocalizedTextUtils::WrapTextRightToLeft(std::string_view text, toolkit::WrappedText& result) {
  BreakLines(text, /*isRightToLeft=*/true, /*clampHeight=*/true, result);
  result.text = engine::ToUtf8(toolkit::ToVisual(engine::ToUtf16(result.text)).text);
  result.isVisual = true;
  return result.fits;
}

bool LocalizedTextUtils::WrapTextRightToLeftWithBBS(std::string_view text, const RtLTextInfo& srcTextInfo,
                                                    RtLTextInfo& finalText) {
  toolkit::WrappedText wrapped;
  const bool textFits = BreakLines(text, /*isRightToLeft=*/true, /*clampHeight=*/true, wrapped);
  const std::u16string lines = engine::ToUtf16(wrapped.text);
  const toolkit::VisualText visual = toolkit::ToVisual(lines);
  // The styles are in the order of `lines`, so `logicalIndices` leads from each displayed
  // character back to its style.
  finalText = RtLTextInfo(visual.text, visual.logicalIndices, StatesOfLines(srcTextInfo, lines));
  return textFits;
}

void LocalizedTextUtils::WrapTextRightToLeft(toolkit::Label& label, toolkit::WrappedText& result) {
  auto source = std::static_pointer_cast<Source>(label.rightToLeftCache);
  // The cast is unchecked, so the cache may hold nothing but a Source. Only the encoding flag is
  // compared here, so a new text needs the cache emptied.
  if (!source || source->encoding != label.SupportsEncoding()) label.rightToLeftCache = source = MakeSource(label);
  if (source->characters.Length() == 0) {
    WrapTextRightToLeft(source->text, result);
    return;
  }
  RtLTextInfo lines;
  result.fits = WrapTextRightToLeftWithBBS(source->text, source->characters, lines);
  result.text = BBSEncoding::CreateBBSText(lines);
  result.isVisual = true;
}

}  // namespace Hux::UI
