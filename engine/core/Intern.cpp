#include "engine/core/Intern.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <new>

namespace engine {
namespace {

// A node of a tree that is searched by the bits of a string's hash. Nodes are never removed, so reads take no lock.
struct Entry {
  explicit Entry(std::string_view text) : size(text.size()) { text.copy(Characters(), size); }
  char* Characters() { return reinterpret_cast<char*>(this + 1); }
  std::string_view Text() { return {Characters(), size}; }

  std::atomic<Entry*> next[4]{};
  std::size_t size;
};

constexpr int kFirstBits = 12;
std::atomic<Entry*> first[1 << kFirstBits];

}  // namespace

std::string_view Intern(std::string_view text) {
  std::uint64_t hash = std::hash<std::string_view>()(text);
  std::atomic<Entry*>* slot = &first[hash >> (64 - kFirstBits)];
  hash <<= kFirstBits;
  Entry* newEntry = nullptr;
  while (true) {
    Entry* entry = slot->load(std::memory_order_acquire);
    if (!entry) {
      if (!newEntry) newEntry = new (::operator new(sizeof(Entry) + text.size())) Entry(text);
      if (slot->compare_exchange_strong(entry, newEntry, std::memory_order_acq_rel)) return newEntry->Text();
    }
    if (entry->Text() == text) {
      ::operator delete(newEntry);
      return entry->Text();
    }
    slot = &entry->next[hash >> 62];
    hash <<= 2;
  }
}

}  // namespace engine
