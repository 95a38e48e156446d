/*
 * Translates between marked-up text and characters with a separate style. CreateTextState strips
 * the tags and yields one TextState per UTF-16 unit; after reordering, CreateBBSText compares the
 * state of neighboring characters and writes tags where it changes. Both directions rely on the
 * `styles` table, so a new style needs an entry there. The remaining functions work on single
 * tags: they recognize one from its start or its end, and encode it or its color as private use
 * characters.
 */
#include "client/ui/text/BBSEncoding.h"

#include <fmt/format.h>
#include <unicode/utf16.h>

#include <cmath>
#include <utility>

#include "client/ui/text/RtLTextInfo.h"
#include "engine/core/Text.h"
#include "toolkit/text/Markup.h"

namespace Hux::UI {
namespace {

using State = BBSEncoding::TextState;
using toolkit::TagKind;

struct Style {
  State::Flag flag;
  TagKind start, end;
  std::string_view name;
};
// SuperScript must stay before SubScript. A change from superscript to subscript is then written
// as "[/sup][sub]"; in the other order, "[/sup]" would end the subscript that has just begun.
constexpr Style styles[] = {
    {State::Bold, TagKind::Bold, TagKind::BoldEnd, "b"},
    {State::Italic, TagKind::Italic, TagKind::ItalicEnd, "i"},
    {State::Strikethrough, TagKind::Strikethrough, TagKind::StrikethroughEnd, "s"},
    {State::Underline, TagKind::Underline, TagKind::UnderlineEnd, "u"},
    {State::SuperScript, TagKind::Superscript, TagKind::SuperscriptEnd, "sup"},
    {State::SubScript, TagKind::Subscript, TagKind::SubscriptEnd, "sub"},
    {State::IgnoreTint, TagKind::IgnoreColor, TagKind::IgnoreColorEnd, "c"},
};

// Tags that are not in `styles`, such as colors, leave the flags as they are. A script tag clears
// both script flags first: with bold subscript (1 + 32), "[sup]" removes 32 and adds 16, which
// gives 17.
std::uint16_t FlagsAfter(std::uint16_t flags, TagKind tag) {
  for (const Style& style : styles) {
    if (tag != style.start && tag != style.end) continue;
    constexpr int scripts = State::SuperScript | State::SubScript;  // a character has at most one of them
    const int removedFlags = style.flag & scripts ? scripts : static_cast<int>(style.flag);
    flags &= static_cast<std::uint16_t>(~removedFlags);
    if (tag == style.start) flags |= style.flag;
  }
  return flags;
}

// Channels are rounded, and alpha is written only if it is not 255: (1, 0.5, 0, 1) becomes
// "[FF8000]". The negative channels of labelColor have no such form, so callers must exclude it.
std::string ColorTag(const engine::Color& color) {
  const auto byte = [](float channel) { return std::lround(channel * 255); };
  std::string tag = fmt::format("[{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
  if (byte(color.a) != 255) tag += fmt::format("{:02X}", byte(color.a));
  return tag + "]";
}

}  // namespace

std::vector<State> BBSEncoding::CreateTextState(std::string_view txt) {
  std::vector<State> states;
  // The label's color at the bottom is never popped, so back() stays valid even if the text has
  // more end tags than color tags.
  std::vector<engine::Color> colors{State::labelColor};
  std::uint16_t flags = 0;
  for (std::size_t at = 0; at < txt.size();) {
    if (const toolkit::Tag tag = toolkit::TagAt(txt, at)) {
      if (tag.kind == TagKind::Color) colors.push_back(tag.color);
      if (tag.kind == TagKind::ColorEnd && colors.size() > 1) colors.pop_back();
      flags = FlagsAfter(flags, tag.kind);
      at += tag.length;
    } else {
      const char32_t character = engine::NextCharacter(txt, at);
      // A character outside the basic plane takes two UTF-16 units and gets two equal states,
      // which keeps the indices aligned with UTF-16 text.
      states.insert(states.end(), U16_LENGTH(character), {colors.back(), flags});
    }
  }
  return states;
}

std::string BBSEncoding::CreateBBSText(const RtLTextInfo& rtlTextInfo) {
  std::string text;
  State current;
  int openColorTags = 0;
  // A new color is nested in the previous one, and only the return to the label's color closes
  // them all: red "a", blue "b" and plain "c" become "[FF0000]a[0000FF]b[-][-]c".
  const auto changeTo = [&](const State& next) {
    if (next.Col != current.Col && next.Col != State::labelColor) {
      text += ColorTag(next.Col);
      ++openColorTags;
    } else if (next.Col != current.Col) {
      for (; openColorTags > 0; --openColorTags) text += "[-]";
    }
    for (const Style& style : styles) {
      if (((current.Flags ^ next.Flags) & style.flag) == 0) continue;
      const bool begins = (next.Flags & style.flag) != 0;
      // "[sup]" has ended the subscript already, and "[/sub]" would end both.
      if (!begins && style.flag == State::SubScript && next.Flags & State::SuperScript) continue;
      text += fmt::format("[{}{}]", begins ? "" : "/", style.name);
    }
    current = next;
  };
  std::u16string run;  // successive characters with the same style; they share their tags
  for (std::size_t i = 0; i < rtlTextInfo.Length(); ++i) {
    const RtLTextInfo::RtLCharInfo& character = rtlTextInfo.GetCharAt(i);
    if (!character.AreSameState(current)) {
      // The finished run must be written before the tags of the next style.
      text += engine::ToUtf8(std::exchange(run, {}));
      changeTo(character);
    }
    run += character.Char;
  }
  return text + engine::ToUtf8(run);
}

// ---- Tags

BBSEncoding::SpecialCode BBSEncoding::ParseSymbol(std::string_view text, std::size_t& index,
                                                  std::u16string* colorBuffer, bool premultiply) {
  const toolkit::Tag tag = toolkit::TagAt(text, index);
  if (tag.kind == TagKind::Color && tag.length > 4 && colorBuffer) {  // tags with two digits have no color
    Append(*colorBuffer, premultiply ? engine::Lerp({0, 0, 0, 0}, tag.color, tag.color.a) : tag.color);
  }
  index += tag.length;
  if (!tag || tag.kind == TagKind::Link) return SpecialCode::NoTag;
  static_assert(static_cast<int>(SpecialCode::SubScriptTagEnd) - static_cast<int>(SpecialCode::BBSTag) ==
                static_cast<int>(TagKind::SubscriptEnd));  // both enumerations have the same order
  // The kind serves as an offset: SubscriptEnd is 16 and gives 0xF010. The assertion compares only
  // the last values, so a new kind must go to the same place in both enumerations.
  return static_cast<SpecialCode>(static_cast<int>(SpecialCode::BBSTag) + static_cast<int>(tag.kind));
}

engine::Color BBSEncoding::ParseColor(std::string_view text, std::size_t index) {
  // The closing bracket decides the length: at index 0, "[FF0000]" has it at 7, and a tag with
  // alpha at 9. Unreadable digits give white.
  for (const std::size_t digits : {6, 8}) {
    const std::size_t end = index + 1 + digits;
    if (end < text.size() && text[end] == ']') {
      return toolkit::ParseColor(text.substr(index + 1, digits)).value_or(engine::Color(1));
    }
  }
  return engine::Color(1);
}

bool BBSEncoding::HasBBSEncoding(std::string_view text) {
  for (std::size_t at = text.find('['); at < text.size(); at = text.find('[', at)) {
    const std::size_t start = at;
    if (ParseSymbol(text, at) != SpecialCode::NoTag) return true;
    // ParseSymbol has already moved past a link; a plain bracket must be stepped over here, or the
    // loop would not end.
    if (at == start) ++at;
  }
  return false;
}

bool BBSEncoding::IsSymbolRtL(std::string_view text, std::ptrdiff_t& index) {
  constexpr std::ptrdiff_t kTagLengths[] = {3, 4, 5, 6, 8, 10};
  for (const std::ptrdiff_t length : kTagLengths) {
    const std::ptrdiff_t start = index + 1 - length;
    // The lengths ascend, so the longer ones would not fit either.
    if (start < 0) return false;
    const auto first = static_cast<std::size_t>(start);
    // The tag must end exactly at `index`: for "a[-]" and index 3, length 3 gives start 1, and
    // `index` becomes 0.
    const toolkit::Tag tag = toolkit::TagAt(text, first);
    if (tag.length != static_cast<std::size_t>(length) || text.substr(first).starts_with("[url=")) continue;
    index = start - 1;
    return true;
  }
  return false;
}

void BBSEncoding::Append(std::u16string& intoBuffer, const engine::Color& color) {
  for (const float channel : {color.r, color.g, color.b, color.a}) {
    // Channels must lie between 0 and 1 to stay within the 256 codes: 0 gives 0xF100, 1 gives
    // 0xF1FF.
    intoBuffer += static_cast<char16_t>(static_cast<int>(SpecialCode::ColorVal) + std::lround(channel * 255));
  }
}

}  // namespace Hux::UI
