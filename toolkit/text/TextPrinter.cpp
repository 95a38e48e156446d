/*
 * Measures text for one group of settings. Widths of single letters and symbols come straight from
 * the fonts, while the size of a whole text comes from a full layout made with these settings.
 */
#include "toolkit/text/TextPrinter.h"

#include "engine/core/NeverDestroyed.h"
#include "toolkit/text/BitmapFont.h"
#include "toolkit/text/TextLayout.h"
#include "toolkit/text/TrueTypeFont.h"

namespace toolkit {

constexpr float kLineHeight = 1.25f;  // in ems; marks above and below letters just fit

TextPrinter& TextPrinter::Shared() {
  static engine::NeverDestroyed<TextPrinter> printer;
  return *printer;
}

float TextPrinter::FinalLineHeight() const { return kLineHeight * static_cast<float>(fontSize) + spacing.y; }

// The lower limit of 1 prevents a division by zero. With size 30 and a default size of 20, symbols
// are scaled by 1.5.
float TextPrinter::FontScale() const {
  return symbols ? static_cast<float>(fontSize) / static_cast<float>(std::max(symbols->defaultSize, 1)) : 1;
}

float TextPrinter::GlyphWidth(char32_t letter, char32_t previous) const {
  return font ? font->GlyphWidth(letter, previous, IsBold(fontStyle)) * static_cast<float>(fontSize) : 0;
}

TextSymbol TextPrinter::SymbolAt(std::string_view text, std::size_t at) const {
  const BitmapFont::Symbol* symbol = symbols ? symbols->FindSymbol(text.substr(at)) : nullptr;
  return symbol ? TextSymbol{symbol->letters.size(), symbols->AdvanceOf(*symbol)} : TextSymbol{};
}

// All calls share one layout, so they must not overlap on several threads.
Vector2 TextPrinter::PrintedSize(std::string_view text) const {
  static engine::NeverDestroyed<TextLayout> layout;
  layout->Make(text, *this);
  return layout->Size();
}

}  // namespace toolkit
