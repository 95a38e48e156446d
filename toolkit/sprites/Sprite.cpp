/*
 * Turns a sprite's record in the atlas into quads of positions, texture coordinates and colors.
 * Fill looks the record up anew on each call and picks one way to draw it; slices of multi-sliced
 * sprites take precedence over the type. Records are in pixels, so sizes are multiplied by the
 * atlas's PixelSize before they meet the widget's sides, which are in units. Resizing and drawing
 * share the slice sizes in multiSliceInfo_, and both reach them through ValidateMultiSlice, which
 * sets them up first if needed.
 */
#include "toolkit/sprites/Sprite.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>

namespace toolkit {

REGISTER_CLASS(Sprite, Image);

const SpriteRecord* Sprite::Record() const {
  const Atlas* atlas = GetAtlas();
  return atlas ? atlas->Find(spriteName_) : nullptr;
}

// Falls back to "MISSING" and may still return null, if there is no atlas or it lacks that sprite
// too. The set of names is shared by all sprites and atlases, so a name is logged once per run of
// the program, however many widgets use it.
const SpriteRecord* Sprite::ShownRecord() const {
  const SpriteRecord* record = Record();
  if (record || spriteName_.empty() || spriteName_ == "blank") return record;
  static std::set<std::string> missingNames;
  const Atlas* atlas = GetAtlas();
  if (missingNames.insert(spriteName_).second) {
    engine::log::Warning("{} cannot show the sprite {}: {}", ObjectName(), spriteName_,
                         atlas ? "it is not in " + atlas->ObjectName() : "there is no atlas");
  }
  return atlas ? atlas->Find("MISSING") : nullptr;
}

Material* Sprite::GetMaterial() const {
  const Atlas* atlas = GetAtlas();
  return atlas && !OwnShader() ? atlas->SpriteMaterial() : nullptr;
}

Texture* Sprite::MainTexture() const {
  const Atlas* atlas = GetAtlas();
  return atlas ? atlas->GetTexture() : nullptr;
}

Vector4 Sprite::Border() const {
  const SpriteRecord* record = Record();
  if (!record) return Vector4(0);
  // GetAtlas() cannot be null here, because the record was found in it.
  return Vector4(record->borderLeft, record->borderBottom, record->borderRight, record->borderTop) *
         GetAtlas()->PixelSize();
}

bool Sprite::FitToContent(bool width, bool height) {
  const SpriteRecord* record = Record();
  if (!record || record->HasBorder() || record->HasMultiSlicing()) return false;
  const Vector2 size = Vector2(record->width, record->height) * GetAtlas()->PixelSize();
  // With both directions free, the sprite gets its natural size. Otherwise the fixed side sets the
  // scale and the other one follows: a sprite of 32 by 16 pixels at 0.5 units each is 16 by 8
  // units, so a fixed width of 100 gives a scale of 6.25 and a height of 50.
  float scale = 1;
  if (!width) {
    scale = static_cast<float>(Width()) / size.x;
  } else if (!height) {
    scale = static_cast<float>(Height()) / size.y;
  }
  SetDimensions(static_cast<int>(std::lround(size.x * scale)), static_cast<int>(std::lround(size.y * scale)));
  return true;
}

// ---- Rendering

void Sprite::Fill(Geometry& to) {
  const SpriteRecord* record = ShownRecord();
  if (!record) return;
  if (IsMultiSliced(record)) return FillMultiSliced(to, *record);
  switch (type_) {
    case Type::Simple: return FillSimple(to, *record);
    case Type::Sliced: return FillSliced(to, *record);
    case Type::Tiled: return FillTiled(to, *record);
    case Type::Filled: return AddFilled(to, Sides(), Flipped(OuterUv(*record)), FillColor());
  }
}

// Needs an atlas. The fill methods here call it only once a record has been found, which implies
// one. With premultiplied alpha, (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5).
Color Sprite::FillColor() const {
  const Color color = ShownColor();
  if (!GetAtlas()->HasPremultipliedAlpha()) return color;
  return {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
}

Vector4 Sprite::OuterUv(const SpriteRecord& record) const {
  return GetAtlas()->UvOf(record.x, record.y, record.width, record.height);
}

void Sprite::FillSimple(Geometry& to, const SpriteRecord& record) const {
  to.AddQuad(Sides(), Flipped(OuterUv(record)), FillColor());
}

namespace {

// The positions of the four lines around a sprite's three columns, or its three rows.
using Lines = std::array<float, 4>;

// Returns the lines for a sprite from `low` to `high`. Shrinks both borders in proportion if they do not fit.
Lines CalculateLines(float low, float high, float lowBorder, float highBorder) {
  // Borders of 2 and 2 between -1 and 1 get the scale 2 / 4 = 0.5, so the lines are -1, 0, 0, 1
  // and the middle vanishes. The lower limit of 0.001 avoids a division by zero for a direction
  // without borders.
  const float scale = std::min(1.0f, (high - low) / std::max(lowBorder + highBorder, 0.001f));
  return {low, low + lowBorder * scale, high - highBorder * scale, high};
}

}  // namespace

void Sprite::FillSliced(Geometry& to, const SpriteRecord& record) const {
  if (!record.HasBorder()) return FillSimple(to, record);
  const Atlas& atlas = *GetAtlas();
  const Vector4 sides = Sides();
  const Vector4 outer = OuterUv(record);
  const Vector4 inner = atlas.UvOf(record.x + record.borderLeft, record.y + record.borderTop,
                                   record.width - record.borderLeft - record.borderRight,
                                   record.height - record.borderTop - record.borderBottom);
  Vector4 border =
      Vector4(record.borderLeft, record.borderBottom, record.borderRight, record.borderTop) * atlas.PixelSize();
  Lines u{outer.x, inner.x, inner.z, outer.z}, v{outer.y, inner.y, inner.w, outer.w};
  // A flip must reverse the texture lines and swap the border sizes together. Otherwise the left
  // border's picture would be drawn on the right with the width of the right border.
  if (IsFlippedHorizontally(GetFlip())) {
    std::swap(border.x, border.z);
    std::ranges::reverse(u);
  }
  if (IsFlippedVertically(GetFlip())) {
    std::swap(border.y, border.w);
    std::ranges::reverse(v);
  }
  const Lines x = CalculateLines(sides.x, sides.z, border.x, border.z);
  const Lines y = CalculateLines(sides.y, sides.w, border.y, border.w);
  const Color color = FillColor();
  for (std::size_t column = 0; column < 3; ++column) {
    for (std::size_t row = 0; row < 3; ++row) {
      if (column == 1 && row == 1 && centerType_ == Center::Invisible) continue;
      to.AddQuad({x[column], y[row], x[column + 1], y[row + 1]}, {u[column], v[row], u[column + 1], v[row + 1]}, color);
    }
  }
}

void Sprite::FillTiled(Geometry& to, const SpriteRecord& record) const {
  const Vector4 sides = Sides();
  const Vector4 uv = Flipped(OuterUv(record));
  const Vector2 tile = Vector2(record.width, record.height) * GetAtlas()->PixelSize();
  // A tile without a size would never move the loops below forward.
  if (tile.x <= 0 || tile.y <= 0) return;
  const Color color = FillColor();
  for (float y = sides.y; y < sides.w; y += tile.y) {
    for (float x = sides.x; x < sides.z; x += tile.x) {
      const Vector2 low(x, y), high = glm::min(low + tile, Vector2(sides.z, sides.w));
      // The last tile in a row or column is cut off, and its texture range is cut by the same
      // share. Tiles 8 wide on a widget from -10 to 10 start at -10, -2 and 6; the last has room
      // for 4, so it shows half of the sprite.
      to.AddQuad({low, high}, {Vector2(uv), glm::mix(Vector2(uv), Vector2(uv.z, uv.w), (high - low) / tile)}, color);
    }
  }
}

// ---- Multi-sliced sprites

void Sprite::SetExtensionType(ExtensionType type) {
  if (type == ExtensionType::Multislice) SetType(Type::Sliced);
  SetAndRedraw(extensionType_, type);
}

void Sprite::SetMultiSliceInfo(std::optional<Hux::UI::MultiSlicedSpriteRuntimeInfo> info) {
  mMultiSliceInfoIsValid = info.has_value();
  if (info) {
    multiSliceInfo_ = std::move(*info);
  } else {
    multiSliceInfo_.Clear();
  }
}

bool Sprite::IsMultiSliced(const SpriteRecord* record) const {
  return extensionType_ == ExtensionType::Multislice && record && record->HasMultiSlicing();
}

Hux::UI::MultiSlicedSpriteRuntimeInfo& Sprite::ValidateMultiSlice(const SpriteRecord& record) {
  // The slice data belongs to the record, so widgets that show the same sprite share it. These two
  // fields must be set before the sizes are calculated below.
  record.slicedSpriteData->pixelSize = GetAtlas()->PixelSize();
  record.slicedSpriteData->spriteData = &record;
  // The new info has no slicedData yet, so the block below sets it up.
  if (!mMultiSliceInfoIsValid) SetMultiSliceInfo(Hux::UI::MultiSlicedSpriteRuntimeInfo());
  if (multiSliceInfo_.slicedData != record.slicedSpriteData) {
    const Action<> markAsChanged(static_cast<Widget*>(this), &Widget::MarkAsChanged);
    // The handler is off during the setup, which can happen in the middle of Fill, so changes made
    // there do not mark the widget as changed. Removing it first also keeps it from being added
    // twice when the sprite changes again.
    multiSliceInfo_.onChange -= markAsChanged;
    multiSliceInfo_.slicedData = record.slicedSpriteData;
    multiSliceInfo_.Validate();
    multiSliceInfo_.SetDimensions(static_cast<float>(Width()), static_cast<float>(Height()));
    multiSliceInfo_.onChange += markAsChanged;
  }
  // The flip can change while the sprite stays the same, so it is passed on at each call.
  multiSliceInfo_.SetFlip(GetFlip());
  return multiSliceInfo_;
}

void Sprite::Remember(engine::InitialState& initialState) {
  Image::Remember(initialState);
  initialState.Add([this, name = spriteName_, type = type_] {
    SetSpriteName(name);
    SetType(type);
  });
}

void Sprite::SetDimensions(int width, int height) {
  Image::SetDimensions(width, height);
  if (extensionType_ != ExtensionType::Multislice) return;
  // Uses Record and not ShownRecord, so that resizing does not log missing sprites. The sizes are
  // read back from the widget, to match what Image has stored.
  if (const SpriteRecord* record = Record(); IsMultiSliced(record)) {
    ValidateMultiSlice(*record).SetDimensions(static_cast<float>(Width()), static_cast<float>(Height()));
  }
}

void Sprite::FillMultiSliced(Geometry& to, const SpriteRecord& record) {
  // The flip is already in the slice info, so the texture coordinates are passed unflipped.
  ValidateMultiSlice(record).FillWidgetGeometry(to.vertices, to.uvs, Sides(), OuterUv(record));
  // Gives a color to each vertex just appended and leaves earlier ones as they are. This relies on
  // `to` having as many colors as vertices beforehand.
  to.colors.resize(to.vertices.size(), FillColor());
}

}  // namespace toolkit
