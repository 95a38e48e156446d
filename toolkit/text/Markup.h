#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

// Markup within a text. Anything else in brackets is plain text.
//   [FF8800] ... [-]      color; eight digits include alpha, and two stand for white
//   [b] ... [/b]          style; also i, u, s, sup and sub
//   [c] ... [/c]          ignores the label's own color
//   [url=...] ... [/url]  no effect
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
  std::size_t length = 0;  // in bytes; 0: no tag
  engine::Color color;     // for a Color tag; white if the tag has only two digits

  explicit operator bool() const { return length > 0; }
};

Tag TagAt(std::string_view text, std::size_t at);                  // returns the tag that starts at `at`, if any
std::optional<engine::Color> ParseColor(std::string_view digits);  // parses a color tag's digits; nullopt if invalid
std::string StripTags(std::string_view text);

}  // namespace toolkit
