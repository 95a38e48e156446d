#pragma once

#include <cstddef>
#include <cstdint>

namespace engine {

// Memory for many small objects that are created together and mostly freed together. They are stored in pages, and a
// page is freed with the last object in it. This costs a fraction of separate allocations.
class Arena {
 public:
  Arena() = default;
  Arena(const Arena&) = delete;
  ~Arena() { Close(); }

  // Returns memory aligned for pointers. Large pieces, and those without an `arena`, are allocated separately.
  static void* New(std::size_t size, Arena* arena);
  static void Delete(void* piece);  // works on any thread, even after the Arena was destroyed

 private:
  struct Page;
  void* Allocate(std::size_t size);
  void Close();

  Page* page_ = nullptr;      // the page being filled
  std::size_t pageSize_ = 0;  // doubles up to a limit
  std::size_t used_ = 0;
  std::uint32_t pieces_ = 0;
};

}  // namespace engine
