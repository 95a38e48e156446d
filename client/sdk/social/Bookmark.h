#pragma once

#include <cstdint>
#include <string>

namespace Hux::Zentro {

// A marked position on the map.
struct Bookmark {
  std::string guid;     // ID given by the backend
  std::int32_t id = 0;  // its category: see ClientConfig::BookmarkConfig
  std::string name;
  std::int32_t q = 0, r = 0;  // hex coordinates

  bool operator==(const Bookmark&) const = default;
  static void describe(auto& type) {
    Fields<&Bookmark::guid, &Bookmark::id, &Bookmark::name, &Bookmark::q, &Bookmark::r>(type);
  }
};

}  // namespace Hux::Zentro
