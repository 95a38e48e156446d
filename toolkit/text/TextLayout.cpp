/*
 * Turns glyphs that are already laid out into colored quads. Print places the block of text in its
 * box, goes through the lines from top to bottom, and for each adds first the glyphs, then the
 * bars under and through them. PrintGlyph fetches pictures from the shared atlas, while boxes and
 * bars use its solid spot. The layout itself is not changed, so it can be printed again with
 * another box, color or number of glyphs.
 */
#include "toolkit/text/TextLayout.h"

#include <algorithm>
#include <cmath>

namespace toolkit {
namespace {

Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

constexpr float kUnderline = -0.5f, kThroughline = -0.1f;  // from the middle of a line, in ems
constexpr float kBarHeight = 0.06f;

// Adds one quad whose lower and upper edge are shifted to the right.
void AddQuad(Geometry& to, const Vector4& rectangle, const Vector4& uv, const Color& bottom, const Color& top,
             float lowShift = 0, float highShift = 0) {
  const std::size_t first = to.vertices.size();
  to.AddQuad(rectangle, uv, bottom);
  to.colors[first + 1] = to.colors[first + 2] = top;
  to.vertices[first].x += lowShift;
  to.vertices[first + 3].x += lowShift;
  to.vertices[first + 1].x += highShift;
  to.vertices[first + 2].x += highShift;
}

}  // namespace

void TextLayout::Print(const Appearance& appearance, Geometry& to, GlyphAtlas::User& user) const {
  const Vector2 boxSize(appearance.box.z - appearance.box.x, appearance.box.w - appearance.box.y);
  float centerY = appearance.box.w - (1 - appearance.alignment.y) * (boxSize.y - size_.y) - lineHeight_ / 2;
  const float edge = appearance.box.x + appearance.alignment.x * (boxSize.x - size_.x);
  // Lines of right-to-left text start on the right, even if the text is at the left of its box.
  const bool startsRight = appearance.alignment.x < 0.5f && std::ranges::any_of(lines_, &Line::isRightToLeft);
  // Flips only the lines within the block, whose own place is still given by edge. In a text 100
  // wide at the left, a line of 40 then starts at 60.
  const float align = startsRight ? 1 - appearance.alignment.x : appearance.alignment.x;
  std::size_t first = 0, remaining = static_cast<std::size_t>(appearance.glyphs);
  for (const Line& line : lines_) {
    const std::size_t visibleCount = std::min(line.end - first, remaining);
    // Glyphs are stored from left to right, so reading from the right begins at the line's last
    // one: with 2 of 5 visible, indices 3 and 4 are drawn.
    const std::size_t begin = line.isRightToLeft ? line.end - visibleCount : first, end = begin + visibleCount;
    remaining -= visibleCount;
    // Rounds x to whole pixels of the glyphs' texture, and y to whole units, because characters look sharpest there.
    const float start = edge + align * (size_.x - line.width);
    const Vector2 position(std::round(start * appearance.density) / appearance.density, std::round(centerY));
    for (std::size_t i = begin; i < end; ++i) PrintGlyph(glyphs_[i], position, appearance, to, user);
    PrintBars(begin, end, position, &Style::isUnderlined, kUnderline, appearance, to);
    PrintBars(begin, end, position, &Style::isStruck, kThroughline, appearance, to);
    first = line.end;
    centerY -= lineHeight_;
  }
}

static Color Tinted(const Color& ownColor, bool ignoresTint, const Color& tint) {
  // The tint's alpha always applies, so that text with its own colors fades with the label.
  return ignoresTint ? Color{ownColor.r, ownColor.g, ownColor.b, ownColor.a * tint.a} : ownColor * tint;
}

void TextLayout::PrintGlyph(const Glyph& glyph, Vector2 position, const Appearance& appearance, Geometry& to,
                            GlyphAtlas::User& user) const {
  const Style& style = styles_[glyph.style];
  const Color color = Tinted(style.color, style.ignoresTint, appearance.color);
  position += glyph.position;
  engine::Texture* symbol = !glyph.face && glyph.index < symbols_.size() ? symbols_[glyph.index].Get() : nullptr;
  if (!glyph.face && !symbol) {
    const Vector4 box(position.x + 0.05f * glyph.size, position.y, position.x + glyph.advance - 0.05f * glyph.size,
                      position.y + 0.7f * glyph.size);
    return AddQuad(to, box, GlyphAtlas::SolidUv(), color * appearance.bottom, color * appearance.top);
  }
  // Glyphs larger than the limit are drawn at kMaxPixels and stretched by unit. Size 20 at density
  // 2 gives 40 pixels of 0.5 units each.
  const int pixels =
      std::clamp(static_cast<int>(std::lrint(glyph.size * appearance.density)), 1, GlyphAtlas::kMaxPixels);
  const float unit = glyph.size / static_cast<float>(pixels);
  GlyphAtlas& atlas = GlyphAtlas::Shared();
  const GlyphAtlas::Entry& entry =
      glyph.face ? atlas.Find(*glyph.face, glyph.index, pixels, style.isBold && !glyph.face->IsBold(), user)
                 : atlas.Find(*symbol, pixels, user);
  if (!entry.IsVisible()) return;
  // Adding the glyph's offset to the rounded start of the line may have left x between two pixels
  // again.
  position.x = std::round(position.x * appearance.density) / appearance.density;
  const Vector4 rectangle = Vector4(position, position) + entry.rectangle * unit;
  const float slant = style.isItalic ? appearance.slant : 0;
  // Leans around the glyph's origin: at slant 0.2, a top edge 10 above it moves 2 to the right,
  // and a bottom edge 5 below it moves 1 to the left.
  AddQuad(to, rectangle, entry.uv, color * appearance.bottom, color * appearance.top,
          slant * (rectangle.y - position.y), slant * (rectangle.w - position.y));
}

void TextLayout::PrintBars(std::size_t first, std::size_t end, Vector2 position, bool Style::*flag, float height,
                           const Appearance& appearance, Geometry& to) const {
  // One bar spans neighboring glyphs of the same style, and a new style, such as another color,
  // starts the next bar.
  while (first < end) {
    const Glyph& start = glyphs_[first];
    std::size_t next = first + 1;
    while (next < end && glyphs_[next].style == start.style) ++next;
    const Style& style = styles_[start.style];
    if (style.*flag) {
      const Glyph& last = glyphs_[next - 1];
      const Color color = Tinted(style.color, style.ignoresTint, appearance.color) * appearance.bottom;
      // The bar is a whole number of pixels high. A thinner one could vanish between two rows.
      const float pixels = std::max(std::round(kBarHeight * fontSize_ * appearance.density), 1.0f);
      // Based on the font size of the text, so superscripts do not raise the bar. At size 16,
      // density 2 and y 30, an underline of 2 pixels starts at 21.5.
      const float low =
          std::round((position.y + height * fontSize_) * appearance.density - pixels / 2) / appearance.density;
      const Vector4 rectangle(position.x + start.position.x, low, position.x + last.position.x + last.advance,
                              low + pixels / appearance.density);
      AddQuad(to, rectangle, GlyphAtlas::SolidUv(), color, color);
    }
    first = next;
  }
}

}  // namespace toolkit
