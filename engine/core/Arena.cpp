/*
 * Hands out pieces by moving an offset through a page, and counts per page how many are still in
 * use. The header in front of a piece leads Delete to that count without the Arena. Whichever of
 * Close and Delete brings the count to zero frees the page.
 */
#include "engine/core/Arena.h"

#include <algorithm>
#include <atomic>
#include <new>
#include <utility>

namespace engine {
namespace {

constexpr std::size_t kFirstPage = 1 << 10, kMaxPage = 1 << 15;
constexpr std::uint32_t kOpen = 1 << 30;  // part of a page's count while it is being filled, so that it is not freed

}  // namespace

// The alignment makes sizeof(Page) a multiple of the pointer size, so the first header after it is
// aligned.
struct alignas(void*) Arena::Page {
  std::atomic<std::uint32_t> pieces = kOpen;
};

// Each piece is preceded by the address of its page.
void* Arena::New(std::size_t size, Arena* arena) {
  // Rounds up to whole pointers and adds the header: with 8-byte pointers, 20 becomes 24 + 8 = 32.
  size = (size + sizeof(Page*) - 1) / sizeof(Page*) * sizeof(Page*) + sizeof(Page*);
  if (void* piece = arena ? arena->Allocate(size) : nullptr) return piece;
  // A null header tells Delete that the piece has no page.
  auto** header = static_cast<Page**>(::operator new(size));
  *header = nullptr;
  return header + 1;
}

void* Arena::Allocate(std::size_t size) {
  if (size > kMaxPage / 8) return nullptr;
  if (!page_ || pageSize_ - used_ < size) {
    Close();
    // Pages grow from 1024 to 32768 bytes. The lower bound makes room for this piece, and stays
    // below the upper one because of the size check above.
    pageSize_ = std::clamp(pageSize_ * 2, std::max(kFirstPage, size + sizeof(Page)), kMaxPage);
    page_ = new (::operator new(pageSize_)) Page;
    used_ = sizeof(Page);
  }
  auto** header = reinterpret_cast<Page**>(reinterpret_cast<char*>(page_) + used_);
  *header = page_;
  used_ += size;
  ++pieces_;
  return header + 1;
}

void Arena::Close() {
  if (!page_) return;
  const std::uint32_t unused = kOpen - std::exchange(pieces_, 0);
  // Replaces kOpen by the number of pieces handed out. With 5 created and 2 deleted, kOpen - 2 -
  // (kOpen - 5) leaves 3. If all 5 are gone, the old count equals `unused` and the page is freed
  // here.
  if (page_->pieces.fetch_sub(unused, std::memory_order_acq_rel) == unused) ::operator delete(page_);
  page_ = nullptr;
}

void Arena::Delete(void* piece) {
  Page** header = static_cast<Page**>(piece) - 1;
  if (!*header) return ::operator delete(header);
  if ((*header)->pieces.fetch_sub(1, std::memory_order_acq_rel) == 1) ::operator delete(*header);
}

}  // namespace engine
