/*
 * Measures characters and symbols with the fonts in the settings, and whole texts by laying them
 * out with TextLayout.
 */
#include "toolkit/text/TextMeasurer.h"

#include "engine/core/NeverDestroyed.h"
#include "toolkit/text/BitmapFont.h"
#include "toolkit/text/TextLayout.h"
#include "toolkit/text/TrueTypeFont.h"

namespace toolkit {

constexpr float kLineHeight = 1.25f;  // in ems; marks above and below characters just fit

TextMeasurer& TextMeasurer::Shared() {
  static engine::NeverDestroyed<TextMeasurer> measurer;
  return *measurer;
}

float TextMeasurer::FinalLineHeight() const { return kLineHeight * static_cast<float>(fontSize) + spacing.y; }

float TextMeasurer::FontScale() const {
  // The divisor is at least 1. Size 24 with a default size of 16 gives 1.5.
  return symbols ? static_cast<float>(fontSize) / static_cast<float>(std::max(symbols->defaultSize, 1)) : 1;
}

float TextMeasurer::GlyphWidth(char32_t character, char32_t previous) const {
  // The font gives widths in ems, so 0.5 at size 16 is 8 units.
  return font ? font->GlyphWidth(character, previous, IsBold(fontStyle)) * static_cast<float>(fontSize) : 0;
}

TextSymbol TextMeasurer::SymbolAt(std::string_view text, std::size_t at) const {
  // The position may be the end of the text, but not beyond, where substr throws.
  const BitmapFont::Symbol* symbol = symbols ? symbols->FindSymbol(text.substr(at)) : nullptr;
  return symbol ? TextSymbol{symbol->letters.size(), symbols->AdvanceOf(*symbol)} : TextSymbol{};
}

Vector2 TextMeasurer::PrintedSize(std::string_view text) const {
  // Kept between calls to reuse its memory, so only one thread may measure.
  static engine::NeverDestroyed<TextLayout> layout;
  layout->LayOut(text, *this);
  return layout->Size();
}

}  // namespace toolkit
