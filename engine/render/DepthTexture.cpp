/*
 * Manages a depth texture together with the framebuffer that draws into it. Both are made on first
 * use, by BindArea or CopyFrom, and dropped when the size changes. BindArea has to come before
 * Clear and before draws, since these go to whatever framebuffer is bound.
 */
#include "engine/render/DepthTexture.h"

#include <epoxy/gl.h>

#include "engine/core/Log.h"
#include "engine/render/DrawStatistics.h"
#include "engine/render/PassState.h"

namespace engine {

bool DepthTexture::Create() {
  if (IsCreated()) return true;
  if (!gl::HasDevice()) return false;
  gl::BindTexture(texture_.Make());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, Width(), Height(), 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
               nullptr);
  SetUpSampling();
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  gl::BindFramebuffer(framebuffer_.Make());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture_.Name(), 0);
  // There is no color attachment, so drawing and reading of colors are switched off. ES has no
  // glDrawBuffer, hence the form that takes an array.
  constexpr GLenum kNothing = GL_NONE;
  glDrawBuffers(1, &kNothing);
  glReadBuffer(GL_NONE);
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) return true;
  log::Error("this device does not support depth textures of {} x {} pixels", Width(), Height());
  // IsCreated looks at this handle, so dropping it makes the texture count as not created, and the
  // next use tries again.
  framebuffer_.Drop();
  return false;
}

void DepthTexture::Resize(int width, int height) {
  if (width == Width() && height == Height()) return;
  // The storage has a fixed size, so the old contents are lost; the next use allocates anew.
  texture_.Drop();
  framebuffer_.Drop();
  SetSize(width, height);
}

unsigned DepthTexture::GlName() { return IsCreated() ? GlNameForSampling() : 0; }

bool DepthTexture::BindArea(const Rect& area) {
  if (!Create()) return false;
  gl::BindFramebuffer(framebuffer_.Name());
  glViewport(static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.width),
             static_cast<int>(area.height));
  render::statistics.pixels += static_cast<std::int64_t>(area.width * area.height);
  return true;
}

void DepthTexture::Clear(const Rect& area) {
  PassState::ApplyDefaults();
  // glClear ignores the viewport, so only the scissor keeps it from erasing the areas around this
  // one.
  glEnable(GL_SCISSOR_TEST);
  glScissor(static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.width),
            static_cast<int>(area.height));
  glClear(GL_DEPTH_BUFFER_BIT);
  glDisable(GL_SCISSOR_TEST);
}

void DepthTexture::CopyFrom(DepthTexture& other, const Rect& area) {
  if (!other.Create() || !Create()) return;
  const auto left = static_cast<GLint>(area.x), low = static_cast<GLint>(area.y),
             right = static_cast<GLint>(area.x + area.width), high = static_cast<GLint>(area.y + area.height);
  gl::BindFramebuffer(framebuffer_.Name());
  glBindFramebuffer(GL_READ_FRAMEBUFFER, other.framebuffer_.Name());
  // OpenGL allows only GL_NEAREST for depth and wants equal depth formats, which Create ensures.
  // The corners are exclusive: x = 256 with width 256 copies columns 256 to 511.
  glBlitFramebuffer(left, low, right, high, left, low, right, high, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_.Name());
}

}  // namespace engine
