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
  // visible until the next frame.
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
    std::size_t place_;
    std::uint32_t bands_ = 0;  // one bit for each band that it uses
  };

  static constexpr int kNone = -1;
  struct Spot {
    engine::Vector4 place{0};  // in pixels from the glyph's origin: left, bottom, right, top
    engine::Vector4 uv{0};
    int band = kNone;
    bool IsSeen() const { return band != kNone; }
  };
  const Spot& Find(FontFace& face, std::uint32_t glyph, int pixelsPerEm, bool isEmboldened, User& user);
  const Spot& Find(engine::Texture& symbol, int height, User& user);
  static constexpr int kMaxPixels = 180;        // per em: larger glyphs are stretched
  static engine::Vector4 SolidUv();             // a point in an area that is completely white
  void Forget(User& user) { user.bands_ = 0; }  // call this when `user` no longer shows any glyphs

  engine::Texture* GetTexture();

 private:
  // The first kSolid rows are white or clear; the bands are above them.
  static constexpr int kSide = 2048, kBands = 8, kBandHeight = 255, kSolid = 8;

  class Picture;
  struct Shelf {
    int y, height, end;  // `end`: where its free part starts
  };
  struct Band {
    std::vector<Shelf> shelves;
    int top = 0;
    std::uint64_t lastUse = 0;
    bool isFree = true;
  };

  friend class engine::NeverDestroyed<GlyphAtlas>;
  GlyphAtlas();
  const Spot& Look(Spot& spot, User& user);
  Spot Place(const engine::Picture& picture, int left, int bottom);
  bool PlaceIn(int band, int width, int height, int& x, int& y);
  void Advance();  // to the next free band
  void Free(int band);

  std::unordered_map<std::uint64_t, Spot> spots_;
  std::array<Band, kBands> bands_;
  int filling_ = 0;
  std::uint64_t looks_ = 0;
  std::vector<User*> users_;
  engine::Ref<Picture> picture_;
};

}  // namespace toolkit
