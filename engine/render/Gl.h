#pragma once

#include <cstdint>
#include <utility>

// For the sources of this folder: OpenGL objects with an owner, and bindings that are cached to save calls.
namespace engine::gl {

// Owns one OpenGL object. It exists from Make until Drop, or until its device is gone.
class Handle {
 public:
  enum class Kind : std::uint8_t { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program, Query };

  explicit Handle(Kind kind) : kind_(kind) {}
  Handle(Handle&& other) noexcept : kind_(other.kind_) { *this = std::move(other); }
  Handle& operator=(Handle&& other) noexcept {
    std::swap(name_, other.name_);
    std::swap(device_, other.device_);
    return *this;
  }
  ~Handle() { Drop(); }

  unsigned Make();  // replaces an existing object
  void Drop();
  unsigned Name() const;  // 0 if there is none
  explicit operator bool() const { return Name() != 0; }

 private:
  Kind kind_;
  unsigned name_ = 0;
  int device_ = 0;
};

// Called by render::Device. A new device invalidates all existing handles and bindings.
void BeginDevice();
void EndDevice();
bool HasDevice();

void UseProgram(unsigned program);
void SetMirrored(bool isMirrored);  // for mirrored transforms, which swap front and back faces
void BindVertexArray(unsigned vertexArray);
void BindFramebuffer(unsigned framebuffer);  // to draw into and to read from
unsigned BoundFramebuffer();
void BindTexture(unsigned unit, unsigned texture);
void BindTexture(unsigned texture);  // binds it for changes, without replacing the textures that shaders use

}  // namespace engine::gl
