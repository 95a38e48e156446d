/*
 * Provides textures that can be drawn into, with optional depth and multisampling. Device objects
 * are made late: binding a target calls Create, while Release and a change of size drop them
 * together with the picture. A multisampled target is drawn into a separate framebuffer, and
 * isUnresolved_ records that its samples must be copied into the texture before the next read.
 * SetActive only records the target, with null standing for the screen's texture; BindActiveToDraw
 * and BindActiveToRead then bind it. Temporary textures come from a shared pool, return through
 * ReleaseTemporary, and are destroyed by FreeUnusedTemporaries after some idle frames.
 */
#include "engine/render/RenderTexture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/core/Screen.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/render/PassState.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/World.h"

namespace engine {

REGISTER_CLASS(RenderTexture, Texture);

namespace {

// Stands in idleSince_ in place of the frame number at which a temporary texture was released.
constexpr std::int64_t kInUse = -1;
constexpr int kIdleFrames = 15;  // how long an unused temporary texture is kept

Ref<RenderTexture> active;

std::vector<Held<RenderTexture>>& Temporaries() {
  static NeverDestroyed<std::vector<Held<RenderTexture>>> temporaries;
  return *temporaries;
}

GLenum InternalFormat(RenderTexture::Format format) {
  switch (format) {
    case RenderTexture::Format::ARGB2101010: return GL_RGB10_A2;
    case RenderTexture::Format::ARGBFloat: return GL_RGBA32F;
    default: return GL_RGBA8;
  }
}
GLenum PixelType(RenderTexture::Format format) {
  switch (format) {
    case RenderTexture::Format::ARGB2101010: return GL_UNSIGNED_INT_2_10_10_10_REV;
    case RenderTexture::Format::ARGBFloat: return GL_FLOAT;
    default: return GL_UNSIGNED_BYTE;
  }
}

// Returns the number of samples per pixel, up to `requested` and the device's maximum; 0: no multisampling.
GLint CountSamples(int requested) {
  if (requested <= 1) return 0;
  GLint maxSamples = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &maxSamples);
  return std::min(requested, maxSamples);
}

}  // namespace

RenderTexture::RenderTexture(int width, int height, int depthBits, Format format, int samples)
    : Texture(SizeOnly(), std::max(width, 1), std::max(height, 1)),
      format_(format),
      depthBits_(depthBits),
      samples_(std::max(samples, 1)) {
  SetWrap(Wrap::Clamp);
}

// ---- Temporary textures

RenderTexture* RenderTexture::GetTemporary(int width, int height, int depthBits, Format format, int samples) {
  // Only an exact match is reused. The texture still has its old picture then, so callers must not
  // expect a cleared one.
  const auto isReusable = [&](const Held<RenderTexture>& it) {
    return it && it->idleSince_ != kInUse && it->Width() == width && it->Height() == height &&
           it->depthBits_ == depthBits && it->format_ == format && it->samples_ == samples;
  };
  RenderTexture* texture = FindIf(Temporaries(), isReusable);
  if (!texture) {
    texture = MakeAsset<RenderTexture>(width, height, depthBits, format, samples);
    Temporaries().emplace_back(texture);
  }
  texture->isTemporary_ = true;
  texture->idleSince_ = kInUse;
  return texture;
}

void RenderTexture::ReleaseTemporary(RenderTexture* texture) {
  // Textures that did not come from GetTemporary are ignored, so callers may pass any target.
  if (!texture || !texture->isTemporary_) return;
  texture->idleSince_ = time::FrameNumber();
  if (active == texture) SetActive(nullptr);
}

void RenderTexture::FreeUnusedTemporaries() {
  std::erase_if(Temporaries(), [](const Held<RenderTexture>& it) {
    // A texture released in frame 100 survives calls up to frame 114 and is destroyed by one in
    // frame 115.
    if (it && (it->idleSince_ == kInUse || time::FrameNumber() - it->idleSince_ < kIdleFrames)) return false;
    DestroyNow(it);
    return true;
  });
}

// ---- Creation and release

