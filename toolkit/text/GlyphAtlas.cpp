/*
 * Packs pictures of glyphs and symbols into a shared texture and tells users when their space is
 * reclaimed. Find looks up a key; on a miss, the picture is framed and copied to a shelf of the
 * current band. Each request for an entry with a picture stamps its band and sets the band's bit
 * in the user. When the current band is full, UseNextBand moves to a free one. Freeing a band
 * leaves its pixels in place until new pictures overwrite them.
 */
#include "toolkit/text/GlyphAtlas.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/core/NeverDestroyed.h"

namespace toolkit {

using engine::Vector4;

// Uploads changes only when the texture is used for drawing, so that the changes of many labels are uploaded together.
class GlyphAtlas::Picture : public engine::Texture {
 public:
  Picture() : Texture(kTextureSize, kTextureSize, Format::RGBA32, /*hasMipLevels=*/false) {
    SetWrap(Wrap::Clamp);
    engine::Picture clear(kTextureSize, kTextureSize);
    std::ranges::fill(clear.pixels, engine::Pixel(255, 255, 255, 0));
    // Rows 0 to 3 become white; rows 4 to 7 stay transparent and keep the white away from the
    // first band.
    std::fill_n(clear.pixels.begin(), kTextureSize * kSolidRows / 2, engine::Pixel(255, 255, 255, 255));
    Set(clear, 0, 0);
  }
  void Set(const engine::Picture& part, int x, int y) {
    SetPixels(part, x, y);
    isChanged_ = true;
  }
  unsigned GlName() override {
    if (isChanged_) {
      isChanged_ = false;
      Apply();
    }
    return Texture::GlName();
  }

 private:
  bool isChanged_ = false;
};

GlyphAtlas& GlyphAtlas::Shared() {
  static engine::NeverDestroyed<GlyphAtlas> atlas;
  return *atlas;
}

// currentBand_ starts at 0, so UseNextBand must not find that band free.
GlyphAtlas::GlyphAtlas() { bands_[0].isFree = false; }

GlyphAtlas::User::User() : index_(Shared().users_.size()) { Shared().users_.push_back(this); }

GlyphAtlas::User::~User() {
  std::vector<User*>& users = Shared().users_;
  // The last user fills the gap, so it takes over this index first: removing A from A, B, C leaves
  // C, B.
  users.back()->index_ = index_;
  std::swap(users[index_], users.back());
  users.pop_back();
}

engine::Texture* GlyphAtlas::GetTexture() {
  if (!picture_) {
    picture_ = engine::MakeAsset<Picture>();
    picture_->SetName("Glyphs");
    picture_->keep = true;
  }
  return picture_.Get();
}

Vector4 GlyphAtlas::SolidUv() {
  // 8 / 4 = 2 pixels from both edges, in the middle of the four white rows, so filtering reads
  // white on all sides.
  constexpr float center = kSolidRows / 4.0f / kTextureSize;
  return {center, center, center, center};
}

const GlyphAtlas::Entry& GlyphAtlas::Find(FontFace& face, std::uint32_t glyph, int pixelsPerEm, bool isEmboldened,
                                          User& user) {
  // Bits 0 to 31 hold the glyph, 32 the emboldening, 33 to 40 the size, which must stay below 256,
  // and the rest the face. Bit 63 marks the keys of symbols.
  const std::uint64_t key =
      std::uint64_t(face.Id()) << 41 | std::uint64_t(pixelsPerEm) << 33 | std::uint64_t{isEmboldened} << 32 | glyph;
  const auto [at, isNew] = entries_.try_emplace(key);
  if (isNew) {
    const FontFace::GlyphPicture drawnGlyph = face.Draw(glyph, pixelsPerEm, isEmboldened);
    // Add may free a band and erase its entries. The new entry survives, because its band is still
    // kNone, and erasing others keeps `at` valid.
    at->second = Add(drawnGlyph.picture, drawnGlyph.left, drawnGlyph.bottom);
  }
  return MarkAsUsed(at->second, user);
}

const GlyphAtlas::Entry& GlyphAtlas::Find(engine::Texture& symbol, int height, User& user) {
  const std::uint64_t key = std::uint64_t{1} << 63 | std::uint64_t(height) << 33 | std::uint32_t(symbol.InstanceId());
  const auto [at, isNew] = entries_.try_emplace(key);
  if (!isNew) return MarkAsUsed(at->second, user);
  // Keeps the proportions: a symbol of 64 x 32 at height 20 becomes 40 wide. Beyond half the
  // texture's width it is squeezed.
  const int width = std::max(1, static_cast<int>(std::lrint(float(height) * symbol.Width() / symbol.Height())));
  engine::Picture picture(std::min(width, kTextureSize / 2), height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      picture.At(x, y) = engine::Pixel(symbol.Sample((x + 0.5f) / picture.width, (y + 0.5f) / height));
    }
  }
  at->second = Add(picture, 0, 0);
  return MarkAsUsed(at->second, user);
}

