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

void TextLayout::Print(const Look& look, Geometry& to, GlyphAtlas::User& user) const {
  const Vector2 room(look.box.z - look.box.x, look.box.w - look.box.y);
  float centerY = look.box.w - (1 - look.place.y) * (room.y - size_.y) - lineHeight_ / 2;
  const float edge = look.box.x + look.place.x * (room.x - size_.x);
  // Lines of right-to-left text start on the right, even if the text is at the left of its box.
  const bool startsRight = look.place.x < 0.5f && std::ranges::any_of(lines_, &Line::isRightToLeft);
  const float align = startsRight ? 1 - look.place.x : look.place.x;
  std::size_t first = 0, left = static_cast<std::size_t>(look.glyphs);
  for (const Line& line : lines_) {
    const std::size_t visibleCount = std::min(line.end - first, left);
    const std::size_t begin = line.isRightToLeft ? line.end - visibleCount : first, end = begin + visibleCount;
    left -= visibleCount;
    // Letters are sharpest if they start on whole pixels of the glyphs' texture, and their line on whole units.
    const float start = edge + align * (size_.x - line.width);
    const Vector2 at(std::round(start * look.density) / look.density, std::round(centerY));
    for (std::size_t i = begin; i < end; ++i) PrintGlyph(glyphs_[i], at, look, to, user);
    PrintBars(begin, end, at, &Style::isUnderlined, kUnderline, look, to);
    PrintBars(begin, end, at, &Style::isStruck, kThroughline, look, to);
    first = line.end;
    centerY -= lineHeight_;
  }
}

static Color Tinted(const Color& ownColor, bool ignoresTint, const Color& tint) {
  return ignoresTint ? Color{ownColor.r, ownColor.g, ownColor.b, ownColor.a * tint.a} : ownColor * tint;
}

void TextLayout::PrintGlyph(const Glyph& glyph, Vector2 at, const Look& look, Geometry& to,
                            GlyphAtlas::User& user) const {
  const Style& style = styles_[glyph.style];
  const Color color = Tinted(style.color, style.ignoresTint, look.color);
  at += glyph.at;
  engine::Texture* symbol = !glyph.face && glyph.number < symbols_.size() ? symbols_[glyph.number].Get() : nullptr;
  if (!glyph.face && !symbol) {
    const Vector4 box(at.x + 0.05f * glyph.size, at.y, at.x + glyph.advance - 0.05f * glyph.size,
                      at.y + 0.7f * glyph.size);
    return AddQuad(to, box, GlyphAtlas::SolidUv(), color * look.bottom, color * look.top);
  }
  const int pixels = std::clamp(static_cast<int>(std::lrint(glyph.size * look.density)), 1, GlyphAtlas::kMaxPixels);
  const float unit = glyph.size / static_cast<float>(pixels);
  GlyphAtlas& atlas = GlyphAtlas::Shared();
  const GlyphAtlas::Spot& spot =
      glyph.face ? atlas.Find(*glyph.face, glyph.number, pixels, style.isBold && !glyph.face->IsBold(), user)
                 : atlas.Find(*symbol, pixels, user);
  if (!spot.IsSeen()) return;
  at.x = std::round(at.x * look.density) / look.density;
  const Vector4 rectangle = Vector4(at, at) + spot.place * unit;
  const float slant = style.isItalic ? look.slant : 0;
  AddQuad(to, rectangle, spot.uv, color * look.bottom, color * look.top, slant * (rectangle.y - at.y),
          slant * (rectangle.w - at.y));
}

void TextLayout::PrintBars(std::size_t first, std::size_t end, Vector2 at, bool Style::*flag, float height,
                           const Look& look, Geometry& to) const {
  while (first < end) {
    const Glyph& start = glyphs_[first];
    std::size_t next = first + 1;
    while (next < end && glyphs_[next].style == start.style) ++next;
    const Style& style = styles_[start.style];
    if (style.*flag) {
      const Glyph& last = glyphs_[next - 1];
      const Color color = Tinted(style.color, style.ignoresTint, look.color) * look.bottom;
      // The bar is a whole number of pixels high. A thinner one could vanish between two rows.
      const float pixels = std::max(std::round(kBarHeight * fontSize_ * look.density), 1.0f);
      const float low = std::round((at.y + height * fontSize_) * look.density - pixels / 2) / look.density;
      const Vector4 rectangle(at.x + start.at.x, low, at.x + last.at.x + last.advance, low + pixels / look.density);
      AddQuad(to, rectangle, GlyphAtlas::SolidUv(), color, color);
    }
    first = next;
  }
}

}  // namespace toolkit
