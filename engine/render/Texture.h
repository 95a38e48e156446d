#pragma once

#include <cstdint>

#include "engine/assets/Asset.h"
#include "engine/render/Gl.h"
#include "engine/render/Picture.h"

namespace engine {

// A picture that shaders can read. Its pixels are stored row by row from the bottom left corner. Changes to them become
// visible with the next Apply.
class Texture : public Asset {
 public:
  enum class Format : std::uint8_t { RGB24, RGBA32, ARGB32 };  // only RGB24 has no transparency
  enum class Wrap : std::uint8_t { Repeat, Clamp };
  enum class Filter : std::uint8_t { Point, Bilinear };

  Texture(int width, int height, Format format = Format::RGBA32, bool hasMipLevels = true);
  explicit Texture(Picture picture);  // ready for drawing; the format depends on its transparency
  static Texture* White();            // White and Black have one pixel each
  static Texture* Black();

  int Width() const { return picture_.width; }
  int Height() const { return picture_.height; }
  Format GetFormat() const { return format_; }
  void SetWrap(Wrap wrap);
  void SetFilter(Filter filter);

  // ---- Pixels

  // Whether the pixels are in main memory. If not, they read as white, and changing them has no effect.
  bool IsReadable() const { return !picture_.pixels.empty(); }
  const Picture& GetPicture() const { return picture_; }
  Color GetPixel(int x, int y) const;    // positions outside follow the wrap mode
  Color Sample(float u, float v) const;  // interpolated; coordinates go from 0, 0 to 1, 1
  void SetPixel(int x, int y, const Color& color);
  void SetPixels(const Picture& part, int x = 0, int y = 0);  // must fit into the texture
  void ReadPixels(const Rect& area, int x = 0, int y = 0);    // copies an area of the active render target to `x`, `y`
  void Apply(bool keepReadable = true);                       // false: frees the pixels after the upload

  // Decodes a PNG or JPEG file into this texture, ready for drawing. Returns false if the file is invalid.
  bool Decode(BytesView file);
  Bytes EncodePng() const { return engine::EncodePng(picture_); }

  // For drawing: uploads pending changes and returns the OpenGL name; 0 without a device.
  virtual unsigned GlName();

 protected:
  struct SizeOnly {};
  Texture(SizeOnly, int width, int height);  // for textures that keep no pixels in main memory
  void SetSize(int width, int height);
  void SetUpSampling();          // the texture must be bound
  unsigned GlNameForSampling();  // applies changes of wrap and filter, and returns the OpenGL name

  gl::Handle texture_{gl::Handle::Kind::Texture};

 private:
  void ChangeRows(int first, int count);
  void Upload();

  Picture picture_;
  Format format_ = Format::RGBA32;
  Wrap wrap_ = Wrap::Repeat;
  Filter filter_ = Filter::Bilinear;
  bool hasMipLevels_ = false;
  bool isReadable_ = true;  // false: the next upload frees the pixels
  bool needsUpload_ = true;
  int firstChanged_ = 0, endChanged_ = 0;  // the rows that changed since the last upload
  bool isSamplingChanged_ = true;
};

}  // namespace engine
