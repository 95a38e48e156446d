#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/render/Texture.h"
#include "toolkit/text/FontFace.h"

namespace toolkit {

// Holds the pictures of all glyphs and symbols in one texture, so that labels can be drawn together. The texture is
// filled band by band. When the last free band is taken, the least recently used one is freed: its users are notified,
// and request their glyphs again.
class GlyphAtlas {
 public:
  static GlyphAtlas& Shared();  // on the main thread only

  // The base class of everything that shows glyphs. It is notified when some of its glyphs are removed. They stay
  // visible until the next frame, for which it must request them again.
  class User {
   public:
    User();
    User(const User&) = delete;
    User& operator=(const User&) = delete;
    virtual ~User();

   protected:
    virtual void OnGlyphsLost() = 0;

   private:
    friend class GlyphAtlas;
    std::size_t index_;
    std::uint32_t bands_ = 0;  // one bit for each band that it uses
  };

  static constexpr int kNone = -1;
  struct Entry {
    engine::Vector4 rectangle{0};  // in pixels from the glyph's origin: left, bottom, right, top
    engine::Vector4 uv{0};
    int band = kNone;
    bool IsVisible() const { return band != kNone; }
  };
  const Entry& Find(FontFace& face, std::uint32_t glyph, int pixelsPerEm, bool isEmboldened, User& user);
  const Entry& Find(engine::Texture& symbol, int height, User& user);
  static constexpr int kMaxPixels = 180;        // per em: larger glyphs are stretched
  static engine::Vector4 SolidUv();             // a white point of the texture, for drawing plain shapes
  void Forget(User& user) { user.bands_ = 0; }  // call this when `user` no longer shows any glyphs

  engine::Texture* GetTexture();

 private:
  // The first kSolidRows rows are white or transparent; the bands are above them.
  static constexpr int kTextureSize = 2048, kBands = 8, kBandHeight = 255, kSolidRows = 8;

  class Picture;
  struct Shelf {
    int y, height, end;  // `end`: x at which its free part starts
  };
  struct Band {
    std::vector<Shelf> shelves;
    int top = 0;
    std::uint64_t lastUse = 0;
    bool isFree = true;
  };

  friend class engine::NeverDestroyed<GlyphAtlas>;
  GlyphAtlas();
  const Entry& MarkAsUsed(Entry& entry, User& user);
  Entry Add(const engine::Picture& picture, int left, int bottom);
  bool FindSpace(int band, int width, int height, int& x, int& y);
  void UseNextBand();  // frees the least recently used band if no free one is left
  void Free(int band);

  std::unordered_map<std::uint64_t, Entry> entries_;
  std::array<Band, kBands> bands_;
  int currentBand_ = 0;
  std::uint64_t useCount_ = 0;
  std::vector<User*> users_;
  engine::Ref<Picture> picture_;
};

}  // namespace toolkit
