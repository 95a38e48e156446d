#pragma once

#include <cstdint>

#include "engine/render/Texture.h"

namespace engine {

// A texture that can be drawn to. It occupies device memory from its first use until Release. Texture::ReadPixels reads
// its pixels.
class RenderTexture final : public Texture {
 public:
  enum class Format : std::uint8_t { ARGB32, ARGB2101010, ARGBFloat };

  // Any `depthBits` above 0 add 24 bits of depth and a stencil buffer. `samples` above 1 add anti-aliasing; a device
  // that supports fewer uses its maximum.
  RenderTexture(int width, int height, int depthBits = 0, Format format = Format::ARGB32, int samples = 1);

  // Returns a texture from a pool, for use until ReleaseTemporary. It may still contain what a previous user has drawn.
  static RenderTexture* GetTemporary(int width, int height, int depthBits = 0, Format format = Format::ARGB32,
                                     int samples = 1);
  static void ReleaseTemporary(RenderTexture* texture);
  static void FreeUnusedTemporaries();  // call it once per frame

  // Returns the texture that is drawn to, and from which Texture::ReadPixels reads. Null is the screen.
  static RenderTexture* Active();
  static void SetActive(RenderTexture* target);

  int Samples() const { return samples_; }
  bool IsCreated() const { return static_cast<bool>(framebuffer_); }
  bool Create();  // does nothing if it exists; false if the device cannot create it
  void Release();
  void Resize(int width, int height);

  unsigned GlName() override;

  // ---- For the sources of this folder
  static RenderTexture& Screen();  // holds the frame until it is copied to the window
  static bool BindActiveToDraw();  // false if there is nothing to draw to
  static bool BindActiveToRead();  // false if there is nothing to read from
  void CopyToWindow();

 private:
  bool BindToRead();
  void Resolve();  // merges the samples of each pixel

  Format format_;
  int depthBits_;
  int samples_;
  bool isTemporary_ = false;
  std::int64_t idleSince_ = 0;  // frame in which a temporary texture was released; -1 while in use
  gl::Handle framebuffer_{gl::Handle::Kind::Framebuffer};
  gl::Handle depth_{gl::Handle::Kind::Renderbuffer};
  gl::Handle multisampleFramebuffer_{gl::Handle::Kind::Framebuffer};
  gl::Handle multisampleColor_{gl::Handle::Kind::Renderbuffer};
  bool isUnresolved_ = false;
};

}  // namespace engine
