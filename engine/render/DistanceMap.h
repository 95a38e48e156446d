#pragma once

#include "engine/render/Texture.h"

namespace engine {

// A texture that stores only depth, no colors. Shaders sample it as a sampler2DShadow, which tells whether a distance
// is at most the stored one.
class DistanceMap final : public Texture {
 public:
  DistanceMap(int width, int height) : Texture(SizeOnly(), width, height) { SetWrap(Wrap::Clamp); }

  bool IsCreated() const { return static_cast<bool>(frame_); }
  void Resize(int width, int height);
  bool BeginPart(const Rect& area);  // makes an area the target of the draws that follow; false if the device cannot
  void Clear(const Rect& area);      // requires BeginPart
  void CopyFrom(DistanceMap& other, const Rect& area);

  unsigned GlName() override;

 private:
  bool Create();
  gl::Handle frame_{gl::Handle::Kind::Framebuffer};
};

}  // namespace engine
