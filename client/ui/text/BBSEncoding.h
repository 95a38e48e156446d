#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace Hux::UI {

// Separates the letters of a text from its markup, and restores the markup after the letters were reordered.
struct BBSEncoding {
  struct TextState {  // how a letter looks
    enum Flag : std::uint16_t {
      Bold = 1,
      Italic = 2,
      Underline = 4,
      Strikethrough = 8,
      SuperScript = 16,
      SubScript = 32,
      IgnoreTint = 64,
    };
    static constexpr engine::Color labelColor{-1, -1, -1, -1};  // the label's own color, for letters without color tag

    engine::Color Col = labelColor;
    std::uint16_t Flags = 0;
    bool operator==(const TextState&) const = default;
  };

  // Returns a state for each UTF-16 unit of the text without its markup.
  static std::vector<TextState> CreateTextState(std::string_view txt);
  static std::string CreateBBSText(std::u16string_view letters, std::span<const TextState> states);
};

}  // namespace Hux::UI
