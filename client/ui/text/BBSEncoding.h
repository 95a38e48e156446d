#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace Hux::UI {

class RtLTextInfo;

// Separates the characters of a text from its markup, and restores the markup after the characters were reordered.
struct BBSEncoding {
  struct TextState {  // the style of a character
    enum Flag : std::uint16_t {
      Bold = 1,
      Italic = 2,
      Underline = 4,
      Strikethrough = 8,
      SuperScript = 16,
      SubScript = 32,
      IgnoreTint = 64,
    };
    static constexpr engine::Color labelColor{-1, -1, -1, -1};  // the label's own color, where no color tag applies

    engine::Color Col = labelColor;
    std::uint16_t Flags = 0;
    bool operator==(const TextState&) const = default;
  };

  // Returns a state for each UTF-16 unit of the text without its markup.
  static std::vector<TextState> CreateTextState(std::string_view txt);
  static std::string CreateBBSText(const RtLTextInfo& rtlTextInfo);

  // Tags as characters of Unicode's private use area.
  enum class SpecialCode : char16_t {
    NoTag = 0,
    BBSTag = 0xF000,
    ColorTag,
    ColorTagEnd,
    BoldTag,
    BoldTagEnd,
    ItalicTag,
    ItalicTagEnd,
    UnderlineTag,
    UnderlineTagEnd,
    StrikethroughTag,
    StrikethroughTagEnd,
    IgnoreColorTag,
    IgnoreColorTagEnd,
    SuperScriptTag,
    SuperScriptTagEnd,
    SubScriptTag,
    SubScriptTagEnd,
    ColorVal = 0xF100,  // first of 256 codes, one for each value of a color's channel
  };
  // Returns the tag at `index`, and moves `index` behind it. Also skips a link, but returns NoTag for it. If
  // `colorBuffer` is set, appends the color of a color tag to it, multiplied by its alpha if `premultiply` is set.
  static SpecialCode ParseSymbol(std::string_view text, std::size_t& index, std::u16string* colorBuffer = nullptr,
                                 bool premultiply = false);
  static engine::Color ParseColor(std::string_view text, std::size_t index);  // color of the tag at `index`, or white
  static bool HasBBSEncoding(std::string_view text);
  // Returns whether a tag ends at `index`. If so, moves `index` in front of it; -1 if the text begins with the tag.
  static bool IsSymbolRtL(std::string_view text, std::ptrdiff_t& index);
  static void Append(std::u16string& intoBuffer, const engine::Color& color);  // adds a character for each channel
};

}  // namespace Hux::UI
