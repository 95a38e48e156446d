#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

#include "engine/render/Picture.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace toolkit {

// One face of a font file. Lengths are in ems: 1 is the size of the font.
class FontFace {
 public:
  // Opens a face of a file below the system's folder for fonts. Null if it is missing or not a font, which is logged
  // once. Faces stay open until the program ends.
  static FontFace* Open(const std::string& file, int index = 0);
  ~FontFace();

  int Id() const { return id_; }
  bool IsBold() const { return isBold_; }
  std::uint32_t GlyphOf(char32_t character) const;  // 0: the face has no such glyph
  float Advance(std::uint32_t glyph) const;
  float Kerning(char32_t left, char32_t right);  // correction of the distance between the characters

  hb_font_t* Shaper() const { return shaper_; }
  float ToEms(std::int32_t units) const { return static_cast<float>(units) * emsPerUnit_; }

  // The picture of a glyph: white, with the coverage of each pixel as its alpha. `left` and `bottom` are the offset
  // from the glyph's origin to the lower left corner of the picture.
  struct GlyphPicture {
    engine::Picture picture;
    int left = 0, bottom = 0;
  };
  GlyphPicture Draw(std::uint32_t glyph, int pixelsPerEm, bool isEmboldened);

 private:
  FontFace() = default;
  bool Load(const std::string& path, int index);

  int id_ = 0;
  hb_font_t* shaper_ = nullptr;
  FT_FaceRec_* outlines_ = nullptr;
  float emsPerUnit_ = 0;
  bool isBold_ = false;
  std::unordered_map<std::uint64_t, float> kernings_;  // by both characters
};

}  // namespace toolkit
