/*
 * Opens font files and answers questions about their glyphs: number, advance, kerning and picture.
 * HarfBuzz supplies the measurements, which are returned in ems and so do not depend on a size,
 * while FreeType draws the outlines at a given pixel size. Both read the same bytes in memory.
 * Faces and kernings are kept after their first use.
 */
#include "toolkit/text/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb.h>

#include <map>
#include <memory>

#include "engine/core/Log.h"

namespace toolkit {
namespace {

constexpr const char* kFolder = "/usr/share/fonts/";
constexpr char32_t kLastCharacterWithKerning = 0x58F;  // the end of Latin, Greek, Cyrillic and Armenian

FT_Library Library() {
  static const FT_Library library = [] {
    FT_Library instance = nullptr;
    FT_Init_FreeType(&instance);
    return instance;
  }();
  return library;
}

}  // namespace

FontFace* FontFace::Open(const std::string& file, int index) {
  static std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>> faces;
  // The entry is made before loading, so a font that cannot be loaded stays null and its error is
  // logged only once. The map owns the faces, so the returned pointers stay valid.
  const auto [at, isNew] = faces.try_emplace({file, index});
  if (isNew) {
    std::unique_ptr<FontFace> face(new FontFace);
    // The new entry is already counted, so the numbers start at 1.
    face->id_ = static_cast<int>(faces.size());
    if (face->Load(kFolder + file, index)) {
      at->second = std::move(face);
    } else {
      engine::log::Error("font {}{} not found", kFolder, file);
    }
  }
  return at->second.get();
}

bool FontFace::Load(const std::string& path, int index) {
  hb_blob_t* blob = hb_blob_create_from_file_or_fail(path.c_str());
  if (!blob) return false;
  hb_face_t* face = hb_face_create(blob, static_cast<unsigned>(index));
  shaper_ = hb_font_create(face);
  // A new HarfBuzz font measures in the font's own units; with 1000 units per em, an advance of
  // 500 becomes 0.5.
  emsPerUnit_ = 1 / static_cast<float>(hb_face_get_upem(face));
  unsigned size = 0;
  const char* bytes = hb_blob_get_data(blob, &size);
  // FreeType does not copy these bytes, so they must live as long as `outlines_`.
  FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes), size, index, &outlines_);
  hb_face_destroy(face);  // `shaper_` keeps the face and its data
  hb_blob_destroy(blob);
  isBold_ = outlines_ && (outlines_->style_flags & FT_STYLE_FLAG_BOLD) != 0;
  return outlines_ != nullptr;
}

FontFace::~FontFace() {
  // Must come before the next line, which may free the bytes that this face reads.
  if (outlines_) FT_Done_Face(outlines_);
  hb_font_destroy(shaper_);
}

std::uint32_t FontFace::GlyphOf(char32_t character) const {
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(shaper_, character, &glyph) ? glyph : 0;
}

float FontFace::Advance(std::uint32_t glyph) const { return ToEms(hb_font_get_glyph_h_advance(shaper_, glyph)); }

// Fonts define kerning in their layout rules, so the only way to find it is to shape both characters.
float FontFace::Kerning(char32_t left, char32_t right) {
  if (left > kLastCharacterWithKerning || right > kLastCharacterWithKerning || left <= ' ' || right <= ' ') return 0;
  // The left character fills the upper half of the key, so "AV" and "VA" are separate entries. The
  // 0 stored here remains the answer if a glyph is missing.
  const auto [at, isNew] = kernings_.try_emplace(std::uint64_t{left} << 32 | right, 0.0f);
  if (!isNew || GlyphOf(left) == 0 || GlyphOf(right) == 0) return at->second;
  const std::uint32_t characters[] = {left, right};
  hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_add_utf32(buffer, characters, 2, 0, 2);
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(shaper_, buffer, nullptr, 0);
  unsigned count = 0;
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
  float width = 0;
  for (unsigned i = 0; i < count; ++i) width += ToEms(positions[i].x_advance);
  hb_buffer_destroy(buffer);
  // What shaping adds to or takes from the two single advances is the kerning: 1.2 for the pair
  // with advances of 0.7 and 0.6 gives -0.1.
  at->second = width - Advance(GlyphOf(left)) - Advance(GlyphOf(right));
  return at->second;
}

FontFace::GlyphPicture FontFace::Draw(std::uint32_t glyph, int pixelsPerEm, bool isEmboldened) {
  FT_Set_Pixel_Sizes(outlines_, 0, static_cast<FT_UInt>(pixelsPerEm));
  if (FT_Load_Glyph(outlines_, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
  FT_GlyphSlot slot = outlines_->glyph;
  if (isEmboldened && slot->format == FT_GLYPH_FORMAT_OUTLINE) {
    // Outlines are measured in 1/64 pixel, so at 28 pixels per em the strength is one pixel.
    const FT_Pos by = pixelsPerEm * 64 / 28;
    FT_Outline_Embolden(&slot->outline, by);
    // Moves the outline back by half the growth, so that it spreads to both sides.
    FT_Outline_Translate(&slot->outline, -by / 2, -by / 2);
  }
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return {};
  const FT_Bitmap& bitmap = slot->bitmap;
  const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
  // A glyph without visible pixels, such as a space, gives the same empty result as a failure.
  if (width == 0 || height == 0) return {};
  // The last value is the bottom edge relative to the baseline: a top of 10 and a height of 12
  // give -2.
  GlyphPicture result{engine::Picture(width, height), slot->bitmap_left, slot->bitmap_top - height};
  for (int row = 0; row < height; ++row) {
    // FreeType's first row is the top one, while row 0 of the picture is the bottom one, so the
    // rows are read in reverse.
    const unsigned char* from = bitmap.buffer + static_cast<std::ptrdiff_t>(height - 1 - row) * bitmap.pitch;
    for (int column = 0; column < width; ++column) result.picture.At(column, row) = {255, 255, 255, from[column]};
  }
  return result;
}

}  // namespace toolkit
