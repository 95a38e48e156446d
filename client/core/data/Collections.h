#pragma once

#include <algorithm>
#include <cstddef>
#include <deque>
#include <utility>
#include <vector>

namespace Hux::Collections {

// Keeps the latest items: if it is full, a new one replaces the oldest. One slot always stays free, so it holds one
// item less than its size.
template <class T>
class CircularBuffer {
 public:
  explicit CircularBuffer(std::size_t size) : _buffer(std::max<std::size_t>(size, 1)) {}

  void Push(T item) {
    _buffer[_tail] = std::move(item);
    _tail = (_tail + 1) % _buffer.size();
    if (_tail == _head) _head = (_head + 1) % _buffer.size();
  }
  std::size_t Count() const { return (_tail + _buffer.size() - _head) % _buffer.size(); }
  const T& operator[](std::size_t position) const { return _buffer[(_head + position) % _buffer.size()]; }  // 0: oldest
  void Clear() { _head = _tail = 0; }

  std::vector<T> ToArray() const {  // the oldest first
    std::vector<T> items;
    for (std::size_t i = 0; i < Count(); ++i) items.push_back((*this)[i]);
    return items;
  }
  bool Contains(const T& item) const {
    for (std::size_t i = 0; i < Count(); ++i) {
      if (item == (*this)[i]) return true;
    }
    return false;
  }

 private:
  std::vector<T> _buffer;
  std::size_t _head = 0;
  std::size_t _tail = 0;
};

// A list that is also a queue. Peek and Dequeue throw std::out_of_range if it is empty.
template <class T>
class Queue : public std::deque<T> {
 public:
  void Enqueue(T item) { this->push_back(std::move(item)); }
  T& Peek() { return this->at(0); }
  T Dequeue() {
    T item = std::move(Peek());
    this->pop_front();
    return item;
  }
};

// A list that is also a stack. Peek and Pop return a default T if it is empty.
template <class T>
class Stack : public std::vector<T> {
 public:
  void Push(T item) { this->push_back(std::move(item)); }
  T Peek() const { return this->empty() ? T() : this->back(); }
  T Pop() {
    if (this->empty()) return T();
    T item = std::move(this->back());
    this->pop_back();
    return item;
  }
};

template <class T1, class T2>
struct Tuple {
  T1 Item1;
  T2 Item2;
};

}  // namespace Hux::Collections

namespace Hux {

template <class K, class V>
struct Pair {
  K Key{};
  V Value{};
};

}  // namespace Hux
