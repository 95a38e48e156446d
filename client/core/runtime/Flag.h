#pragma once

#include <cstdint>

namespace Hux {

// Bits of enumerations of any size. The forms that take a pointer also change what it points to.
struct Flag {
  // Whether the two share a bit: a flag of several counts as set when any of them is.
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
    return *val = Set(*val, flag, set);
  }
  template <class T>
  static constexpr T Unset(T* val, T flag) {
    return *val = Unset(*val, flag);
  }

 private:
  template <class T>
  static constexpr std::uint64_t Bits(T value) {
    return static_cast<std::uint64_t>(value);
  }
};

}  // namespace Hux
