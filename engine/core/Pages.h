#pragma once

#include <cstddef>
#include <cstdint>

namespace engine {

// Memory for many small things that are made together and mostly go together. They lie one behind another in pages, and
// a page is freed with the last thing in it. That costs a fraction of a piece of memory for each.
class Pages {
 public:
  Pages() = default;
  Pages(const Pages&) = delete;
  ~Pages() { Close(); }

  // Aligned for pointers. Without pages, and when it is large, the piece stands alone.
  static void* New(std::size_t size, Pages* pages);
  static void Delete(void* piece);  // on any thread, also when the pages' owner is gone

 private:
  struct Page;
  void* Take(std::size_t size);
  void Close();

  Page* page_ = nullptr;      // the one that is being filled
  std::size_t pageSize_ = 0;  // grows with the need
  std::size_t used_ = 0;
  std::uint32_t pieces_ = 0;
};

}  // namespace engine
