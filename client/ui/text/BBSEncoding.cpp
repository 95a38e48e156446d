#include "client/ui/text/BBSEncoding.h"

#include <fmt/format.h>
#include <unicode/utf16.h>

#include <cmath>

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
constexpr Style styles[] = {
    {State::Bold, TagKind::Bold, TagKind::BoldEnd, "b"},
    {State::Italic, TagKind::Italic, TagKind::ItalicEnd, "i"},
    {State::Strikethrough, TagKind::Strikethrough, TagKind::StrikethroughEnd, "s"},
    {State::Underline, TagKind::Underline, TagKind::UnderlineEnd, "u"},
    {State::SuperScript, TagKind::Superscript, TagKind::SuperscriptEnd, "sup"},
    {State::SubScript, TagKind::Subscript, TagKind::SubscriptEnd, "sub"},
    {State::IgnoreTint, TagKind::IgnoreColor, TagKind::IgnoreColorEnd, "c"},
};

std::uint16_t FlagsAfter(std::uint16_t flags, TagKind tag) {
  for (const Style& style : styles) {
    if (tag != style.start && tag != style.end) continue;
    constexpr int scripts = State::SuperScript | State::SubScript;  // a letter has at most one of them
    const int without = style.flag & scripts ? scripts : static_cast<int>(style.flag);
    flags &= static_cast<std::uint16_t>(~without);
    if (tag == style.start) flags |= style.flag;
  }
  return flags;
}

std::string ColorTag(const engine::Color& color) {
  const auto byte = [](float channel) { return std::lround(channel * 255); };
  std::string tag = fmt::format("[{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
  if (byte(color.a) != 255) tag += fmt::format("{:02X}", byte(color.a));
  return tag + "]";
}

}  // namespace

std::vector<State> BBSEncoding::CreateTextState(std::string_view txt) {
  std::vector<State> states;
  std::vector<engine::Color> colors{State::labelColor};
  std::uint16_t flags = 0;
  for (std::size_t at = 0; at < txt.size();) {
    if (const toolkit::Tag tag = toolkit::TagAt(txt, at)) {
      if (tag.kind == TagKind::Color) colors.push_back(tag.color);
      if (tag.kind == TagKind::ColorEnd && colors.size() > 1) colors.pop_back();
      flags = FlagsAfter(flags, tag.kind);
      at += tag.length;
    } else {
      const char32_t letter = engine::TakeLetter(txt, at);
      states.insert(states.end(), U16_LENGTH(letter), {colors.back(), flags});
    }
  }
  return states;
}

std::string BBSEncoding::CreateBBSText(std::u16string_view letters, std::span<const State> states) {
  std::string text;
  State now;
  int colors = 0;  // number of open color tags
  const auto changeTo = [&](const State& next) {
    if (next.Col != now.Col && next.Col != State::labelColor) {
      text += ColorTag(next.Col);
      ++colors;
    } else if (next.Col != now.Col) {
      for (; colors > 0; --colors) text += "[-]";
    }
    for (const Style& style : styles) {
      if (now.Flags & ~next.Flags & style.flag) text += fmt::format("[/{}]", style.name);
    }
    for (const Style& style : styles) {
      if (next.Flags & ~now.Flags & style.flag) text += fmt::format("[{}]", style.name);
    }
    now = next;
  };
  for (std::size_t start = 0; start < letters.size();) {  // letters in a row that look the same share their tags
    std::size_t end = start + 1;
    while (end < letters.size() && states[end] == states[start]) ++end;
    if (states[start] != now) changeTo(states[start]);
    text += engine::ToUtf8(letters.substr(start, end - start));
    start = end;
  }
  return text;
}

}  // namespace Hux::UI
