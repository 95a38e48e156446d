#pragma once

#include <cstdint>

#include "engine/assets/Asset.h"
#include "engine/render/Gl.h"
#include "engine/render/Picture.h"

namespace engine {

// A picture that shaders can look at. Its pixels go row by row from the bottom left corner; what changes them shows
// from the next Apply on.
class Texture : public Asset {
 public:
  enum class Format : std::uint8_t { RGB24, RGBA32, ARGB32 };  // with or without transparency
  enum class Wrap : std::uint8_t { Repeat, Clamp };
  enum class Filter : std::uint8_t { Point, Bilinear };

  Texture(int width, int height, Format format = Format::RGBA32, bool hasMipLevels = true);
  explicit Texture(Picture picture);  // ready to be shown, in the format that it needs
  static Texture* White();            // of one pixel each
  static Texture* Black();

  int Width() const { return picture_.width; }
  int Height() const { return picture_.height; }
  Format GetFormat() const { return format_; }
  Wrap GetWrap() const { return wrap_; }
  void SetWrap(Wrap wrap);
  Filter GetFilter() const { return filter_; }
  void SetFilter(Filter filter);

  // ---- Its pixels. Those of a texture that is not readable are empty, and changes to them do nothing.
  bool IsReadable() const { return !picture_.pixels.empty(); }
  const Picture& GetPicture() const { return picture_; }
  Color GetPixel(int x, int y) const;    // beyond the edge as its wrap says
  Color Sample(float u, float v) const;  // from 0, 0 to 1, 1, smoothed
  void SetPixel(int x, int y, const Color& color);
  void SetPixels(const Picture& part, int x = 0, int y = 0);  // all of it must lie within the texture
  void ReadPixels(const Rect& area, int x = 0, int y = 0);    // of the active render target, to that place of this one
  void Apply(bool keepReadable = true);                       // what is not kept is lost with the device

  // Takes over picture and size from a PNG or JPEG file, ready to be shown. False when it is none.
  bool Decode(BytesView file);
  Bytes EncodePng() const { return engine::EncodePng(picture_); }

  // For drawing: the texture as OpenGL knows it, brought up to date; 0 without a device.
  virtual unsigned GlName();

 protected:
  struct SizeOnly {};
  Texture(SizeOnly, int width, int height);  // of a texture that keeps no pixels here
  void SetSize(int width, int height);
  void SetUpSampling();  // of this texture, which must be bound
  unsigned Sampled();    // its name, when wrap and filter are as set

  gl::Handle texture_{gl::Handle::Kind::Texture};

 private:
  void ChangeRows(int first, int count);
  void Upload();

  Picture picture_;
  Format format_ = Format::RGBA32;
  Wrap wrap_ = Wrap::Repeat;
  Filter filter_ = Filter::Bilinear;
  bool hasMipLevels_ = false;
  bool isReadable_ = true;                 // from the next upload on
  bool isApplied_ = true;                  // what changed is to be shown
  int firstChanged_ = 0, endChanged_ = 0;  // the rows that changed since the last upload
  bool isSamplingNew_ = true;
};

}  // namespace engine
