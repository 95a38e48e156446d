#pragma once

#include "engine/render/Texture.h"

namespace engine {

// A texture that stores only depth, no colors. Shaders sample it as a sampler2DShadow, which tells whether a distance
// is at most the stored one.
class DepthTexture final : public Texture {
 public:
  DepthTexture(int width, int height) : Texture(SizeOnly(), width, height) { SetWrap(Wrap::Clamp); }

  bool IsCreated() const { return static_cast<bool>(framebuffer_); }
  void Resize(int width, int height);
  // Makes an area the target of further draws. Returns false if the device does not support it.
  bool BindArea(const Rect& area);
  void Clear(const Rect& area);  // requires BindArea
  void CopyFrom(DepthTexture& other, const Rect& area);

  unsigned GlName() override;

 private:
  bool Create();
  gl::Handle framebuffer_{gl::Handle::Kind::Framebuffer};
};

}  // namespace engine
