/*
 * Recognizes markup tags in a text, one position at a time. TagAt compares the text there with the
 * fixed tags, then tries a link, then a color of two, six or eight digits, which ParseColor turns
 * into channels. Whatever fails all of these has length 0 and counts as plain text, so a caller
 * moves on by the length of a tag or by one byte, as StripTags does.
 */
#include "toolkit/text/Markup.h"

#include <array>
#include <charconv>

namespace toolkit {
namespace {

struct NamedTag {
  std::string_view text;
  TagKind kind;
};
constexpr std::array kNamedTags{
    NamedTag{"[-]", TagKind::ColorEnd},          NamedTag{"[b]", TagKind::Bold},
    NamedTag{"[/b]", TagKind::BoldEnd},          NamedTag{"[i]", TagKind::Italic},
    NamedTag{"[/i]", TagKind::ItalicEnd},        NamedTag{"[u]", TagKind::Underline},
    NamedTag{"[/u]", TagKind::UnderlineEnd},     NamedTag{"[s]", TagKind::Strikethrough},
    NamedTag{"[/s]", TagKind::StrikethroughEnd}, NamedTag{"[c]", TagKind::IgnoreColor},
    NamedTag{"[/c]", TagKind::IgnoreColorEnd},   NamedTag{"[sup]", TagKind::Superscript},
    NamedTag{"[/sup]", TagKind::SuperscriptEnd}, NamedTag{"[sub]", TagKind::Subscript},
    NamedTag{"[/sub]", TagKind::SubscriptEnd},   NamedTag{"[/url]", TagKind::Link},
};

// Parses a color with this many digits in brackets.
Tag ColorTag(std::string_view text, std::size_t digits) {
  // The bracket must directly follow the digits: with six, it is at index 7 of at least 8 bytes.
  if (text.size() < digits + 2 || text[digits + 1] != ']') return {};
  const auto color = ParseColor(text.substr(1, digits));
  return color ? Tag{TagKind::Color, digits + 2, *color} : Tag();
}

}  // namespace

std::optional<engine::Color> ParseColor(std::string_view digits) {
  std::uint32_t value = 0;
  const char* end = digits.data() + digits.size();
  // Parsing stops at anything but a hexadecimal digit, even at a minus, so it must have reached
  // the end.
  if (std::from_chars(digits.data(), end, value, 16).ptr != end) return {};
  if (digits.size() == 2) return engine::Color(1);
  if (digits.size() != 6 && digits.size() != 8) return {};
  // Adds full alpha: FF8800 becomes FF8800FF.
  if (digits.size() == 6) value = value << 8 | 0xFF;
  const auto channel = [&](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
  return engine::Color(channel(24), channel(16), channel(8), channel(0));
}

Tag TagAt(std::string_view text, std::size_t at) {
  if (at >= text.size() || text[at] != '[') return {};
  text.remove_prefix(at);
  for (const NamedTag& named : kNamedTags) {
    if (text.starts_with(named.text)) return {named.kind, named.text.size(), {}};
  }
  if (text.starts_with("[url=")) {
    // A link ends at the first closing bracket, even one within the address. An unclosed link
    // takes the rest of the text.
    const std::size_t end = text.find(']');
    return {TagKind::Link, end == text.npos ? text.size() : end + 1, {}};
  }
  for (const std::size_t digits : {2, 6, 8}) {
    if (const Tag tag = ColorTag(text, digits)) return tag;
  }
  return {};
}

std::string StripTags(std::string_view text) {
  std::string plain;
  plain.reserve(text.size());
  for (std::size_t at = 0; at < text.size();) {
    if (const Tag tag = TagAt(text, at)) {
      at += tag.length;
    } else {
      plain += text[at++];
    }
  }
  return plain;
}

}  // namespace toolkit