const GlyphAtlas::Entry& GlyphAtlas::MarkAsUsed(Entry& entry, User& user) {
  if (entry.band != kNone) {
    bands_[entry.band].lastUse = ++useCount_;
    user.bands_ |= 1u << entry.band;
  }
  return entry;
}

GlyphAtlas::Entry GlyphAtlas::Add(const engine::Picture& picture, int left, int bottom) {
  // Transparent pixels on each side of a picture, and how many of them are outside its quad. If a quad is drawn smaller
  // than its picture, filtering reads a little beyond its edges.
  constexpr int kGap = 2, kOutside = 1;
  if (picture.pixels.empty()) return {};
  GetTexture();
  const int width = picture.width + 2 * kGap;
  const int height = std::min(picture.height + 2 * kGap, kBandHeight);
  int x = 0, y = 0;
  if (!FindSpace(currentBand_, width, height, x, y)) {
    UseNextBand();
    // This cannot fail: a free band has no shelves, and the height is at most that of a band.
    FindSpace(currentBand_, width, height, x, y);
  }
  engine::Picture framed(width, height);
  std::ranges::fill(framed.pixels, engine::Pixel(255, 255, 255, 0));
  for (int row = 0; row < height - 2 * kGap; ++row) {
    std::copy_n(&picture.At(0, row), picture.width, &framed.At(kGap, row + kGap));
  }
  picture_->Set(framed, x, y);
  // A picture of 10 x 12 at 1, -2 is framed to 14 x 16; its quad is 12 x 14 and starts at 0, -3.
  const float x0 = left - kGap + kOutside, y0 = bottom - kGap + kOutside;
  const engine::Vector2 size(width - 2 * kOutside, height - 2 * kOutside), corner(x + kOutside, y + kOutside);
  return {Vector4(x0, y0, x0 + size.x, y0 + size.y), Vector4(corner, corner + size) / float{kTextureSize},
          currentBand_};
}

// Finds space on the shortest shelf that fits, or on a new one. Returns false if the band is full. Heights are rounded
// up, so that pictures of similar heights share a shelf.
bool GlyphAtlas::FindSpace(int band, int width, int height, int& x, int& y) {
  // The step grows with the height: 45 is rounded by 8 to 48, and 100 by 16 to 112.
  const int step = std::max(4, static_cast<int>(std::bit_floor(static_cast<unsigned>(height))) / 4);
  height = std::min((height + step - 1) / step * step, kBandHeight);
  Band& currentBand = bands_[band];
  Shelf* best = nullptr;
  for (Shelf& shelf : currentBand.shelves) {
    const bool fits = shelf.height >= height && shelf.height <= height * 3 / 2 && shelf.end + width <= kTextureSize;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  if (!best) {
    if (currentBand.top + height > kBandHeight) return false;
    best = &currentBand.shelves.emplace_back(Shelf{currentBand.top, height, 0});
    currentBand.top += height;
  }
  x = best->end;
  y = kSolidRows + band * kBandHeight + best->y;
  best->end += width;
  return true;
}

void GlyphAtlas::UseNextBand() {
  // There is a free band on every call, because taking the last one frees another below.
  const auto next = std::ranges::find_if(bands_, &Band::isFree);
  currentBand_ = static_cast<int>(next - bands_.begin());
  next->isFree = false;
  if (std::ranges::any_of(bands_, &Band::isFree)) return;
  int oldest = kNone;
  for (int band = 0; band < kBands; ++band) {
    if (band != currentBand_ && (oldest == kNone || bands_[band].lastUse < bands_[oldest].lastUse)) oldest = band;
  }
  Free(oldest);
}

void GlyphAtlas::Free(int band) {
  std::erase_if(entries_, [band](const auto& entry) { return entry.second.band == band; });
  bands_[band] = {};
  for (User* user : users_) {
    if (!(user->bands_ & 1u << band)) continue;
    // The bit is cleared before the call, so bits set by requests made during it are kept.
    user->bands_ &= ~(1u << band);
    user->OnGlyphsLost();
  }
}

}  // namespace toolkit
