#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

// Markup within a text: [FF8800] and [FF8800CC] set a color, two digits set white, and [-] ends it; [b] [i] [u] [s]
// [sup] [sub] start a style, and [/b] ... end it; from [c] to [/c] the label's own color is ignored; [url=...] and
// [/url] show nothing. Anything else in brackets is plain text.
namespace toolkit {

enum class TagKind : std::uint8_t {
  None,
  Color,
  ColorEnd,
  Bold,
  BoldEnd,
  Italic,
  ItalicEnd,
  Underline,
  UnderlineEnd,
  Strikethrough,
  StrikethroughEnd,
  IgnoreColor,
  IgnoreColorEnd,
  Superscript,
  SuperscriptEnd,
  Subscript,
  SubscriptEnd,
  Link,
};

struct Tag {
  TagKind kind = TagKind::None;
  std::size_t length = 0;  // in bytes; 0 where no tag starts
  engine::Color color;     // for a Color tag; white if the tag has only two digits

  explicit operator bool() const { return length > 0; }
};

Tag TagAt(std::string_view text, std::size_t at);                  // the tag that starts there
std::optional<engine::Color> ParseColor(std::string_view digits);  // as in tags; nullopt if they are not a color
std::string StripTags(std::string_view text);

}  // namespace toolkit
