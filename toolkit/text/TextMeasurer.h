#pragma once

#include <cstddef>
#include <string_view>

#include "engine/core/Math.h"
#include "engine/core/Object.h"

namespace toolkit {

class BitmapFont;
class TrueTypeFont;

enum class FontStyle { Normal, Bold, Italic, BoldAndItalic };
inline bool IsBold(FontStyle style) { return style == FontStyle::Bold || style == FontStyle::BoldAndItalic; }
inline bool IsItalic(FontStyle style) { return style == FontStyle::Italic || style == FontStyle::BoldAndItalic; }

// A picture that stands for a few characters, such as ":)".
struct TextSymbol {
  std::size_t length = 0;  // of the replaced characters, in bytes; 0: no symbol
  float advance = 0;       // width at its font's default size, in units

  explicit operator bool() const { return length > 0; }
};

// Measures text for breaking it into lines. Label::LoadSettings sets it up for the label that is being processed. All
// lengths are in the label's units.
class TextMeasurer {
 public:
  static TextMeasurer& Shared();  // on the main thread only

  // ---- Settings
  engine::Ref<TrueTypeFont> font;
  engine::Ref<BitmapFont> symbols;  // provides the symbols; usually null
  int fontSize = 16;
  FontStyle fontStyle = FontStyle::Normal;
  int rectWidth = 1000000, rectHeight = 1000000;      // available space for the text
  int regionWidth = 1000000, regionHeight = 1000000;  // equal to rectWidth and rectHeight
  int maxLines = 0;                                   // 0: any number
  engine::Vector2 spacing{0};                         // between characters and between lines
  bool encoding = true;                               // whether markup is applied
  float density = 2;                                  // pixels of the glyphs' texture for each unit

  // ---- Derived values
  float FinalLineHeight() const;                    // spacing included
  float FinalSpacing() const { return spacing.x; }  // between characters
  float FontScale() const;  // the font size, divided by the default size of the font with symbols

  // ---- Measures
  void Prepare(std::string_view /*text*/) const {}  // does nothing, because glyphs are drawn on first use
  // Returns the width with kerning, without spacing; 0 if no font has the character.
  float GlyphWidth(char32_t character, char32_t previous = 0) const;
  TextSymbol SymbolAt(std::string_view text, std::size_t at) const;
  engine::Vector2 PrintedSize(std::string_view text) const;  // `text` must already be broken into lines
};

}  // namespace toolkit
