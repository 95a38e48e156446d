#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <utility>
#include <vector>

namespace WorldShared {

// Returns the greatest element first. Equal elements come in the same order as from the server's queue.
template <class T>
class PriorityQueue {
 public:
  PriorityQueue() { heap_.reserve(15); }

  void Enqueue(T item) {
    if (heap_.size() == heap_.capacity()) heap_.reserve(2 * heap_.capacity() + 1);
    heap_.emplace_back();
    SiftUp(heap_.size() - 1, std::move(item));
    ++version_;
  }
  T Dequeue() {
    Peek();
    T first = std::move(heap_.front());
    RemoveAt(0);
    return first;
  }
  const T& Peek() const {
    if (heap_.empty()) throw std::logic_error("the queue is empty");
    return heap_.front();
  }
  bool TryPeek(T& item) const {
    item = heap_.empty() ? T() : heap_.front();
    return !heap_.empty();
  }
  // Removes elements equal to `item`, but does not check an element that moves into the slot of a removed one.
  void Remove(const T& item) {
    for (std::size_t index = 0; index < heap_.size(); ++index) {
      if (heap_[index] == item) RemoveAt(index);
    }
  }
  // Copies the elements into `array`, starting at `index`, in no particular order. Throws if `array` is too small.
  void CopyTo(std::vector<T>& array, std::size_t index) const {
    for (const T& item : heap_) array.at(index++) = item;
  }
  std::size_t Count() const { return heap_.size(); }
  std::size_t Capacity() const { return heap_.capacity(); }

  // Iterates in no particular order. Throws if the queue has changed since `begin`.
  class Iterator {
   public:
    Iterator(const PriorityQueue& queue, std::size_t index) : queue_(queue), index_(index), version_(queue.version_) {}
    const T& operator*() const { return Checked().heap_[index_]; }
    Iterator& operator++() {
      Checked();
      ++index_;
      return *this;
    }
    bool operator==(const Iterator& other) const { return index_ == other.index_; }

   private:
    const PriorityQueue& Checked() const {
      if (version_ != queue_.version_) throw std::logic_error("the queue changed while it was read");
      return queue_;
    }
    const PriorityQueue& queue_;
    std::size_t index_;
    std::uint32_t version_;
  };
  Iterator begin() const { return {*this, 0}; }
  Iterator end() const { return {*this, heap_.size()}; }

  static void describe(auto& type) { Fields<&PriorityQueue::heap_>(type); }

 private:
  // Puts `item` into the free slot at `index`, or further up the heap.
  void SiftUp(std::size_t index, T item) {
    while (index > 0 && heap_[(index - 1) / 2] < item) {
      heap_[index] = std::move(heap_[(index - 1) / 2]);
      index = (index - 1) / 2;
    }
    heap_[index] = std::move(item);
  }
  void RemoveAt(std::size_t hole) {
    T last = std::move(heap_.back());
    heap_.pop_back();
    ++version_;
    if (hole == heap_.size()) return;
    for (std::size_t child = 2 * hole + 1; child < heap_.size(); child = 2 * hole + 1) {
      if (child + 1 < heap_.size() && heap_[child] < heap_[child + 1]) ++child;
      heap_[hole] = std::move(heap_[child]);
      hole = child;
    }
    SiftUp(hole, std::move(last));
  }

  std::vector<T> heap_;
  std::uint32_t version_ = 0;
};

}  // namespace WorldShared
