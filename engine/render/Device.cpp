/*
 * Wraps the OpenGL context, whether made offscreen or owned by a window, and reads its abilities
 * once at creation. Both ways of creation go through Make, which rejects versions that are too old
 * before the constructor changes any state. The constructor publishes the device as the current
 * one and the destructor withdraws it.
 */
#include "engine/render/Device.h"

#include <epoxy/gl.h>

#include "engine/core/Log.h"
#include "engine/render/Gl.h"
#include "engine/render/OffscreenContext.h"
#include "engine/render/PassState.h"

namespace engine::render {
namespace {

const Device* current = nullptr;

std::string GetGlString(GLenum name) {
  // glGetString returns null on an error, from which a std::string must not be made.
  const auto* text = reinterpret_cast<const char*>(glGetString(name));
  return text ? text : "";
}

// Returns the video memory in kilobytes; 0 if unknown. There is no standard query, but most drivers support one of
// these two.
int QueryMemoryKilobytes() {
  // The second query writes four values, of which the first is used. Without either extension, the
  // zeros remain and mean unknown.
  GLint memory[4] = {};
  if (epoxy_has_gl_extension("GL_NVX_gpu_memory_info")) {
    glGetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, memory);
  } else if (epoxy_has_gl_extension("GL_ATI_meminfo")) {
    glGetIntegerv(GL_TEXTURE_FREE_MEMORY_ATI, memory);  // free memory, which is nearly all of it at the start
  }
  return memory[0];
}

void LogError(GLenum, GLenum, GLuint, GLenum, GLsizei, const GLchar* text, const void*) {
  log::Error("OpenGL: {}", text);
}

}  // namespace

std::unique_ptr<Device> Device::CreateOffscreen() {
  auto context = MakeOffscreenContext();
  if (!context) {
    log::Warning("this machine has no OpenGL: nothing is drawn");
    return nullptr;
  }
  return Make(std::move(context));
}

std::unique_ptr<Device> Device::CreateForWindow() { return Make(nullptr); }

std::unique_ptr<Device> Device::Make(std::shared_ptr<void> context) {
  // The version is ten times the major number plus the minor one: 33 is 3.3.
  const int minVersion = epoxy_is_desktop_gl() ? 33 : 30;
  if (epoxy_gl_version() < minVersion) {
    log::Warning("OpenGL {} is too old: nothing is drawn", GetGlString(GL_VERSION));
    return nullptr;
  }
  return std::unique_ptr<Device>(new Device(std::move(context)));
}

Device::Device(std::shared_ptr<void> context)
    : context_(std::move(context)),
      name_(GetGlString(GL_RENDERER)),
      vendor_(GetGlString(GL_VENDOR)),
      version_(GetGlString(GL_VERSION)),
      isEs_(!epoxy_is_desktop_gl()) {
  glGetIntegerv(GL_MAX_DRAW_BUFFERS, &maxTargets_);
  // Compute shaders became part of the core in ES 3.1 and in desktop OpenGL 4.3.
  hasComputeShaders_ = epoxy_gl_version() >= (isEs_ ? 31 : 43);
  memoryMegabytes_ = QueryMemoryKilobytes() / 1024;
  if (epoxy_has_gl_extension("GL_KHR_debug")) {
    // First silences all messages, then lets API errors through again; the reverse order would
    // silence these too.
    glDebugMessageControl(GL_DONT_CARE, GL_DONT_CARE, GL_DONT_CARE, 0, nullptr, GL_FALSE);
    glDebugMessageControl(GL_DEBUG_SOURCE_API, GL_DEBUG_TYPE_ERROR, GL_DONT_CARE, 0, nullptr, GL_TRUE);
    glDebugMessageCallback(LogError, nullptr);
    glEnable(GL_DEBUG_OUTPUT);
  }
  glEnable(GL_DEPTH_TEST);
  glFrontFace(GL_CW);
  PassState::Invalidate();
  gl::BeginDevice();
  current = this;
}

Device::~Device() {
  // The context is still alive here, because members are destroyed after this body.
  gl::EndDevice();
  current = nullptr;
}

const Device* Device::Current() { return current; }

int Device::CountTextures() const {
  constexpr GLuint kHighestName = 1 << 14;  // drivers assign them in ascending order
  int count = 0;
  // Names up to 16383 are checked. A name counts once it has been bound, since glIsTexture is
  // false for one that was only generated.
  for (GLuint name = 1; name < kHighestName; ++name) count += glIsTexture(name);
  return count;
}

void Device::Finish() const { glFinish(); }

}  // namespace engine::render
