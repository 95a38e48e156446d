#pragma once

#include <array>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/Texture.h"
#include "toolkit/text/FontFace.h"

namespace toolkit {

// The pictures of glyphs and symbols, all in one texture, so that labels are drawn together. It fills band by band. When
// the last free one is taken, the one that was not looked at for longest gets free again: who showed something of it is
// told, and asks for its glyphs anew.
class GlyphAtlas {
 public:
  static GlyphAtlas& Shared();  // on the main thread only

  // Who shows glyphs. It is told when some of them go; until the next frame they can still be seen.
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
    std::uint32_t bands_ = 0;  // one bit for each that it uses
  };

  static constexpr int kNone = -1;
  struct Spot {
    engine::Vector4 place{0};  // in pixels around where the glyph stands: left, bottom, right, top
    engine::Vector4 uv{0};
    int band = kNone;
    bool IsSeen() const { return band != kNone; }
  };
  const Spot& Find(FontFace& face, std::uint32_t glyph, int pixelsPerEm, bool isEmboldened, User& user);
  const Spot& Find(engine::Texture& symbol, int height, User& user);
  static constexpr int kMostPixels = 180;  // per em: larger glyphs are stretched
  static engine::Vector4 SolidUv();        // a place that is white all over
  void Forget(User& user) { user.bands_ = 0; }  // it shows nothing any more

  engine::Texture* GetTexture();

 private:
  static constexpr int kSide = 2048, kBands = 8, kBandHeight = 255, kSolid = 8;  // the bands lie above some white and clear rows

  class Picture;
  struct Shelf {
    int y, height, end;  // what is used of it
  };
  struct Band {
    std::vector<Shelf> shelves;
    int top = 0;
    std::uint64_t lastLook = 0;
    bool isFree = true;
  };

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
