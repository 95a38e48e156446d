#pragma once

#include <climits>
#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

#include "toolkit/core/Geometry.h"
#include "toolkit/text/GlyphAtlas.h"
#include "toolkit/text/TextMeasurer.h"

namespace toolkit {

// The glyphs of a text and their positions. The text must already be broken into lines. It is laid out once, and
// printed whenever colors or the box change. The glyphs of a line are stored from left to right, in any language.
class TextLayout {
 public:
  // `isVisual`: the characters are already in visual order, from left to right.
  void LayOut(std::string_view text, const TextMeasurer& settings, bool isVisual = false);
  const Vector2& Size() const { return size_; }
  int GlyphCount() const { return static_cast<int>(glyphs_.size()); }

  struct Appearance {
    Vector4 box{0};           // left, bottom, right, top
    Vector2 alignment{0.5f};  // alignment of the text in the box, and of its lines: 0 is left or bottom
    Color color;
    Color top, bottom;     // gradient of each glyph, multiplied by its color
    float slant = 0;       // how far italic glyphs lean right, for each unit of height
    float density = 2;     // pixels of the glyphs' texture for each unit
    int glyphs = INT_MAX;  // maximum number of visible glyphs, in reading order
  };
  void Print(const Appearance& appearance, Geometry& to, GlyphAtlas::User& user) const;

 private:
  friend class TypeSetter;

  struct Style {  // the style of the characters between two tags
    Color color;
    bool ignoresTint = false;
    bool isBold = false, isItalic = false, isUnderlined = false, isStruck = false;
    std::int8_t script = 0;  // 1: superscript, -1: subscript
  };
  struct Glyph {
    FontFace* face = nullptr;  // null: a symbol, or a box
    std::uint32_t index = 0;   // glyph in the face, or index in `symbols_`; beyond the last symbol: a box
    std::uint16_t style = 0;
    float size = 0;       // font size, in units
    Vector2 position{0};  // x: from the start of the line; y: from its middle
    float advance = 0;
  };
  struct Line {
    std::size_t end;  // index after its last glyph
    float width;
    bool isRightToLeft;
  };

  void PrintGlyph(const Glyph& glyph, Vector2 position, const Appearance& appearance, Geometry& to,
                  GlyphAtlas::User& user) const;
  // Draws lines under or through the glyphs whose style has `flag`.
  void PrintBars(std::size_t first, std::size_t end, Vector2 position, bool Style::*flag, float height,
                 const Appearance& appearance, Geometry& to) const;

  std::vector<Glyph> glyphs_;
  std::vector<Line> lines_;
  std::vector<Style> styles_;
  std::vector<engine::Ref<engine::Texture>> symbols_;
  Vector2 size_{0};
  float lineHeight_ = 0, fontSize_ = 0;
};

}  // namespace toolkit
