#pragma once

#include <string>
#include <utility>

#include "client/assets/TexturePoolManager.h"

namespace Hux {

// Holds one reference to a texture in the pool. Releases it when destroyed or reassigned.
class TextureReference {
 public:
  TextureReference() = default;
  explicit TextureReference(std::string name) : name_(std::move(name)) {}
  TextureReference(TextureReference&& other) noexcept : name_(std::exchange(other.name_, {})) {}
  TextureReference& operator=(TextureReference&& other) noexcept {
    std::swap(name_, other.name_);
    other.Release();
    return *this;
  }
  ~TextureReference() { Release(); }

  const std::string& Name() const { return name_; }  // empty if there is none

 private:
  void Release() {
    const std::string name = std::exchange(name_, {});
    TexturePoolManager* pool = name.empty() ? nullptr : TexturePoolManager::Instance();
    if (pool) pool->ReleaseTexture(name);
  }

  std::string name_;
};

}  // namespace Hux
