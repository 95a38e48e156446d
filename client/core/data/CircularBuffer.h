#pragma once

#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

#include "client/core/runtime/Debug.h"

namespace Hux {

// A queue with a maximum size. A full one rejects new items, while Collections::CircularBuffer drops its oldest item.
template <class T>
class CircularBuffer {
 public:
  explicit CircularBuffer(int size) : bufferSize(size), _buffer(static_cast<std::size_t>(std::max(size, 1))) {}

  const int bufferSize;
  int Count() const { return _count; }
  void SetCount(int count) { _count = count; }

  bool Enqueue(T item) {
    if (_count == bufferSize) {
      Debug::LogWarning("Enqueue called on Full Buffer");
      return false;
    }
    Slot(_latestHeadIndex) = std::move(item);
    _latestHeadIndex = Next(_latestHeadIndex);
    ++_count;
    return true;
  }

  T Dequeue() {  // returns a default T if it is empty
    if (_count == 0) {
      Debug::LogWarning("Dequeue called on Empty Buffer");
      return T();
    }
    T item = std::exchange(Slot(_latestTailIndex), T());
    _latestTailIndex = Next(_latestTailIndex);
    --_count;
    return item;
  }

  T Peek() const {
    if (_count > 0) return Slot(_latestTailIndex);
    Debug::LogWarning("Peek on empty Buffer");
    return T();
  }

  // 0 is the newest item. Positions beyond the oldest one return the slot that the next item will fill.
  const T& operator[](int position) const {
    if (position < 0 || position >= _count) {
      Debug::LogError("Item out of range, returning head index.");
      return Slot(_latestHeadIndex);
    }
    const int slot = _latestHeadIndex - position - 1;
    return Slot(slot < 0 ? slot + bufferSize : slot);
  }
  // `slot` is an index into the memory, not a position counted from the newest item.
  void SetSlot(int slot, T value) { _buffer.at(slot) = std::move(value); }

  void Reset() { _latestHeadIndex = _latestTailIndex = _count = 0; }

 private:
  int Next(int slot) const { return slot + 1 == bufferSize ? 0 : slot + 1; }
  T& Slot(int slot) { return _buffer[slot]; }
  const T& Slot(int slot) const { return _buffer[slot]; }

  std::vector<T> _buffer;
  int _latestTailIndex = 0;  // slot of the oldest item
  int _latestHeadIndex = 0;  // slot for the next item
  int _count = 0;
};

}  // namespace Hux
