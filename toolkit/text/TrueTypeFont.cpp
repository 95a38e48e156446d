/*
 * Loads font definitions and finds a face for each character, in the font itself or in its
 * fallbacks. FaceFor gets a font index from FontIndexOf, which caches it, and then opens the
 * regular or bold face of that font. Cached indices are positions in the list of fallbacks, so
 * that list must keep its order once it is filled.
 */
#include "toolkit/text/TrueTypeFont.h"

#include <algorithm>
#include <stdexcept>

#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/NeverDestroyed.h"

namespace toolkit {

REGISTER_CLASS(TrueTypeFont, engine::Asset);

static const bool isAdded = engine::resources::AddLoader<TrueTypeFont>("fonts", [](const engine::AssetFile& file) {
  TrueTypeFont::Files files;
  if (!engine::FieldTypeOf<TrueTypeFont::Files>()->Read(&files, file.AsJson(), nullptr)) {
    throw std::runtime_error("a font must be a table of regular, bold, face and fallbacks");
  }
  return std::make_unique<TrueTypeFont>(std::move(files));
});

TrueTypeFont* TrueTypeFont::Default() {
  static engine::NeverDestroyed<engine::Held<TrueTypeFont>> defaultFont;
  if (!*defaultFont) *defaultFont = engine::resources::Load<TrueTypeFont>("Text");
  return defaultFont->Get();
}

// The entry is marked as open before the attempt, so a missing file is tried just once. If the
// bold file is missing, the regular face takes its place.
FontFace* TrueTypeFont::Face(bool isBold) {
  auto& entry = faces_[isBold];
  if (entry.isOpen) return entry.face;
  entry.isOpen = true;
  if (isBold && !files_.bold.empty()) entry.face = FontFace::Open(files_.bold, files_.face);
  if (!entry.face) entry.face = FontFace::Open(files_.regular, files_.face);
  return entry.face;
}

const std::vector<engine::Held<TrueTypeFont>>& TrueTypeFont::Fallbacks() {
  if (areFallbacksKnown_) return fallbacks_;
  areFallbacksKnown_ = true;
  std::vector<std::string> addresses = files_.fallbacks;
  // The list grows during the loop, hence the index instead of iterators. If this font names B and
  // C, and B names D, the order becomes B, C, D. Skipping known fonts also ends cycles.
  for (std::size_t i = 0; i < addresses.size(); ++i) {
    auto* font = engine::resources::Load<TrueTypeFont>(addresses[i]);
    if (!font || font == this || engine::Contains(fallbacks_, font)) continue;
    fallbacks_.emplace_back(font);
    addresses.insert(addresses.end(), font->files_.fallbacks.begin(), font->files_.fallbacks.end());
  }
  return fallbacks_;
}

// The regular face decides, also for bold text. Characters from 0x10000 on are not cached and are
// searched for again at each call. A character found in the second fallback gives 2.
std::uint8_t TrueTypeFont::FontIndexOf(char32_t character) {
  if (fontIndices_.empty()) fontIndices_.assign(0x10000, kUnknown);
  const bool isCommon = character < fontIndices_.size();
  if (isCommon && fontIndices_[character] != kUnknown) return fontIndices_[character];
  const auto has = [character](TrueTypeFont* font) {
    const FontFace* face = font->Face(false);
    return face && face->GlyphOf(character) != 0;
  };
  std::size_t fontIndex = 0;
  if (!has(this)) {
    const auto& fallbacks = Fallbacks();
    fontIndex = static_cast<std::size_t>(
        std::ranges::find_if(fallbacks, has, [](const auto& font) { return font.Get(); }) - fallbacks.begin());
    fontIndex = fontIndex < fallbacks.size() ? fontIndex + 1 : kNoFont;
  }
  const auto storedIndex = static_cast<std::uint8_t>(fontIndex);
  if (isCommon) fontIndices_[character] = storedIndex;
  return storedIndex;
}

FontFace* TrueTypeFont::FaceFor(char32_t character, bool isBold, FontFace* preferred) {
  if (preferred && preferred->GlyphOf(character) != 0) return preferred;
  const std::uint8_t fontIndex = FontIndexOf(character);
  if (fontIndex == kNoFont) return nullptr;
  // An index above 0 can only come from a search that filled the fallbacks, so they are read
  // directly here.
  return fontIndex == 0 ? Face(isBold) : fallbacks_[fontIndex - 1]->Face(isBold);
}

bool TrueTypeFont::HasFaces() {
  return Face(false) || std::ranges::any_of(Fallbacks(), [](const auto& font) { return font->Face(false) != nullptr; });
}

float TrueTypeFont::GlyphWidth(char32_t character, char32_t previous, bool isBold) {
  FontFace* face = FaceFor(character, isBold);
  if (!face) return 0;
  return face->Advance(face->GlyphOf(character)) + (previous ? face->Kerning(previous, character) : 0);
}

}  // namespace toolkit
