#pragma once

#include <cstdint>

#include "engine/render/Texture.h"

namespace engine {

// A texture that can be drawn to. It occupies device memory from its first use until Release. Texture::ReadPixels reads
// its pixels.
class RenderTexture final : public Texture {
 public:
  enum class Format : std::uint8_t { ARGB32, ARGB2101010, ARGBFloat };

  // Any `depthBits` above 0 give it 24 bits of depth and a stencil. `samples` above 1 smooth edges; a device that
  // supports fewer uses its maximum.
  RenderTexture(int width, int height, int depthBits = 0, Format format = Format::ARGB32, int samples = 1);

  // Returns a texture for short use. After ReleaseTemporary, the next caller who asks for such a texture gets the same
  // one, with its old content.
  static RenderTexture* GetTemporary(int width, int height, int depthBits = 0, Format format = Format::ARGB32,
                                     int samples = 1);
  static void ReleaseTemporary(RenderTexture* texture);
  static void FreeUnusedTemporaries();  // call it once per frame

  // Returns the target of all drawing, which is also the source of pixels that are read. Null is the screen.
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
