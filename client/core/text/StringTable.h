#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Hux {

// Texts by id, which is case-sensitive. Thread-safe.
class StringTable {
 public:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  using Texts = std::unordered_map<std::string, std::string, Hash, std::equal_to<>>;

  std::optional<std::string> Find(std::string_view id) const;
  bool Has(std::string_view id) const;
  void Set(std::string_view id, std::string text);  // replaces an earlier text
  void Merge(Texts texts);                          // also replaces earlier texts
  void Clear();

 private:
  mutable std::mutex mutex_;
  Texts texts_;
};

}  // namespace Hux
