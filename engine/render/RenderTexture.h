#pragma once

#include "engine/render/Texture.h"

namespace engine {

// A texture that is drawn into. It takes up memory of the device from its first use to Release; its pixels can be
// read through Texture::ReadPixels.
class RenderTexture final : public Texture {
 public:
  enum class Format : std::uint8_t { ARGB32, ARGB2101010, ARGBFloat };

  // With 24 bits of depth it has a stencil too. `samples` above 1 smooths edges.
  RenderTexture(int width, int height, int depthBits = 0, Format format = Format::ARGB32, int samples = 1);

  // One for the moment: who is done with it gives it back, and the next one who needs its like gets it. What is in it
  // is left over from others.
  static RenderTexture* GetTemporary(int width, int height, int depthBits = 0, Format format = Format::ARGB32,
                                     int samples = 1);
  static void ReleaseTemporary(RenderTexture* texture);
  static void FreeUnusedTemporaries();  // once a frame

  // Where drawing goes, and where pixels are read from. Null is the screen.
  static RenderTexture* Active();
  static void SetActive(RenderTexture* target);

  Format TargetFormat() const { return format_; }
  int DepthBits() const { return depthBits_; }
  int Samples() const { return samples_; }
  bool IsCreated() const { return static_cast<bool>(frame_); }
  bool Create();  // unless it is; false when the device cannot
  void Release();
  void Resize(int width, int height);

  unsigned GlName() override;

  // ---- For the sources of this folder. False when there is nothing to draw into or to read from.
  static RenderTexture& Screen();  // what the next picture is drawn into
  static bool BindActiveToDraw();
  static bool BindActiveToRead();
  void CopyToWindow();

 private:
  bool BindToRead();
  void Resolve();  // takes over what was drawn with several samples

  Format format_;
  int depthBits_;
  int samples_;
  bool isTemporary_ = false;
  std::int64_t idleSince_ = 0;  // of a temporary one: the frame; -1 while somebody has it
  gl::Handle frame_{gl::Handle::Kind::Framebuffer};
  gl::Handle depth_{gl::Handle::Kind::Renderbuffer};
  gl::Handle samplesFrame_{gl::Handle::Kind::Framebuffer};
  gl::Handle samplesColor_{gl::Handle::Kind::Renderbuffer};
  bool isUnresolved_ = false;
};

}  // namespace engine
