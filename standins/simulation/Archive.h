/*
 * Converts a state to bytes and back with two visitors that share one description of the fields. A
 * type's Describe passes its fields to the visitor, so Writer and Reader go through them in the
 * same order, and the bytes carry no names or types. Changing the order or width of a field
 * therefore changes the format.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/Bytes.h"
#include "standins/simulation/Rules.h"
#include "standins/simulation/State.h"

// The state of a battle as bytes that are the same on every machine.

namespace Simulation {

class Writer {
 public:
  explicit Writer(const Rules& rules) : rules_(rules) {}

  void operator()(const auto&... fields) { (Put(fields), ...); }
  engine::Bytes bytes;

 private:
  template <class T>
  void Put(const T& value) {
    if constexpr (std::is_same_v<T, KindIndex>) {
      // Stored as the kind's hash instead of its index, so the bytes don't depend on the order of
      // the kinds in the rules.
      Put(rules_.kinds.at(value.value).hash);  // throws if the index is invalid
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
      const auto bits = static_cast<std::uint64_t>(value);
      // The lowest byte comes first whatever the machine's own order: a 16-bit 0x0102 becomes 02
      // 01.
      for (std::size_t i = 0; i < sizeof(T); ++i) bytes.push_back(static_cast<std::uint8_t>(bits >> 8 * i));
    } else if constexpr (requires { value.size(); }) {
      Put(static_cast<std::uint32_t>(value.size()));
      for (const auto& item : value) Put(item);
    } else {
      // Describe is not const because Reader fills fields through it; Put itself just reads them.
      const_cast<T&>(value).Describe(*this);
    }
  }

  const Rules& rules_;
};

// Invalid data sets `isDamaged`, and leaves all further fields unchanged.
class Reader {
 public:
  Reader(const Rules& rules, engine::BytesView bytes) : rules_(rules), bytes_(bytes) {}

  void operator()(auto&... fields) { (Take(fields), ...); }
  bool isDamaged = false;
  // Lets the caller detect leftover bytes, which do not count as damage here.
  bool IsAtEnd() const { return bytes_.empty(); }

 private:
  static constexpr std::uint32_t kMaxListSize = 4096;

  template <class T>
  void Take(T& value) {
    if (isDamaged) return;
    if constexpr (std::is_same_v<T, KindIndex>) {
      std::uint32_t hash = 0;
      Take(hash);
      value = rules_.Find(hash);
      // Find gives a negative index for a hash that these rules don't know.
      if (value < 0) isDamaged = true;
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
      if (bytes_.size() < sizeof(T)) {
        isDamaged = true;
        return;
      }
      std::uint64_t bits = 0;
      for (std::size_t i = 0; i < sizeof(T); ++i) bits |= std::uint64_t{bytes_[i]} << 8 * i;
      value = static_cast<T>(bits);
      bytes_ = bytes_.subspan(sizeof(T));
    } else if constexpr (requires { value.size(); }) {
      std::uint32_t size = 0;
      Take(size);
      // Checked before the resize, so that a damaged size can't request a huge amount of memory.
      if (size > kMaxListSize || size > bytes_.size()) {
        isDamaged = true;
        return;
      }
      value.resize(size);
      for (auto& item : value) Take(item);
    } else {
      value.Describe(*this);
    }
  }

  const Rules& rules_;
  engine::BytesView bytes_;
};

}  // namespace Simulation
