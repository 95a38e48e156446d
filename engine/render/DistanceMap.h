#pragma once

#include "engine/render/Texture.h"

namespace engine {

// Holds how far away what is drawn into it lies, and no colors. Shaders look at it as a sampler2DShadow, which tells whether
// a distance is at most the one there.
class DistanceMap final : public Texture {
 public:
  DistanceMap(int width, int height) : Texture(SizeOnly(), width, height) { SetWrap(Wrap::Clamp); }

  bool IsCreated() const { return static_cast<bool>(frame_); }
  void Resize(int width, int height);
  bool BeginPart(const Rect& area);  // what is drawn from now on goes there; false when the device cannot
  void Clear(const Rect& area);      // of the part that was begun
  void CopyFrom(DistanceMap& other, const Rect& area);

  unsigned GlName() override;

 private:
  bool Create();
  gl::Handle frame_{gl::Handle::Kind::Framebuffer};
};

}  // namespace engine
