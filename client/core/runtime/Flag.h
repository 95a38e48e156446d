#pragma once

#include <cstdint>

namespace Hux {

// Bit operations for enumerations of any size. The overloads that take a pointer also change the value it points to.
struct Flag {
  // Returns true if the two share a bit: a combined flag counts as set when any of its bits is set.
  template <class T>
  static constexpr bool IsSet(T val, T flag) {
    return (Bits(val) & Bits(flag)) != 0;
  }

  template <class T>
  static constexpr T Set(T val, T flag, bool set = true) {
    return static_cast<T>(set ? Bits(val) | Bits(flag) : Bits(val) & ~Bits(flag));
  }
  template <class T>
  static constexpr T Unset(T val, T flag) {
    return Set(val, flag, false);
  }

  template <class T>
  static constexpr T Set(T* val, T flag, bool set = true) {
    *val = Set(*val, flag, set);
    return *val;
  }
  template <class T>
  static constexpr T Unset(T* val, T flag) {
    *val = Unset(*val, flag);
    return *val;
  }

 private:
  template <class T>
  static constexpr std::uint64_t Bits(T value) {
    return static_cast<std::uint64_t>(value);
  }
};

}  // namespace Hux
