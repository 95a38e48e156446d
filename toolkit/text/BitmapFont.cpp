/*
 * Picks the symbol at the beginning of a text and tells how wide it is; FindSymbol skips symbols
 * without a texture, which AdvanceOf needs.
 */
#include "toolkit/text/BitmapFont.h"

#include "engine/core/Class.h"

namespace toolkit {

REGISTER_CLASS(BitmapFont, engine::Component);

const BitmapFont::Symbol* BitmapFont::FindSymbol(std::string_view text) const {
  const Symbol* found = nullptr;
  for (const Symbol& symbol : symbols) {
    if (symbol.letters.empty() || !symbol.texture || !text.starts_with(symbol.letters)) continue;
    // Of two equally long matches the earlier one stays.
    if (!found || symbol.letters.size() > found->letters.size()) found = &symbol;
  }
  return found;
}

float BitmapFont::AdvanceOf(const Symbol& symbol) const {
  // Scales the height to the default size: 32 by 16 pixels at size 16 give 32.
  return static_cast<float>(defaultSize) * static_cast<float>(symbol.texture->Width()) /
         static_cast<float>(symbol.texture->Height());
}

}  // namespace toolkit
