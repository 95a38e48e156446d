#pragma once

#include <cstdint>
#include <utility>

// For the sources of this folder: OpenGL objects with an owner, and bindings that are only changed when they differ.
namespace engine::gl {

// One OpenGL object. It is absent until it is made, and again once the device that it was made on has gone.
class Handle {
 public:
  enum class Kind : std::uint8_t { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Program };

  explicit Handle(Kind kind) : kind_(kind) {}
  Handle(Handle&& other) noexcept : kind_(other.kind_) { *this = std::move(other); }
  Handle& operator=(Handle&& other) noexcept {
    std::swap(name_, other.name_);
    std::swap(device_, other.device_);
    return *this;
  }
  ~Handle() { Drop(); }

  unsigned Make();  // in place of the present one
  void Drop();
  unsigned Name() const;  // 0 when absent
  explicit operator bool() const { return Name() != 0; }

 private:
  Kind kind_;
  unsigned name_ = 0;
  int device_ = 0;
};

// The device's side: everything that was made before is gone, and nothing is bound.
void BeginDevice();
void EndDevice();
bool HasDevice();

void UseProgram(unsigned program);
void ShowBacks(bool on);  // of triangles instead of fronts: a mirror turns them round
void BindVertexArray(unsigned vertexArray);
void BindFramebuffer(unsigned framebuffer);  // to draw into and to read from
unsigned BoundFramebuffer();
void BindTexture(unsigned unit, unsigned texture);
void BindTexture(unsigned texture);  // to change it; what shaders look at stays bound

}  // namespace engine::gl