bool RenderTexture::Create() {
  if (IsCreated()) return true;
  if (!gl::HasDevice()) return false;
  const GLenum format = InternalFormat(format_);
  gl::BindTexture(texture_.Make());
  glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format), Width(), Height(), 0, GL_RGBA, PixelType(format_),
               nullptr);
  SetUpSampling();
  const GLint samples = CountSamples(samples_);
  gl::BindFramebuffer(framebuffer_.Make());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_.Name(), 0);
  // From here on the multisample framebuffer stays bound, so the depth buffer below is attached to
  // the one that is drawn into. Without multisampling, that is the texture's own framebuffer.
  if (samples_ > 1) {
    gl::BindFramebuffer(multisampleFramebuffer_.Make());
    glBindRenderbuffer(GL_RENDERBUFFER, multisampleColor_.Make());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, Width(), Height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, multisampleColor_.Name());
  }
  if (depthBits_ > 0) {
    glBindRenderbuffer(GL_RENDERBUFFER, depth_.Make());
    // Depth needs the same number of samples as color, or the framebuffer is incomplete. A count
    // of 0 gives ordinary storage.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH24_STENCIL8, Width(), Height());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_.Name());
  }
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) {
    PassState::ApplyDefaults();
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    // With multisampling, the clear reached only the samples, so the texture itself has no defined
    // content until Resolve copies them.
    isUnresolved_ = samples_ > 1;
    return true;
  }
  log::Error("this device cannot draw into {}, {} x {} pixels", Name().empty() ? "a texture" : Name(), Width(),
             Height());
  Release();
  return false;
}

void RenderTexture::Release() {
  texture_.Drop();
  for (gl::Handle* handle : {&framebuffer_, &depth_, &multisampleFramebuffer_, &multisampleColor_}) handle->Drop();
  isUnresolved_ = false;
}

void RenderTexture::Resize(int width, int height) {
  if (width == Width() && height == Height()) return;
  Release();
  SetSize(std::max(width, 1), std::max(height, 1));
}

void RenderTexture::Resolve() {
  // Taking the flag makes repeated reads cheap: nothing is copied again until BindActiveToDraw
  // sets it.
  if (!std::exchange(isUnresolved_, false)) return;
  gl::BindFramebuffer(framebuffer_.Name());
  // Redirects only the read side; the draw side stays on the texture's framebuffer. Afterwards
  // both sides match again what gl::BindFramebuffer was last given.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, multisampleFramebuffer_.Name());
  glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_.Name());
}

unsigned RenderTexture::GlName() {
  // Restores the bound framebuffer, because this may be called in the middle of drawing.
  const unsigned previousFramebuffer = gl::BoundFramebuffer();
  // Binding is used here for its side effects: it creates the texture if necessary and resolves
  // its samples.
  const bool isBound = BindToRead();
  gl::BindFramebuffer(previousFramebuffer);
  return isBound ? GlNameForSampling() : 0;
}

// ---- Active target

RenderTexture* RenderTexture::Active() { return active.Get(); }
void RenderTexture::SetActive(RenderTexture* target) { active = target; }

RenderTexture& RenderTexture::Screen() {
  static RenderTexture& screen = *[] {
    auto* texture = MakeAsset<RenderTexture>(screen::Width(), screen::Height(), 24);
    texture->SetName("Screen");
    texture->keep = true;
    return texture;
  }();
  // Runs on each call, so the texture follows the window. A new size or sample count drops the
  // current picture, because the storage must be made again.
  screen.Resize(screen::Width(), screen::Height());
  const int samples = std::max(QualitySettings::Instance().multisampling, 1);
  if (SetIfChanged(screen.samples_, samples)) screen.Release();
  return screen;
}

static RenderTexture& ActiveOrScreen() { return active ? *active : RenderTexture::Screen(); }

bool RenderTexture::BindActiveToDraw() {
  RenderTexture& target = ActiveOrScreen();
  if (!target.Create()) return false;
  // Set before anything is drawn, since this method does not learn whether drawing follows. It
  // also selects the framebuffer in the next line.
  target.isUnresolved_ = target.samples_ > 1;
  gl::BindFramebuffer(target.isUnresolved_ ? target.multisampleFramebuffer_.Name() : target.framebuffer_.Name());
  return true;
}

bool RenderTexture::BindActiveToRead() { return ActiveOrScreen().BindToRead(); }

bool RenderTexture::BindToRead() {
  if (!Create()) return false;
  Resolve();
  gl::BindFramebuffer(framebuffer_.Name());
  return true;
}

void RenderTexture::CopyToWindow() {
  if (!BindToRead()) return;
  // Framebuffer 0 is the window. Only the draw side changes, as the picture is read from the
  // framebuffer that BindToRead has bound.
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer_.Name());
}

}  // namespace engine
