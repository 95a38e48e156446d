/*
 * Creates and deletes OpenGL objects and skips bind calls that would only repeat the current
 * state. `bindings` mirrors what is bound, so a bind that bypasses these functions would make it
 * stale. Each handle stores the number of the device it was made on. Once that differs from the
 * current number, its name counts as 0.
 */
#include "engine/render/Gl.h"

#include <epoxy/gl.h>

#include <array>

#include "engine/core/SetIfChanged.h"

namespace engine::gl {
namespace {

constexpr unsigned kTextureUnits = 16;  // texture units that every device has
// A texture that a shader reads from this unit, 15, would be replaced by the next bind for
// changes.
constexpr unsigned kSpareUnit = kTextureUnits - 1;

struct Bindings {
  unsigned program = 0;
  unsigned vertexArray = 0;
  unsigned framebuffer = 0;
  unsigned unit = 0;
  bool isMirrored = false;
  std::array<unsigned, kTextureUnits> textures{};
};

// Only counts up, so a handle of an ended device does not match a later one.
int lastDevice = 0;
int device = 0;  // number of the current device; 0: none
Bindings bindings;

void SelectUnit(unsigned unit) {
  if (SetIfChanged(bindings.unit, unit)) glActiveTexture(GL_TEXTURE0 + unit);
}

}  // namespace

void BeginDevice() {
  device = ++lastDevice;
  // Old names could equal names of the new device and suppress bind calls that it needs.
  bindings = {};
}
void EndDevice() { device = 0; }
bool HasDevice() { return device != 0; }

unsigned Handle::Make() {
  Drop();
  // The handle then stays empty, because Drop has already set the name to 0.
  if (!HasDevice()) return 0;
  device_ = device;
  switch (kind_) {
    case Kind::Texture: glGenTextures(1, &name_); break;
    case Kind::Buffer: glGenBuffers(1, &name_); break;
    case Kind::VertexArray: glGenVertexArrays(1, &name_); break;
    case Kind::Framebuffer: glGenFramebuffers(1, &name_); break;
    case Kind::Renderbuffer: glGenRenderbuffers(1, &name_); break;
    case Kind::Program: name_ = glCreateProgram(); break;
    case Kind::Query: glGenQueries(1, &name_); break;
  }
  return name_;
}

// OpenGL unbinds deleted objects and may reuse their names, so they must also disappear from `bindings`.
void Handle::Drop() {
  // This is 0 for an object of an ended device, so the same name on the current device is not
  // deleted.
  const unsigned name = Name();
  name_ = 0;
  if (name == 0) return;
  switch (kind_) {
    case Kind::Texture:
      glDeleteTextures(1, &name);
      // One texture can be bound to several units.
      for (unsigned& texture : bindings.textures) {
        if (texture == name) texture = 0;
      }
      break;
    case Kind::Buffer: glDeleteBuffers(1, &name); break;
    case Kind::VertexArray:
      glDeleteVertexArrays(1, &name);
      if (bindings.vertexArray == name) bindings.vertexArray = 0;
      break;
    case Kind::Framebuffer:
      glDeleteFramebuffers(1, &name);
      if (bindings.framebuffer == name) bindings.framebuffer = 0;
      break;
    case Kind::Renderbuffer: glDeleteRenderbuffers(1, &name); break;
    case Kind::Program:
      // OpenGL would keep a deleted program alive for as long as it is in use.
      if (bindings.program == name) UseProgram(0);
      glDeleteProgram(name);
      break;
    case Kind::Query: glDeleteQueries(1, &name); break;
  }
}

unsigned Handle::Name() const { return device_ == device ? name_ : 0; }

void UseProgram(unsigned program) {
  if (SetIfChanged(bindings.program, program)) glUseProgram(program);
}
void SetMirrored(bool isMirrored) {
  if (SetIfChanged(bindings.isMirrored, isMirrored)) glFrontFace(isMirrored ? GL_CCW : GL_CW);
}
void BindVertexArray(unsigned vertexArray) {
  if (SetIfChanged(bindings.vertexArray, vertexArray)) glBindVertexArray(vertexArray);
}
void BindFramebuffer(unsigned framebuffer) {
  if (SetIfChanged(bindings.framebuffer, framebuffer)) glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}
unsigned BoundFramebuffer() { return bindings.framebuffer; }
void BindTexture(unsigned unit, unsigned texture) {
  if (bindings.textures[unit] == texture) return;
  SelectUnit(unit);
  bindings.textures[unit] = texture;
  glBindTexture(GL_TEXTURE_2D, texture);
}
void BindTexture(unsigned texture) {
  BindTexture(kSpareUnit, texture);
  // BindTexture returns early if the texture is already bound, perhaps with another unit selected.
  // Calls that change the texture would then reach the wrong one.
  SelectUnit(kSpareUnit);
}

}  // namespace engine::gl
