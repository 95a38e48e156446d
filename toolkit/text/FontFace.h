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
  // The file lies below one of the folders of fonts. Null when it is missing or no font; the log says so, once. A face
  // that was opened stays for the whole run.
  static FontFace* Open(const std::string& file, int index = 0);
  ~FontFace();

  int Id() const { return id_; }
  bool IsBold() const { return isBold_; }
  std::uint32_t GlyphOf(char32_t letter) const;  // 0: it has none
  float Advance(std::uint32_t glyph) const;
  float Kerning(char32_t left, char32_t right);  // what is added between the two

  hb_font_t* Shaper() const { return shaper_; }
  float ToEms(std::int32_t units) const { return static_cast<float>(units) * unit_; }

  // What a glyph looks like at so many pixels for each em: white, as opaque as it covers each pixel. `left` and `bottom`
  // lead from the place where the glyph stands to the picture's corner.
  struct Drawn {
    engine::Picture picture;
    int left = 0, bottom = 0;
  };
  Drawn Draw(std::uint32_t glyph, int pixelsPerEm, bool isEmboldened);

 private:
  FontFace() = default;
  bool Load(const std::string& path, int index);

  int id_ = 0;
  hb_font_t* shaper_ = nullptr;
  FT_FaceRec_* outlines_ = nullptr;
  float unit_ = 0;
  bool isBold_ = false;
  std::unordered_map<std::uint64_t, float> kernings_;  // by both letters
};

}  // namespace toolkit
