#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <type_traits>

// Finds and inserts parts of strings. Positions count code units. A range that is out of bounds changes nothing.
namespace Hux::Extension {

struct StringBuilderExtension {
  // Returns the index of the count-th `c`, or -1 if there are fewer.
  template <class Char>
  static int IndexOf(const std::basic_string<Char>& sb, Char c, int count) {
    for (std::size_t i = 0; i < sb.size(); ++i) {
      if (sb[i] == c && --count < 1) return static_cast<int>(i);
    }
    return -1;
  }

  // Inserts from[insertFromIdx, insertFromIdx + len) at insertIntoIdx.
  template <class Char>
  static void Insert(std::basic_string<Char>& intoBuffer, int insertIntoIdx,
                     std::type_identity_t<std::basic_string_view<Char>> from, int insertFromIdx, int len) {
    if (insertIntoIdx < 0 || insertFromIdx < 0 || len <= 0) return;
    const auto into = static_cast<std::size_t>(insertIntoIdx), first = static_cast<std::size_t>(insertFromIdx);
    if (into > intoBuffer.size() || first + static_cast<std::size_t>(len) > from.size()) return;
    intoBuffer.insert(into, std::basic_string<Char>(from.substr(first, static_cast<std::size_t>(len))));
  }

  template <class Char>
  static void Append(std::basic_string<Char>& intoBuffer, const std::basic_string<Char>& fromBuffer, int insertFromIdx,
                     int len) {
    Insert(intoBuffer, static_cast<int>(intoBuffer.size()), fromBuffer, insertFromIdx, len);
  }
};

}  // namespace Hux::Extension
